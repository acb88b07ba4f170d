/*
 * Maps a base font's name to its replacement; LocaleData refills the table on activation and loads
 * the fonts that Fill adds to the list.
 */
namespace Veltrix.Localization;

/// <summary>The fonts of the player's language, by the name of the font that they replace.</summary>
public class FontTable
{
    private readonly Dictionary<string, FontInstance> mDictionary = [];

    public static FontTable? pInstance { get; private set; }

    /// <summary>
    /// The default is only for names without an entry: a replacement that failed to load gives
    /// null.
    /// </summary>
    public static Font? GetFont(string? baseFont, Font? defaultFont) => GetFont(baseFont) is { } found ? found._Font : defaultFont;

    public static FontInstance? GetFont(string? baseFont) =>
        string.IsNullOrEmpty(baseFont) ? null : pInstance?.mDictionary.GetValueOrDefault(baseFont);

    internal static void Fill(FontData[] records, List<FontInstance> fonts)
    {
        pInstance = new FontTable();
        foreach (FontData record in records)
        {
            var font = new FontInstance(record.LocaleFont, record);
            fonts.Add(font);
            // For a repeated base font the last record wins, though both stay in the load list.
            pInstance.mDictionary[record.BaseFont] = font;
        }
    }
}
