using Backend.Accounts;
using Backend.State;
using Veltrix.Web;

namespace Backend.Services;

/// <summary>One call of a web method: what was sent, by whom, and what the method works with.</summary>
public sealed class WebCall
{
    public required IReadOnlyList<KeyValuePair<string, string>> Fields { get; init; }

    public required ReadOnlyMemory<byte> Body { get; init; }

    /// <summary>The request's headers, names ignoring case.</summary>
    public required IReadOnlyDictionary<string, string> Headers { get; init; }

    /// <summary>The signed-in user that calls; none when the call's token opens no session.</summary>
    public Guid? User { get; internal set; }

    /// <summary>The caller's token; what a parent does for its children is called with another field.</summary>
    internal string Token => Find("apiToken") ?? Find("parentApiToken") ?? "";

    /// <summary>The secret that the game shares, with which some fields and answers are enciphered.</summary>
    internal string Secret { get; init; } = "";

    public required StateStore State { get; init; }

    public required TimeProvider Clock { get; init; }

    internal PasswordLetter Letter { get; init; } = null!;

    /// <summary>A field's text; none when it was not sent.</summary>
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

    public string Get(string name) => Find(name) ?? throw new BadCallException($"the field \"{name}\" is missing");

    /// <summary>A field that holds a record, or a plain value, as XML.</summary>
    public T GetRecord<T>(string name) => XmlRecords.Read<T>(Get(name));

    /// <summary>A field that was sent enciphered.</summary>
    public string GetSecretText(string name)
    {
        string text = Get(name);
        return text.Length == 0 ? "" : TripleDES.DecryptUnicode(text, Secret) ?? throw new BadCallException($"the field \"{name}\" can't be deciphered");
    }

    /// <summary>A field that holds an enciphered record.</summary>
    public T GetSecretRecord<T>(string name) => XmlRecords.Read<T>(GetSecretText(name));

    /// <summary>An answer whose text only the game can read.</summary>
    public WebAnswer AnswerSecretly(string text) => WebAnswer.Xml(TripleDES.EncryptUnicode(text, Secret));

    /// <summary>An answer whose record only the game can read.</summary>
    public WebAnswer AnswerSecretly<T>(T record)
        where T : class => AnswerSecretly(XmlRecords.WriteText(record));
}

/// <summary>The caller sent something that the method cannot work with.</summary>
public sealed class BadCallException(string message) : Exception(message);
