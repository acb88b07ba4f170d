using System.Text.Json;

namespace Veltrix.Accounts;

/// <summary>Records that are kept as texts in a player's groups. Where there is none, or none that can be read, the player begins anew.</summary>
public static class SavedRecord
{
    public static T? Read<T>(PairData? pairs, string key, JsonSerializerOptions? format = null) where T : class =>
        Parse<T>(pairs?.FindByKey(key)?.PairValue ?? "", key, format);

    /// <param name="name">Tells in the log which record can't be read.</param>
    public static T? Parse<T>(string text, string name, JsonSerializerOptions? format = null) where T : class
    {
        try
        {
            return text.Length == 0 ? null : JsonSerializer.Deserialize<T>(text, format);
        }
        catch (JsonException failure)
        {
            VlxDebug.LogError($"\"{name}\" can't be read: {failure.Message}");
            return null;
        }
    }
}
