namespace Veltrix.Localization;

/// <summary>The texts of the player's language, by id.</summary>
public class StringTable
{
    private readonly Dictionary<int, string> mDictionary = [];

    public static StringTable? pInstance { get; private set; }

    /// <summary>Returns the text with this id, or the default text if there is none. Id 0 never has one.</summary>
    public static string GetStringData(int id, string defaultTxt) =>
        id != 0 && pInstance is { } table && table.mDictionary.TryGetValue(id, out string? text) ? text : defaultTxt;

    internal static void Fill(StringData[] records, List<FontInstance> fonts)
    {
        pInstance = new StringTable();
        foreach (StringData record in records)
        {
            pInstance.mDictionary[unchecked((int)record.ResID)] = record.LocaleString;
            if (!string.IsNullOrEmpty(record.FontName))
            {
                fonts.Add(new FontInstance(record.FontName, null));
            }
        }
    }
}
