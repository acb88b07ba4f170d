using System.Xml.Serialization;

namespace Veltrix.Ad;

/// <summary>Which provider shows which ads, and how often. Without readable settings there are no ads.</summary>
public class AdData
{
    [XmlElement("AdsWeight")]
    public List<AdsWeight> AdsWeight = [];

    [XmlElement("EventsData")]
    public List<EventsData> EventsData = [];

    /// <summary>The least number of seconds between two ads that nobody has asked for.</summary>
    [XmlElement("minDelayBetweenAdds")]
    public int MinDelayBetweenAds;

    [XmlArray("noShowScenes")]
    [XmlArrayItem("string")]
    public List<string> NoShowScenes = [];

    private static bool mIsLoading;

    public static AdData? pAdSettings { get; private set; }

    /// <summary>The settings have come, or won't.</summary>
    public static bool pIsReady { get; private set; }

    public static void Init()
    {
        if (pAdSettings is not null || mIsLoading)
        {
            return;
        }
        string file = GameConfig.GetKeyData("AdDataFile") ?? "";
        if (file.Length == 0)
        {
            pIsReady = true;
            return;
        }
        mIsLoading = true;
        ResourceManager.Load(file, OnLoaded, inDontDestroy: true);
    }

    public static void Dump()
    {
        foreach (AdsWeight row in pAdSettings?.AdsWeight ?? [])
        {
            VlxDebug.Log(FormattableString.Invariant($"AdsWeight {row.AdType} Percent {row.Percentage}"), 100);
        }
    }

    internal static void OnLoaded(string url, ResourceLoadEvent loadEvent, float progress, object? file, object? userData)
    {
        if (!loadEvent.IsFinal())
        {
            return;
        }
        mIsLoading = false;
        pIsReady = true;
        pAdSettings = file is string { Length: > 0 } text ? Utilities.DeserializeFromXml<AdData>(text) : null;
        if (pAdSettings is null)
        {
            VlxDebug.LogError("AdData missing!!!");
        }
        Dump();
    }
}

/// <summary>One kind of ad of one provider.</summary>
public class AdsWeight
{
    public string ProviderName = "";
    public AdType AdType;

    /// <summary>How often it is chosen among others, in percent.</summary>
    [XmlElement("Percent")]
    public float Percentage;

    /// <summary>What the provider gets with each request.</summary>
    [XmlElement("ProviderData")]
    public string CustomData = "";

    /// <summary>The places that it serves; without any it serves all but those of the next list.</summary>
    [XmlElement(IsNullable = true)]
    public List<AdEventType?> SupportedEvents = [];

    [XmlElement(IsNullable = true)]
    public List<AdEventType?> UnSupportedEvents = [];

    public bool Serves(AdEventType place) =>
        SupportedEvents.Count > 0 ? SupportedEvents.Contains(place) : UnSupportedEvents.Count > 0 && !UnSupportedEvents.Contains(place);
}

/// <summary>A place that may ask for ads.</summary>
public class EventsData
{
    public AdEventType AdEventType;

    /// <summary>How often an ad comes that nobody has asked for, in percent.</summary>
    [XmlElement("Percent")]
    public float Percentage;

    /// <summary>Below 0 there is no limit; with 0 the place has no ads.</summary>
    public int LimitsPerDay;

    /// <summary>What a watched ad brings, as its place reads it.</summary>
    public string RewardData = "";

    public LocaleString? ModuleNameText;

    /// <summary>How many are left today.</summary>
    [XmlIgnore]
    public int pAvailableCount { get; set; }
}
