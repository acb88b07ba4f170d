using System.Linq;

namespace Veltrix.Ad;

/// <summary>Requests ads from the providers, as often as the settings allow, and sends the result to the object that requested the ad.</summary>
public partial class AdManager : Singleton<AdManager>
{
    private const float PERCENT = 100f;

    /// <summary>Seconds that a provider may take to open an ad.</summary>
    public float _TimeOutPeriod = 60f;

    public LocaleString _NoAdsAvailableText = new("Ads are not available! Please try again later.");
    public LocaleString _NoVideoAdsAvailableText = new("Videos are not available! Please try again later.");
    public LocaleString _VideoFailedToLoadText = new("[REVIEW] Video failed to load. Please try again later.");
    public LocaleString _DailyLimitReachedText = new("[REVIEW] You have reached your daily limit to watch an Ad.");
    public LocaleString _AdRewardFailedText = new("[REVIEW] Reward failed to load. Please try again later.");

    private readonly List<AdPlugin> mAdProviders = [];
    private float mLastAddShown;
    private bool mDoInitialize;

    /// <summary>Whether the providers have been started.</summary>
    public bool pIsReady { get; private set; }

    private static AdData? pSettings => AdData.pAdSettings;

    /// <summary>Starts the providers as soon as the settings are loaded.</summary>
    public void Init()
    {
        mDoInitialize = true;
        pIsReady = false;
    }

    public static EventsData? GetEventData(AdEventType eventType) => pSettings?.EventsData.Find(row => row.AdEventType == eventType);

    public static float GetEventProbablity(AdEventType eventType) => GetEventData(eventType)?.Percentage ?? 0f;

    public static List<AdsWeight> GetProvidersForAdType(AdType type) => pSettings?.AdsWeight.FindAll(row => row.AdType == type) ?? [];

    public static List<AdsWeight> GetProvidersForEvent(AdEventType eventType) => pSettings?.AdsWeight.FindAll(row => row.Supports(eventType)) ?? [];

    /// <summary>Returns the reward for an ad watched at the event, or an empty string if the event has no ads.</summary>
    public virtual string GetAdReward(AdEventType eventType) => GetEventData(eventType) is { LimitsPerDay: not 0 } row ? row.RewardData : "";

    /// <summary>Whether an event can show ads of this type at all.</summary>
    public bool AdSupported(AdEventType eventType, AdType type) =>
        GetEventData(eventType) is { LimitsPerDay: not 0 } && GetProvidersForAdType(type).Exists(row => FindPlugin(row.ProviderName) != null);

    /// <summary>Whether an ad can be shown now. If not, and <paramref name="showErrorMessage"/> is set, the player sees the reason.</summary>
    public bool AdAvailable(AdEventType eventType, AdType type, bool showErrorMessage)
    {
        if (GetEventData(eventType) is not { LimitsPerDay: not 0 } eventData)
        {
            if (showErrorMessage)
            {
                VlxDebug.LogError($"Ad is not configured properly for {eventType}");
            }
            return false;
        }
        if (eventData.LimitsPerDay < 0)
        {
            return true;
        }
        string? problem = null;
        if (!UpdateEventsData())
        {
            problem = _NoVideoAdsAvailableText.GetLocalizedString();
        }
        else if (eventData.pAvailableCount < 1)
        {
            string module = eventData.ModuleNameText?.GetLocalizedString() ?? "";
            problem = _DailyLimitReachedText.GetLocalizedString();
            problem = module.Length > 0 ? problem.Replace("{module name}", module, StringComparison.Ordinal) : problem;
        }
        else if (!GetProvidersForAdType(type).Select(row => FindPlugin(row.ProviderName)).Any(plugin => plugin != null && plugin.AdAvailable(type)))
        {
            problem = _NoVideoAdsAvailableText.GetLocalizedString();
        }
        if (problem is null)
        {
            AnalyticAgent.LogAdEvents(EngineMonetizationEvent.AD_OFFER, rewarded: true, AdNetwork.AdMob, eventType.ToString());
        }
        else if (showErrorMessage)
        {
            GameUtilities.ShowMessage(problem);
        }
        return problem is null;
    }

    /// <summary>Requests an ad from every provider of the ad type; <paramref name="gameObject"/> receives messages about it.</summary>
    public static void DisplayAd(AdEventType eventType, AdType adType, SceneObject gameObject)
    {
        foreach (AdsWeight row in GetProvidersForAdType(adType))
        {
            AdPlugin? plugin = pInstance == null ? null : pInstance.FindPlugin(row.ProviderName);
            if (plugin != null)
            {
                plugin.ShowAd(new AdParams(adType, eventType, gameObject: gameObject));
            }
        }
    }

    /// <summary>Shows an ad that the player did not ask for, if one is due.</summary>
    public static void DisplayAd(AdEventType eventType, AdOption option)
    {
        if (pInstance != null)
        {
            pInstance.ShowAd(eventType, option);
        }
    }

    /// <summary>Requests an ad that belongs to no event from every provider.</summary>
    public static void DisplayAd(AdType adType, SceneObject gameObject, string userId)
    {
        foreach (AdPlugin plugin in pInstance == null ? [] : pInstance.mAdProviders.ToArray())
        {
            plugin.ShowAd(new AdParams(adType, AdEventType.NONE, gameObject: gameObject, userID: userId));
        }
    }

    /// <summary>Shows an ad if one is due. The ad type is chosen by the weights in the settings, and is never a rewarded one.</summary>
    public void ShowAd(AdEventType eventType, AdOption option)
    {
        float now = Runtime.Current.Time.RealSecondsSinceStart;
        if (!pIsReady || (mLastAddShown > 0f && now - mLastAddShown < pSettings!.MinDelayBetweenAds))
        {
            return;
        }
        RandomSource random = Runtime.Current.Random;
        if (GetEventProbablity(eventType) < random.Range(1, (int)PERCENT))
        {
            return;
        }
        float roll = random.Range(0, (int)PERCENT);
        float sum = 0f;
        AdsWeight? chosen = GetProvidersForEvent(eventType).Find(row => row.AdType != AdType.REWARDED_VIDEO && roll < (sum += row.Percentage));
        VlxDebug.Log($"ShowAd: {chosen?.AdType ?? AdType.NONE}");
        if (chosen is null)
        {
            return;
        }
        mLastAddShown = now;
        AdPlugin? plugin = FindPlugin(chosen.ProviderName);
        if (plugin != null)
        {
            string user = UserInfo.pInstance is { } info ? $"{ProductConfig.pApiKey}|{info.UserID}" : "";
            plugin.ShowAd(new AdParams(chosen.AdType, eventType, option, adProvider: chosen.ProviderName, userID: user, data: chosen.CustomData));
        }
    }

    /// <summary>Logs that an ad was watched to its end.</summary>
    public static void LogAdWatchedEvent(AdEventType eventType, string reward)
    {
        if (GetEventData(eventType) is { ModuleNameText._Text.Length: > 0 })
        {
            AnalyticAgent.LogEvent(AnalyticEvent.ADS_WATCHED, "Movara", "");
        }
    }

    protected override void OnFrame()
    {
        if (mDoInitialize && pSettings is not null && ProductConfig.pIsReady)
        {
            mDoInitialize = false;
            foreach (AdPlugin plugin in mAdProviders.FindAll(static provider => provider._SupportedPlatforms.Contains(ProductSettings.GetPlatform())))
            {
                plugin.Init();
            }
            pIsReady = true;
        }
        UpdateTimeOut(Runtime.Current.Time.Delta);
        FetchCounters();
    }
}
