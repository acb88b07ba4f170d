using System.Text.Json;

namespace Veltrix.Accounts;

/// <summary>
/// Reads records that are stored as JSON in a player's pair data. If there is none or it is unreadable, the result is null, and the
/// player starts without it.
/// </summary>
public static class SavedRecord
{
    public static T? Read<T>(PairData? pairs, string key, JsonSerializerOptions? format = null) where T : class =>
        Parse<T>(pairs?.FindByKey(key)?.PairValue ?? "", key, format);

    /// <param name="name">Tells in the log which record is unreadable.</param>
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
