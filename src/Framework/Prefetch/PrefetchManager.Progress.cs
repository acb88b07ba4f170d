/*
 * Shows the prefetch on the screen as a bar, a bundle count, a percentage and an estimate of the
 * time left. OnStarted looks up the widgets once, and a widget that isn't found stays null, which
 * is why they are checked before use. Bundle events refresh the bar through ShowProgressOfAll. The
 * estimate instead depends on OnFrame, which calls EstimateRemainingTime while bundles are
 * downloading, and is renewed once per sampling interval.
 */
using Veltrix.Ui;

namespace Veltrix.Product;

public partial class PrefetchManager
{
    /// <summary>Seconds between two estimates of the remaining time.</summary>
    public float _SamplingTimeInSecs = 1f;

    /// <summary>
    /// DownloadBundles starts the sampling timer at the difference between the two times: with 5
    /// and 1 it starts at 4, so the first estimate is due after 1 second.
    /// </summary>
    public float _FirstSamplingTimeInSecs = 1f;
    public SceneObject? _Splash;
    public UIWidget? _Version;
    public LocaleString _MinuteText = new("minute");
    public LocaleString _MinutesText = new("minutes");
    public LocaleString _DownLoadComplete = new("Download Complete");

    private UIProgressBar? mProgressBar;
    private UIWidget? mDownloadPercentage;
    private UIWidget? mMessageGroup;
    private UIWidget? mTimeRemainingMessage;
    private UIWidget? mDownloadMessage;
    private UIWidget? mBackground;
    private UIWidget? mNetworkMessage;
    private string mProgressPrefix = "";
    private float mSamplingTimer;
    private float mLastLoadedSize;

    protected override void OnStarted()
    {
        base.OnStarted();
        mProgressBar = FindWidget("ProgressBar") as UIProgressBar;
        mDownloadPercentage = FindWidget("DownloadPercentage");
        mMessageGroup = FindWidget("MessageGroup");
        mTimeRemainingMessage = FindWidget("TimeRemainingMessage");
        mDownloadMessage = FindWidget("DownloadMessage");
        mBackground = FindWidget("AniPrefetchBkg");
        mNetworkMessage = FindWidget("NetworkMessage");
        // Read before the first progress update, which overwrites the bar's text; later texts are
        // built from this prefix.
        mProgressPrefix = mProgressBar == null || mProgressBar._Text == null ? "" : mProgressBar.pText;
        Show(mNetworkMessage, Runtime.Current.Device.Internet == Reachability.MobileData);
        ShowSplash(false);
        Show(mProgressBar, false);
        // A version text already set in the widget is kept.
        if (ProductConfig.pInstance is not null && ProductSettings.pInstance != null && _Version != null && _Version.pText.Length == 0)
        {
            _Version.pText = $"{ProductConfig.pProductVersion}{ProductConfig.pServerType} {ProductSettings.pInstance.GetChangelistNumber()}";
        }
    }

    private static void Show(UIWidget? widget, bool visible)
    {
        if (widget != null)
        {
            widget.pVisible = visible;
        }
    }

    private void ShowSplash(bool visible)
    {
        if (_Splash != null)
        {
            _Splash.IsActive = visible;
        }
    }

    private void ShowProgress()
    {
        pVisible = true;
        ShowSplash(true);
        BeginPictures();
        Show(mMessageGroup, true);
        if (pIsReady)
        {
            ShowProgressOf(1f);
        }
    }

    private void ShowProgressOfAll() => ShowProgressOf(Math.Clamp(mBundles.pProgress, 0f, 1f));

    private void ShowProgressOf(float fraction)
    {
        if (mProgressBar != null)
        {
            mProgressBar.pProgress = fraction;
            // With an empty prefix the text would start with a space, which TrimStart removes.
            mProgressBar.pText = fraction < 1f
                ? $"{mProgressPrefix} {pCompletedCount} / {pDownloadBundleCount}".TrimStart()
                : _DownLoadComplete.GetLocalizedString();
        }
        if (mDownloadPercentage != null)
        {
            // The cast cuts off decimals, so 0.996 shows as 99% and 100% appears only for a
            // complete download.
            mDownloadPercentage.pText = $"{(int)(fraction * 100f)}%";
        }
    }

    private void EstimateRemainingTime(float seconds)
    {
        mSamplingTimer += seconds;
        if (mSamplingTimer < _SamplingTimeInSecs)
        {
            return;
        }
        mSamplingTimer = 0f;
        float loaded = mBundles.pLoadedSize;
        float growth = loaded - mLastLoadedSize;
        // Without growth the previous estimate stays visible, and the division below never has a
        // zero divisor.
        if (growth > 0f)
        {
            mLastLoadedSize = loaded;
            if (mTimeRemainingMessage != null)
            {
                // Time per unit of size, multiplied by the size left: 500 loaded in a 1-second
                // interval with 10000 left gives 20 seconds.
                mTimeRemainingMessage.pText = FormatRemainingTime(_SamplingTimeInSecs / growth * (pTotalBundlesSize - loaded));
            }
        }
    }

    /// <summary>Returns hours and minutes, or minutes rounded up. Days are left out: only a download that stands still would take so long.</summary>
    internal string FormatRemainingTime(float seconds)
    {
        TimeSpan span = TimeSpan.FromSeconds((int)seconds);
        if (span.TotalHours >= 1.0)
        {
            // 3725 seconds become "01:02"; the remaining 5 seconds are dropped.
            return $"{span.Hours:00}:{span.Minutes:00}";
        }
        // 61 seconds count as 2 minutes, exactly 60 as 1, and 59 as "< 1".
        return span.TotalMinutes >= 1.0
            ? $"{span.Minutes + (span.Seconds > 0 ? 1 : 0)} {_MinutesText.GetLocalizedString()}"
            : "< 1 " + _MinuteText.GetLocalizedString();
    }
}
