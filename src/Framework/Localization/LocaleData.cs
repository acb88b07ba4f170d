/*
 * Loads the language file, fills StringTable and FontTable from it, and reports ready once the
 * fonts it names have ended. Init either activates an empty instance for the default language or
 * requests the file, whose arrival leads to Activate. Each font then calls OnFontEnded, which
 * counts down to readiness. Failures also set the ready flag, so code that waits for pIsReady
 * isn't held up by them.
 */
using System.Xml.Serialization;

namespace Veltrix.Localization;

/// <summary>The texts and fonts of the player's language, loaded once per session. English needs no file.</summary>
public class LocaleData
{
    [XmlElement("ls")]
    public StringData[]? Strings;

    [XmlElement("fi")]
    public FontData[]? Fonts;

    /// <summary>
    /// Fonts still awaited. With two, OnFontEnded takes it from 2 to 1 and then to 0, and only the
    /// second call sets mIsReady.
    /// </summary>
    private static int mNumBundleLoading;
    private static bool mIsReady;

    public static LocaleData? pInstance { get; private set; }

    public static bool pIsReady => mIsReady;

    public static void Init()
    {
        if (mIsReady)
        {
            return;
        }
        mNumBundleLoading = 0;
        pInstance = null;
        string language = Utilities.GetLocaleLanguage();
        if (string.Equals(language, ResourceManager.DEFAULT_VARIANT, StringComparison.OrdinalIgnoreCase))
        {
            // An empty instance still refills both tables, which drops the texts and fonts of an
            // earlier language.
            new LocaleData().Activate();
        }
        else if (GameConfig.GetKeyData("LocaleDataAsset") is { } path)
        {
            ResourceManager.Unload(path, splitURL: true);
            ResourceManager.Load(path, OnLoaded, ResourceType.XML);
        }
        else
        {
            // Without a configured path there is nothing to wait for; pInstance stays null.
            mIsReady = true;
        }
    }

    /// <summary>Clears the tables, so that the next <see cref="Init"/> loads them again.</summary>
    public static void Reset()
    {
        mIsReady = false;
        pInstance = null;
    }

    internal static void OnFontEnded()
    {
        if (--mNumBundleLoading < 1)
        {
            mIsReady = true;
        }
    }

    private static void OnLoaded(string inURL, ResourceLoadEvent inEvent, float inProgress, object? inObject, object? inUserData)
    {
        switch (inEvent)
        {
            case ResourceLoadEvent.COMPLETE when Utilities.DeserializeFromXml<LocaleData>(inObject as string) is { } data:
                data.Activate();
                break;
            // Reached when the file arrived but could not be turned into data, because the case
            // above needs a non-null result.
            case ResourceLoadEvent.COMPLETE:
                EngineLog.Info("@@@@ Failed to get create local data object for ::: " + Utilities.GetLocaleLanguage());
                mIsReady = true;
                break;
            case ResourceLoadEvent.ERROR:
                EngineLog.Error("!!! Local data XML download failed!!!! " + Utilities.GetLocaleLanguage());
                mIsReady = true;
                break;
        }
    }

    private void Activate()
    {
        pInstance = this;
        List<FontInstance> fonts = [];
        FontTable.Fill(Fonts ?? [], fonts);
        StringTable.Fill(Strings ?? [], fonts);
        // Malformed references never load and so never call OnFontEnded; counting them would keep
        // the total above zero.
        fonts.RemoveAll(font => font.pIsReady);
        mNumBundleLoading += fonts.Count;
        mIsReady = mNumBundleLoading < 1;
        // Starts only after the count and flag are set, since a load that ended at once would
        // otherwise count down too early.
        fonts.ForEach(font => font.Load());
    }
}

/// <summary>A text in a language.</summary>
public class StringData
{
    /// <summary>
    /// StringTable keeps only the low 32 bits of this as its key.
    /// </summary>
    [XmlElement("rid")]
    public long ResID;

    [XmlElement("s")]
    public string LocaleString = "";

    [XmlElement("l")]
    public string? Locale;

    /// <summary>
    /// A "folder/bundle/font" reference. The font is loaded before the data counts as ready, but
    /// gets no entry in FontTable.
    /// </summary>
    [XmlElement("f")]
    public string? FontName;

    [XmlElement("cid")]
    public int CategoryID;

    [XmlElement("pid")]
    public int ProductID;
}

/// <summary>The font with which a language replaces one of the game's fonts.</summary>
public class FontData
{
    [XmlElement("l")]
    public string? Locale;

    [XmlElement("bf")]
    public string BaseFont = "";

    [XmlElement("bfs")]
    public int BaseFontSize;

    [XmlElement("lf")]
    public string? LocaleFont;

    [XmlElement("lfs")]
    public int LocaleFontSize;

    [XmlElement("pid")]
    public int ProductID;
}
