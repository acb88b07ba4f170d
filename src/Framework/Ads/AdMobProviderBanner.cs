/*
 * Loads a banner through a LocalAd and requests it again after a failed load. The wish to show it
 * is kept in mShouldShow, apart from the banner itself, so ShowAd may come before loading has
 * ended and OnLoaded then applies the last wish. Each reload drops the old LocalAd and creates a
 * new one.
 */
namespace Veltrix.Ad;

/// <summary>Keeps a banner ready at the bottom of the screen.</summary>
public class AdMobProviderBanner : VlxBehaviour
{
    private const string RELOAD = nameof(ReloadBannerAd);

    /// <summary>Seconds until a banner that failed to load is requested again.</summary>
    public float _ReloadDelayTime = 30f;

    private LocalAd? mBanner;
    private string mBannerUnitID = "";
    private bool mShouldShow;

    public static AdMobProviderBanner? pInstance { get; private set; }

    public void Init(string bannerAdUnitID)
    {
        mBannerUnitID = bannerAdUnitID;
        // A banner from an earlier call is kept, so a changed ID is used only from the next
        // reload.
        if (mBanner is null)
        {
            ReloadBannerAd();
        }
        Hide();
    }

    /// <summary>Shows the banner, or waits until it has loaded.</summary>
    public void ShowAd()
    {
        mShouldShow = true;
        mBanner?.Show();
    }

    public void Hide()
    {
        mShouldShow = false;
        mBanner?.Hide();
    }

    public void ResetBannerAd()
    {
        // Dropping the reference alone would leave the screen open. mShouldShow is untouched, so a
        // reloaded banner can reappear.
        mBanner?.Hide();
        mBanner = null;
    }

    public void ReloadBannerAd()
    {
        ResetBannerAd();
        mBanner = new LocalAd();
        // Subscribed before Load, which raises FailedToLoad at once for an ID without a slash.
        mBanner.Loaded += OnLoaded;
        mBanner.FailedToLoad += OnFailedToLoad;
        VlxDebug.Log("AdMob Banner Requested..Now Loading");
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
        VlxDebug.Log("Banner Ad is Loaded");
        if (mShouldShow)
        {
            mBanner?.Show();
        }
    }

    private void OnFailedToLoad()
    {
        VlxDebug.Log("Ad failed to Load");
        CallLater(RELOAD, _ReloadDelayTime);
    }
}
