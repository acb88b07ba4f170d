using System.Xml.Serialization;

namespace Veltrix.Ad;

/// <summary>Ad settings: which provider shows which ads, and how often. If they can't be loaded, there are no ads.</summary>
public class AdData
{
    [XmlElement("AdsWeight")]
    public List<AdsWeight> AdsWeight = [];

    [XmlElement("EventsData")]
    public List<EventsData> EventsData = [];

    /// <summary>Minimum number of seconds between two ads that the player did not ask for.</summary>
    [XmlElement("minDelayBetweenAdds")]
    public int MinDelayBetweenAds;

    [XmlArray("noShowScenes")]
    [XmlArrayItem("string")]
    public List<string> NoShowScenes = [];

    private static bool mIsLoading;

    public static AdData? pAdSettings { get; private set; }

    /// <summary>Whether loading has finished, successfully or not.</summary>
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

/// <summary>One ad type of a provider.</summary>
public class AdsWeight
{
    public string ProviderName = "";
    public AdType AdType;

    /// <summary>Chance of being chosen among the other ad types, in percent.</summary>
    [XmlElement("Percent")]
    public float Percentage;

    /// <summary>Data that the provider receives with each request.</summary>
    [XmlElement("ProviderData")]
    public string CustomData = "";

    /// <summary>The events that this ad type serves. If empty, it serves all except UnSupportedEvents; if both lists are empty, it serves none.</summary>
    [XmlElement(IsNullable = true)]
    public List<AdEventType?> SupportedEvents = [];

    [XmlElement(IsNullable = true)]
    public List<AdEventType?> UnSupportedEvents = [];

    public bool Supports(AdEventType eventType) =>
        SupportedEvents.Count > 0 ? SupportedEvents.Contains(eventType) : UnSupportedEvents.Count > 0 && !UnSupportedEvents.Contains(eventType);
}

/// <summary>Ad settings of one event.</summary>
public class EventsData
{
    public AdEventType AdEventType;

    /// <summary>Chance that an ad is shown without the player asking for it, in percent.</summary>
    [XmlElement("Percent")]
    public float Percentage;

    /// <summary>Maximum number of ads per day; below 0 there is no limit, 0 means no ads.</summary>
    public int LimitsPerDay;

    /// <summary>Reward for a watched ad; its format depends on the event.</summary>
    public string RewardData = "";

    public LocaleString? ModuleNameText;

    /// <summary>Number of ads left today.</summary>
    [XmlIgnore]
    public int pAvailableCount { get; set; }
}
