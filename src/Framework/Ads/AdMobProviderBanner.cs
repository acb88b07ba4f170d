namespace Veltrix.Ad;

/// <summary>Has a banner ready at the lower edge of the screen.</summary>
public class AdMobProviderBanner : VlxBehaviour
{
    private const string RELOAD = nameof(ReloadBannerAd);

    /// <summary>After how many seconds a banner that did not come is asked for again.</summary>
    public float _ReloadDelayTime = 30f;

    private LocalAd? mBanner;
    private string mBannerUnitID = "";
    private bool mIsWanted;

    public static AdMobProviderBanner? pInstance { get; private set; }

    public void Init(string bannerAdUnitID)
    {
        mBannerUnitID = bannerAdUnitID;
        if (mBanner is null)
        {
            ReloadBannerAd();
        }
        Hide();
    }

    /// <summary>A banner that is still on its way is seen when it has come.</summary>
    public void ShowAd()
    {
        mIsWanted = true;
        mBanner?.Show();
    }

    public void Hide()
    {
        mIsWanted = false;
        mBanner?.Hide();
    }

    public void ResetBannerAd()
    {
        mBanner?.Hide();
        mBanner = null;
    }

    public void ReloadBannerAd()
    {
        ResetBannerAd();
        mBanner = new LocalAd();
        mBanner.Loaded += OnLoaded;
        mBanner.FailedToLoad += () => CallLater(RELOAD, _ReloadDelayTime);
        mBanner.Load(mBannerUnitID);
    }

    protected override void OnStarted() => pInstance = this;

    protected override void OnDestroyed()
    {
        ResetBannerAd();
        if (pInstance == this)
        {
            pInstance = null;
        }
    }

    private void OnLoaded()
    {
        if (mIsWanted)
        {
            mBanner?.Show();
        }
    }
}
