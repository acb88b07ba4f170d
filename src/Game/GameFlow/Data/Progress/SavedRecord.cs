using System.Text.Json;

namespace Brindlemoor.GameFlow;

/// <summary>Records that are kept as texts in the player's groups.</summary>
public static class SavedRecord
{
    /// <summary>Reads a record. Where there is none, or none that can be read, the player begins anew.</summary>
    public static T? Read<T>(PairData? pairs, string key, JsonSerializerOptions? format = null) where T : class
    {
        string text = pairs?.FindByKey(key)?.PairValue ?? "";
        try
        {
            return text.Length == 0 ? null : JsonSerializer.Deserialize<T>(text, format);
        }
        catch (JsonException failure)
        {
            VlxDebug.LogError($"\"{key}\" can't be read: {failure.Message}");
            return null;
        }
    }
}
