using Backend.Accounts;
using Backend.State;
using Veltrix.Web;

namespace Backend.Services;

/// <summary>One call of a web method: the request, its user, and the objects that the method works with.</summary>
public sealed class WebCall
{
    public required IReadOnlyList<KeyValuePair<string, string>> Fields { get; init; }

    public required ReadOnlyMemory<byte> Body { get; init; }

    /// <summary>The request's headers; their names ignore case.</summary>
    public required IReadOnlyDictionary<string, string> Headers { get; init; }

    /// <summary>The logged-in user who sent the request, or null if the request's token has no session.</summary>
    public Guid? User { get; internal set; }

    /// <summary>The caller's token. Requests that a parent sends for its children have it in another field.</summary>
    internal string Token => Find("apiToken") ?? Find("parentApiToken") ?? "";

    /// <summary>The secret shared with the game, with which some fields and responses are encrypted.</summary>
    internal string Secret { get; init; } = "";

    public required StateStore State { get; init; }

    public required TimeProvider Clock { get; init; }

    internal PasswordLetter Letter { get; init; } = null!;

    /// <summary>Returns the text of a field, or null if it was not sent.</summary>
    public string? Find(string name)
    {
        foreach ((string key, string value) in Fields)
        {
            if (key == name)
            {
                return value;
            }
        }
        return null;
    }

    public string Get(string name) => Find(name) ?? throw new BadRequestException($"the field \"{name}\" is missing");

    /// <summary>Reads a record or a simple value from a field with XML.</summary>
    public T GetRecord<T>(string name) => XmlRecords.Read<T>(Get(name));

    /// <summary>Returns the decrypted text of a field.</summary>
    public string GetDecryptedText(string name)
    {
        string text = Get(name);
        return text.Length == 0 ? "" : TripleDES.DecryptUnicode(text, Secret) ?? throw new BadRequestException($"the field \"{name}\" can't be decrypted");
    }

    /// <summary>Reads a record from an encrypted field.</summary>
    public T GetDecryptedRecord<T>(string name) => XmlRecords.Read<T>(GetDecryptedText(name));

    /// <summary>Creates a response with an encrypted text.</summary>
    public ServiceResponse CreateEncryptedResponse(string text) => ServiceResponse.Xml(TripleDES.EncryptUnicode(text, Secret));

    /// <summary>Creates a response with an encrypted record.</summary>
    public ServiceResponse CreateEncryptedResponse<T>(T record)
        where T : class => CreateEncryptedResponse(XmlRecords.WriteText(record));
}

/// <summary>Thrown when a request contains something that the method can't use.</summary>
public sealed class BadRequestException(string message) : Exception(message);
