using System.Text.Json;

namespace Veltrix.Web;

/// <summary>What the device remembers of calls that are still to be answered. It is enciphered, since the calls carry the user's token.</summary>
public static class KeptNote
{
    /// <summary>The note of a name; none where there is none, or where it can't be read. Without the key it stays for later.</summary>
    public static T? Read<T>(string name) where T : class
    {
        string text = Runtime.Current.Store.GetText(name);
        if (text.Length == 0 || ProductConfig.pSecret.Length == 0)
        {
            return null;
        }
        try
        {
            return JsonSerializer.Deserialize<T>(TripleDES.DecryptUnicode(text, ProductConfig.pSecret) ?? "");
        }
        catch (Exception failure) when (failure is JsonException or ArgumentException)
        {
            VlxDebug.LogError($"The note {name} can't be read: {failure.Message}");
            Remove(name);
            return null;
        }
    }

    /// <summary>Writes a note. Without the configuration there is no key yet, and nobody who could be signed in.</summary>
    public static void Write<T>(string name, T note) where T : class
    {
        if (ProductConfig.pSecret.Length > 0)
        {
            Runtime.Current.Store.SetText(name, TripleDES.EncryptUnicode(JsonSerializer.Serialize(note), ProductConfig.pSecret) ?? "");
        }
    }

    /// <summary>Writes a list; of an empty one nothing is left.</summary>
    public static void WriteList<T>(string name, List<T> notes)
    {
        if (notes.Count == 0)
        {
            Remove(name);
        }
        else
        {
            Write(name, notes);
        }
    }

    public static void Remove(string name) => Runtime.Current.Store.Remove(name);
}
