namespace Veltrix.Ad;

/// <summary>Under which names the network knows this program and its ads; here an ad's name is the path of its screen.</summary>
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

/// <summary>Shows rewarded ads, and has one ready whenever it can. What the network tells counts in the next frame, the reward before the closing.</summary>
public class AdMobProvider : AdPlugin
{
    private const string LOAD_REWARDED = nameof(ReloadRewardedVideoAd);

    public AdMobData Android_Test = new();
    public AdMobData IOS_Test = new();
    public AdMobData Android_LIVE = new();
    public AdMobData IOS_LIVE = new();
    public List<AdMobData> _AdMobDataList = [];

    /// <summary>After how many seconds an ad that did not come is asked for again.</summary>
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
        // Nobody waits for what is only loaded.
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
            // Whoever wanted the ad before has nothing to do with it.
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
            // One that was stopped would never come again.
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

    /// <summary>One that isn't loaded yet may be asked for: the player then reads why it doesn't come.</summary>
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
        mRewardedVideo.Loaded += () => pRewardAdLoaded = true;
        mRewardedVideo.FailedToLoad += () => mRewardedAdFailed = true;
        mRewardedVideo.Opening += () => mRewardedAdOpened = true;
        mRewardedVideo.Rewarded += () => mRewardedAdFinished = true;
        mRewardedVideo.Closed += () => mRewardedAdClosed = true;
        mInterstitial.Loaded += () => mInterstitialAdLoaded = true;
        mInterstitial.FailedToLoad += static () => VlxDebug.Log("On Interstitial Ad failed to load");
        mInterstitial.Opening += OnAdOpened;
        mInterstitial.Closed += () =>
        {
            ReloadInterstitialAds();
            OnAdClosed();
        };
        mIsRegisteredForAds = AdManager.RegisterPlugin(this);
    }

    protected override void OnFrame()
    {
        if (Take(ref mRewardedAdOpened))
        {
            OnAdOpened();
        }
        if (Take(ref mRewardedAdFinished))
        {
            OnAdFinished();
        }
        if (Take(ref mRewardedAdClosed))
        {
            OnAdClosed();
            ReloadRewardedVideoAd();
        }
        // Whoever asks in vain again and again doesn't bring more tries.
        if (Take(ref mRewardedAdFailed) && !IsCallPending(LOAD_REWARDED))
        {
            CallLater(LOAD_REWARDED, _RewardedAdReloadOnFailure);
        }
    }

    protected override void OnAdRequested()
    {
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

    private static bool Take(ref bool flag)
    {
        bool isSet = flag;
        flag = false;
        return isSet;
    }
}
