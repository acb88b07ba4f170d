namespace Veltrix.Ad;

/// <summary>For developers: shows a banner without the ad manager and logs its events.</summary>
public class SampleAds : VlxBehaviour
{
    /// <summary>Path of the banner's screen.</summary>
    public string _BannerUnit = "";

    private readonly LocalAd mBanner = new();

    protected override void OnStarted()
    {
        mBanner.Loaded += () =>
        {
            VlxDebug.Log("HandleAdLoaded event received");
            mBanner.Show();
        };
        mBanner.FailedToLoad += () => VlxDebug.Log("HandleFailedToReceiveAd event received with message: Unknown ad unit " + _BannerUnit);
        mBanner.Opening += static () => VlxDebug.Log("HandleAdOpened event received");
        mBanner.Closed += static () => VlxDebug.Log("HandleAdClosed event received");
        mBanner.Load(_BannerUnit);
    }

    protected override void OnDestroyed() => mBanner.Hide();
}
