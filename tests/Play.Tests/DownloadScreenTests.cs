namespace Play.Tests;

/// <summary>The download screen: when it asks for permission, and the progress that it shows.</summary>
public sealed class DownloadScreenTests
{
    [Fact]
    public void The_screen_asks_before_downloads_from_another_server_and_shows_their_progress()
    {
        using var run = new GameRun();
        run.Game.Scenes.Load("Startup");
        run.WaitUntil(() => run.IsSceneReady("Login") && PrefetchManager.pIsVersionDownloadComplete);
        PrefetchManager download = PrefetchManager.pInstance!;
        Assert.False(download.CanShowPermissionDB(download.Owner));

        string[] servers = ProductConfig.pInstance!.DataURL!;
        ProductConfig.pInstance.DataURL = ["http://content.test/data"];
        Assert.True(download.CanShowPermissionDB(download.Owner));
        run.SaveScreenshot("download question");
        ProductConfig.pInstance.DataURL = servers;
        run.Tap("Yes");

        // One bundle at a time, so that the progress can be observed.
        download._BundleDownloadCount = 1;
        download._SamplingTimeInSecs = download._FirstSamplingTimeInSecs = 0.05f;
        run.Tap("TapToStart");
        run.WaitUntil(() => download.pCompletedCount >= 2);
        download.pPaused = true;
        run.Hand.Wait(0.3f);
        run.SaveScreenshot("download");
        Assert.NotEqual("0%", ReadText("DownloadPercentage"));
        Assert.EndsWith($"/ {download.pDownloadBundleCount}", ReadText("ProgressBar"));
        // Estimated from the latest bundle, so the time seems longer after a small one.
        Assert.Matches("^(< 1 minute|[2-9] minutes)$", ReadText("TimeRemainingMessage"));
        Assert.StartsWith("1.0.0", ReadText("Version"));
        Assert.NotEqual("", ReadText("DownloadMessage"));
        download._SplashTime = 0f;
        download.pPaused = false;
        run.WaitUntil(() => run.IsSceneReady("Hub"));

        string ReadText(string name) => download.FindWidget(name)!.pText;
    }
}
