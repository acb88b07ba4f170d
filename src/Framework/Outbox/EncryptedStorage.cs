using System.Text.Json;

namespace Veltrix.Web;

/// <summary>Stores data about unanswered calls on the device. It is encrypted, because the calls contain the user's token.</summary>
public static class EncryptedStorage
{
    /// <summary>Returns the data stored under a name, or null. Unreadable data is deleted; without the encryption key it is kept for later.</summary>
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
            VlxDebug.LogError($"The stored value {name} can't be read: {failure.Message}");
            Remove(name);
            return null;
        }
    }

    /// <summary>
    /// Stores data under a name. Does nothing before the configuration is loaded, because there is no encryption key yet, and no
    /// logged-in player.
    /// </summary>
    public static void Write<T>(string name, T value) where T : class
    {
        if (ProductConfig.pSecret.Length > 0)
        {
            Runtime.Current.Store.SetText(name, TripleDES.EncryptUnicode(JsonSerializer.Serialize(value), ProductConfig.pSecret) ?? "");
        }
    }

    /// <summary>Stores a list; an empty list removes the entry.</summary>
    public static void WriteList<T>(string name, List<T> values)
    {
        if (values.Count == 0)
        {
            Remove(name);
        }
        else
        {
            Write(name, values);
        }
    }

    public static void Remove(string name) => Runtime.Current.Store.Remove(name);
}
