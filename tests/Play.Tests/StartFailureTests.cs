/*
 * Loads the Startup scene against a backend with injected faults or late settings, and waits for
 * the Login scene. Faults are registered before the scene is loaded, so that the first requests
 * already meet them. UIErrorHandler.pInstance tells whether the error dialog is open, and tapping
 * OKBtn in it lets the start continue.
 */
using Backend.Faults;
using Veltrix.Ui;

namespace Play.Tests;

/// <summary>Each service that the start needs fails in turn. The game either goes on without it, or shows a message and goes on when it is back.</summary>
public sealed class StartFailureTests
{
    [Theory]
    [InlineData("quillhaven.xml", true)]
    [InlineData("GetRules", false)]
    [InlineData("ServerDown.xml", false)]
    [InlineData("ProductVersion.xml", false)]
    [InlineData("AssetVersions.xml", false)]
    [InlineData("LocaleData", false)]
    [InlineData("GameDataConfig.xml", false)]
    [InlineData("LoadScreenData.xml", false)]
    [InlineData("AdData.xml", false)]
    [InlineData("scene/login", true)]
    [InlineData("root/quillhaven", true)]
    public void The_title_is_reached_after_a_failure(string path, bool hasErrorDialog)
    {
        using var run = new GameRun();
        run.Backend.Faults.Add(new Fault(FaultKind.Error, path));
        run.Game.Scenes.Load("Startup");
        // Either outcome ends the wait, and the next line checks which one it was. For "GetRules"
        // the title must come without a dialog, for "scene/login" the dialog must come.
        run.WaitUntil(() => run.IsSceneReady("Login") || UIErrorHandler.pInstance != null);
        Assert.Equal(hasErrorDialog, UIErrorHandler.pInstance != null);
        // The fault must be gone before OK is tapped, or the continued start would meet it again.
        run.Backend.Faults.Clear();
        if (hasErrorDialog)
        {
            run.Tap("OKBtn");
        }
        run.WaitUntil(() => run.IsSceneReady("Login"));
    }

    [Theory]
    [InlineData(FaultKind.CutOff)]
    [InlineData(FaultKind.Error)]
    public void A_broken_response_is_requested_again(FaultKind kind)
    {
        using var run = new GameRun();
        run.Backend.Faults.Add(new Fault(kind, "scene/login", Times: 1));
        run.Game.Scenes.Load("Startup");
        run.WaitUntil(() => run.IsSceneReady("Login") || UIErrorHandler.pInstance != null);
        // Both outcomes are accepted here: a silent retry that reaches the title, or a dialog that
        // leads there after OK.
        if (UIErrorHandler.pInstance != null)
        {
            run.Tap("OKBtn");
            run.WaitUntil(() => run.IsSceneReady("Login"));
        }
    }

    [Fact]
    public void A_message_is_shown_until_slow_services_have_started()
    {
        using var run = new GameRun();
        bool isBackendReady = false;
        // The host stays empty until the callback returns true, which it does only after it has
        // applied the backend's settings.
        LaunchSettings.Set("Host", "");
        LaunchSettings.SetLater(() =>
        {
            if (isBackendReady)
            {
                run.Backend.SetLaunchSettings();
            }
            return isBackendReady;
        });
        run.Game.Scenes.Load("Startup");
        run.WaitUntil(static () => UIErrorHandler.pInstance != null);
        isBackendReady = true;
        run.WaitUntil(() => run.IsSceneReady("Login"));
        Assert.True(UIErrorHandler.pInstance == null);
        Assert.Empty(run.Errors);
    }

    [Fact]
    public void Slow_advertisements_do_not_delay_the_start()
    {
        using var run = new GameRun();
        run.Backend.Faults.Add(new Fault(FaultKind.Late, "AdData.xml"));
        run.Game.Scenes.Load("Startup");
        run.WaitUntil(() => run.IsSceneReady("Login"), seconds: 8f);
        // The title was reached while the advertisement data was still outstanding. The wait below
        // shows that it is used once it arrives.
        Assert.False(AdData.pIsReady);
        run.WaitUntil(static () => AdMobProvider.pInstance!.pRewardAdLoaded);
    }
}
