/*
 * Tracks the state of a provider's current ad and tells subscribers about it. ShowAd only checks
 * and records a request; a derived class then displays the ad and calls the protected On methods
 * as it progresses. The methods that end an ad raise their event first and call ResetCurrentAd
 * afterwards, so subscribers can still read which ad event it concerns. Until mIsConnected is set,
 * ShowAd refuses requests.
 */
namespace Veltrix.Ad;

/// <summary>A request to show an ad.</summary>
/// <param name="adProvider">The only provider that may handle the request; null or empty for any.</param>
/// <param name="data">Data for the provider, from the settings.</param>
public readonly record struct AdParams(
    AdType adType,
    AdEventType adEvent,
    AdOption adOption = AdOption.NONE,
    SceneObject? gameObject = null,
    string? adProvider = null,
    string? userID = null,
    string? data = null);

/// <summary>Base class for the ads of one network. Shows one ad at a time and raises events about it.</summary>
public abstract class AdPlugin : VlxBehaviour
{
    protected const uint LOG_MASK = 256;

    public event Action? ConnectSucceeded;
    public event Action? ConnectFailed;
    public event Action<AdPlugin>? Destroying;
    public event Action<int>? RewardPointsEarned;
    public event Action<AdPlugin>? AdRequested;
    public event Action<AdPlugin>? AdRequestCancelled;
    public event Action<AdPlugin>? AdOpened;
    public event Action<AdPlugin>? AdClosed;
    public event Action<AdPlugin>? AdFinished;
    public event Action<AdPlugin>? AdSkipped;
    public event Action<AdPlugin, string>? ShowAdFailed;

    /// <summary>Name of the provider in the settings.</summary>
    public string _ProviderName = "";

    public AdNetwork _AdvertisingNetwork;

    /// <summary>Platforms on which the provider is started.</summary>
    public List<ProductPlatform> _SupportedPlatforms = [];

    protected string mAppID = "";
    protected string mUserID = "";
    protected string mCurrentArgs = "";
    protected bool mIsConnected;
    /// <summary>
    /// While this or mIsShowingAd is true, ShowAd refuses new requests.
    /// </summary>
    protected bool mIsAdRequested;
    protected bool mIsShowingAd;

    public AdType pCurrentAdType { get; protected set; }

    public AdEventType pCurrentAdEvent { get; private set; } = AdEventType.GENERIC;

    /// <summary>The object that receives messages about the current ad.</summary>
    public SceneObject? pMessageObject { get; set; }

    private bool pIsRewarded => pCurrentAdType == AdType.REWARDED_VIDEO;

    public virtual void Init()
    {
    }

    /// <summary>Accepts a request. Returns false if the provider is not connected, is busy with another ad, or is not the requested one.</summary>
    public virtual bool ShowAd(AdParams request)
    {
        // The checks come before any field is written, so a refused request leaves the type, event
        // and message object of the ad in progress intact.
        if (!mIsConnected)
        {
            VlxDebug.LogError($"AdPlugin {_ProviderName} not initialized.");
            return false;
        }
        if (mIsAdRequested || mIsShowingAd)
        {
            VlxDebug.LogError("AdPlugin.ShowAd: Already processing another Ad.", LOG_MASK);
            return false;
        }
        if (!string.IsNullOrEmpty(request.adProvider) && request.adProvider != _ProviderName)
        {
            return false;
        }
        pCurrentAdType = request.adType;
        pCurrentAdEvent = request.adEvent;
        mCurrentArgs = request.data ?? "";
        pMessageObject = request.gameObject;
        // Logged on acceptance, before the ad is on screen, so it also counts a request that later
        // ends in OnShowAdFailed.
        AnalyticAgent.LogAdEvents(EngineMonetizationEvent.AD_START, pIsRewarded, _AdvertisingNetwork, pCurrentAdEvent.ToString());
        return true;
    }

    public virtual void StopAd(AdType adType)
    {
    }

    /// <summary>
    /// Reports no ads unless a derived class overrides it.
    /// </summary>
    public virtual bool AdAvailable(AdType adType) => false;

    public virtual void CancelAdRequest()
    {
        if (!mIsAdRequested)
        {
            VlxDebug.LogError("AdPlugin.CancelAdRequest: No ads are currently srequested.", LOG_MASK);
            return;
        }
        mIsAdRequested = false;
        OnCancelAdRequest();
    }

    public virtual void SetUserID(string userID) => mUserID = userID;

    /// <summary>
    /// Frees the provider for the next request. pCurrentAdType and pMessageObject keep their
    /// values, so they can still be read when AdClosed follows AdFinished.
    /// </summary>
    protected virtual void ResetCurrentAd()
    {
        mIsAdRequested = false;
        mIsShowingAd = false;
        pCurrentAdEvent = AdEventType.GENERIC;
        mCurrentArgs = "";
    }

    protected virtual void OnConnectSucceeded()
    {
        mIsConnected = true;
        ConnectSucceeded?.Invoke();
    }

    protected virtual void OnConnectFailed()
    {
        mIsConnected = false;
        ConnectFailed?.Invoke();
    }

    protected virtual void OnRewardPointsEarned(int points)
    {
        RewardPointsEarned?.Invoke(points);
        ResetCurrentAd();
    }

    /// <summary>
    /// Blocks ShowAd until the flag is cleared. AdMobProvider uses this for preloading and clears
    /// the flag itself right after.
    /// </summary>
    protected virtual void OnAdRequested()
    {
        mIsAdRequested = true;
        AdRequested?.Invoke(this);
    }

    protected virtual void OnCancelAdRequest()
    {
        AdRequestCancelled?.Invoke(this);
        ResetCurrentAd();
    }

    protected virtual void OnAdOpened()
    {
        mIsShowingAd = true;
        AdOpened?.Invoke(this);
    }

    /// <summary>
    /// For a watched rewarded ad of AdMobProvider this runs after OnAdFinished, which has already
    /// reset the state, so subscribers of AdClosed then read GENERIC as pCurrentAdEvent, whatever
    /// the request was.
    /// </summary>
    protected virtual void OnAdClosed()
    {
        AdClosed?.Invoke(this);
        ResetCurrentAd();
    }

    protected virtual void OnAdFinished()
    {
        if (AdFinished is not null)
        {
            // Must precede the reset, which would turn the logged event into GENERIC. Without
            // subscribers nothing is logged.
            AnalyticAgent.LogAdEvents(EngineMonetizationEvent.AD_COMPLETE, pIsRewarded, _AdvertisingNetwork, pCurrentAdEvent.ToString());
            AdFinished(this);
        }
        ResetCurrentAd();
    }

    protected virtual void OnAdSkipped()
    {
        AdSkipped?.Invoke(this);
        ResetCurrentAd();
    }

    protected virtual void OnShowAdFailed(string error)
    {
        ShowAdFailed?.Invoke(this, error);
        ResetCurrentAd();
    }

    protected override void OnDestroyed()
    {
        // Disconnected and reset before Destroying is raised, so its subscribers see a provider
        // that ShowAd no longer lets accept requests.
        mIsConnected = false;
        ResetCurrentAd();
        Destroying?.Invoke(this);
    }
}
