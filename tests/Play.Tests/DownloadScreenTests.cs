namespace Play.Tests;

/// <summary>The download screen: when it asks for permission, and the progress that it shows.</summary>
public sealed class DownloadScreenTests
{
    [Fact]
    public void Asks_before_downloads_from_another_server_and_shows_their_progress()
    {
        using var run = new GameRun();
        run.Game.Scenes.Load("Startup");
        run.WaitUntil(() => run.IsSceneReady("Login") && PrefetchManager.pIsVersionDownloadComplete);
        PrefetchManager download = PrefetchManager.pInstance!;
        Assert.False(download.CanShowPermissionDB(download.Owner));

        string[] servers = ProductConfig.pInstance!.DataURL!;
        ProductConfig.pInstance.DataURL = ["http://content.test/data"];
        Assert.True(download.CanShowPermissionDB(download.Owner));
        run.Show("download question");
        ProductConfig.pInstance.DataURL = servers;
        run.Tap("Yes");

        // One bundle at a time, so that the progress can be observed.
        download._BundleDownloadCount = 1;
        download._SamplingTimeInSecs = download._FirstSamplingTimeInSecs = 0.05f;
        run.Tap("TapToStart");
        run.WaitUntil(() => download.pCompletedCount >= 2);
        download.pPaused = true;
        run.Hand.Wait(0.3f);
        run.Show("download");
        Assert.NotEqual("0%", TextOf("DownloadPercentage"));
        Assert.EndsWith($"/ {download.pDownloadBundleCount}", TextOf("ProgressBar"));
        // Estimated from the latest bundle, so the time seems longer after a small one.
        Assert.Matches("^(< 1 minute|[2-9] minutes)$", TextOf("TimeRemainingMessage"));
        Assert.StartsWith("1.0.0", TextOf("Version"));
        Assert.NotEqual("", TextOf("DownloadMessage"));
        download._SplashTime = 0f;
        download.pPaused = false;
        run.WaitUntil(() => run.IsSceneReady("Hub"));

        string TextOf(string name) => download.FindWidget(name)!.pText;
    }
}
