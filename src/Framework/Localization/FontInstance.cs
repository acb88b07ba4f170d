/*
 * Holds one font reference and loads it from its bundle. The constructor splits the reference,
 * LocaleData calls Load on those that are well formed, and OnLoaded stores the font and reports
 * back to LocaleData.
 */
namespace Veltrix.Localization;

/// <summary>A font from a bundle, given as "folder/bundle/font".</summary>
public class FontInstance
{
    public string _FontBundlePath = "";
    public string _FontBundleName = "";
    public Font? _Font;
    public FontData? _FontData;

    public FontInstance(string? reference, FontData? data)
    {
        _FontData = data;
        string[] parts = reference?.Split('/') ?? [];
        // "a/b/c" gives path "a/b" and name "c". Null, "a/b" or "a/b/" is logged and counts as
        // ready at once, so LocaleData neither loads it nor waits for it.
        if (parts.Length == 3 && parts[2].Length > 0)
        {
            _FontBundlePath = parts[0] + "/" + parts[1];
            _FontBundleName = parts[2];
        }
        else
        {
            VlxDebug.LogError("Bad locale font res = " + reference);
            pIsReady = true;
        }
    }

    /// <summary>Whether the font has loaded or failed.</summary>
    public bool pIsReady { get; private set; }

    internal void Load() => ResourceManager.LoadAssetFromBundle(_FontBundlePath, _FontBundleName, OnLoaded, typeof(Font));

    private void OnLoaded(string inURL, ResourceLoadEvent inEvent, float inProgress, object? inObject, object? inUserData)
    {
        if (!inEvent.IsFinal())
        {
            return;
        }
        pIsReady = true;
        if (inEvent == ResourceLoadEvent.COMPLETE)
        {
            _Font = inObject as Font;
            ResourceManager.SetDontDestroy(_FontBundlePath, true);
        }
        else
        {
            VlxDebug.LogError("Error: Unable to load font " + inURL);
        }
        // Reported after a failure too, or LocaleData would wait forever for this font.
        LocaleData.OnFontEnded();
    }
}
