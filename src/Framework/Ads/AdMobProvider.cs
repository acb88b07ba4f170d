namespace Veltrix.Ad;

/// <summary>IDs of this program and its ads in the ad network. Here the ID of an ad is the path of its screen.</summary>
public class AdMobData
{
    public string _AppID = "";
    public AdMobUnitIDData _AdMobUnitID = new();
}

public class AdMobUnitIDData
{
    public string _BannerAdID = "";
    public string _InterstitialAdID = "";
    public string _RewardedVideoID = "";
}

/// <summary>Shows rewarded ads and keeps the next one loaded. Events of an ad are handled in the next frame, the reward before the closing.</summary>
public class AdMobProvider : AdPlugin
{
    private const string LOAD_REWARDED = nameof(ReloadRewardedVideoAd);

    public AdMobData Android_Test = new();
    public AdMobData IOS_Test = new();
    public AdMobData Android_LIVE = new();
    public AdMobData IOS_LIVE = new();
    public List<AdMobData> _AdMobDataList = [];

    /// <summary>Seconds until a rewarded ad that failed to load is requested again.</summary>
    public float _RewardedAdReloadOnFailure = 30f;

    private readonly LocalAd mRewardedVideo = new();
    private readonly LocalAd mInterstitial = new();
    private bool mInterstitialAdLoaded;
    private bool mRewardedAdFinished;
    private bool mRewardedAdClosed;
    private bool mRewardedAdOpened;
    private bool mRewardedAdFailed;
    private bool mIsRegisteredForAds;

    public static AdMobProvider? pInstance { get; private set; }

    public bool pRewardAdLoaded { get; private set; }

    public AdMobData? GetAdMobData(string appID) => _AdMobDataList.Find(data => data._AppID == appID);

    public override void Init()
    {
        mAppID = Android_LIVE._AppID;
        // Ads that are only preloaded must not show the loading cursor.
        pCurrentAdType = AdType.NONE;
        VlxDebug.Log("Initialize AdMob");
        if (AdMobProviderBanner.pInstance != null)
        {
            AdMobProviderBanner.pInstance.Init(Android_LIVE._AdMobUnitID._BannerAdID);
        }
        OnAdRequested();
    }

    public void ReloadRewardedVideoAd()
    {
        ResetRewardAd();
        mRewardedVideo.Load(Android_LIVE._AdMobUnitID._RewardedVideoID);
    }

    public void ReloadInterstitialAds()
    {
        ResetInterstitialAd();
        mInterstitial.Load(Android_LIVE._AdMobUnitID._InterstitialAdID);
    }

    public void ResetRewardAd() => pRewardAdLoaded = false;

    public void ResetInterstitialAd() => mInterstitialAdLoaded = false;

    public void ShowInterstitialAd()
    {
        if (mInterstitialAdLoaded)
        {
            // The object that requested the previous ad must not get messages about this one.
            pMessageObject = null;
            mInterstitial.Show();
        }
    }

    public override bool ShowAd(AdParams request)
    {
        if (!base.ShowAd(request) || request.adType != AdType.REWARDED_VIDEO)
        {
            return false;
        }
        if (pRewardAdLoaded)
        {
            mRewardedVideo.Show();
        }
        else
        {
            OnShowAdFailed("");
            VlxDebug.Log("OnShowAdFailedCalled");
            // An ad that was stopped would otherwise never be loaded again.
            ReloadRewardedVideoAd();
        }
        return true;
    }

    public override void StopAd(AdType adType)
    {
        base.StopAd(adType);
        if (adType == AdType.REWARDED_VIDEO)
        {
            ResetRewardAd();
        }
        else if (adType == AdType.INTERSTITIAL)
        {
            ResetInterstitialAd();
        }
    }

    /// <summary>Whether an ad can be requested. True even while none is loaded: the request then fails, and the player sees why.</summary>
    public override bool AdAvailable(AdType adType)
    {
        if (!mIsConnected)
        {
            VlxDebug.Log($"AdPlugin {_ProviderName} not initialized.");
            Init();
            return false;
        }
        return true;
    }

    protected override void OnStarted()
    {
        pInstance = this;
        base.OnStarted();
        mRewardedVideo.Loaded += static () => VlxDebug.Log("Reward Ad is Loaded");
        mRewardedVideo.Loaded += () => pRewardAdLoaded = true;
        mRewardedVideo.FailedToLoad += static () => VlxDebug.Log("Ad failed to Load");
        mRewardedVideo.FailedToLoad += () => mRewardedAdFailed = true;
        mRewardedVideo.Opening += static () => VlxDebug.Log("Ad is Opened");
        mRewardedVideo.Opening += () => mRewardedAdOpened = true;
        mRewardedVideo.Rewarded += static () => VlxDebug.Log("OnRewardAdFinished Called");
        mRewardedVideo.Rewarded += () => mRewardedAdFinished = true;
        mRewardedVideo.Closed += static () => VlxDebug.Log("Ad is Closed");
        mRewardedVideo.Closed += () => mRewardedAdClosed = true;
        mInterstitial.Loaded += static () => VlxDebug.Log("Called Ad On Loaded");
        mInterstitial.Loaded += () => mInterstitialAdLoaded = true;
        mInterstitial.FailedToLoad += static () => VlxDebug.Log("On Interstitial Ad failed to load");
        mInterstitial.Opening += static () => VlxDebug.Log("Ad is Opened");
        mInterstitial.Opening += OnAdOpened;
        mInterstitial.Closed += () =>
        {
            VlxDebug.Log("Ad is Closed");
            ReloadInterstitialAds();
            OnAdClosed();
        };
        mIsRegisteredForAds = AdManager.RegisterPlugin(this);
    }

    protected override void OnFrame()
    {
        if (ReadAndClear(ref mRewardedAdOpened))
        {
            OnAdOpened();
        }
        if (ReadAndClear(ref mRewardedAdFinished))
        {
            OnAdFinished();
        }
        if (ReadAndClear(ref mRewardedAdClosed))
        {
            OnAdClosed();
            ReloadRewardedVideoAd();
        }
        // Several failures in a row schedule only one reload.
        if (ReadAndClear(ref mRewardedAdFailed) && !IsCallPending(LOAD_REWARDED))
        {
            CallLater(LOAD_REWARDED, _RewardedAdReloadOnFailure);
        }
    }

    protected override void OnAdRequested()
    {
        VlxDebug.Log("AD requested ");
        base.OnAdRequested();
        ReloadInterstitialAds();
        ReloadRewardedVideoAd();
        mIsConnected = true;
        mIsAdRequested = false;
    }

    protected override void OnDestroyed()
    {
        base.OnDestroyed();
        mRewardedVideo.Hide();
        mInterstitial.Hide();
        if (pInstance == this)
        {
            pInstance = null;
        }
    }

    private static bool ReadAndClear(ref bool flag)
    {
        bool isSet = flag;
        flag = false;
        return isSet;
    }
}
