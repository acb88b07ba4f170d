/*
 * Takes the connection away from a running game and gives it back, then checks the message, the
 * avatar's state and the handlers. Most tests begin with CreateConnectedStage, which adds a
 * ConnectivityMonitor; the download test does without one. The connection is switched through
 * Utilities.ConnectedToInternet or the monitor's _InternetOn. The waits are game time, and their
 * lengths matter: they leave room for the monitor's repeated checks, which take a little over five
 * seconds to show an effect.
 */
using Brindlemoor.GameFlow;
using Veltrix.Ui;

namespace Game.Tests.Startup;

public sealed class ConnectivityTests
{
    [Fact]
    public void A_lost_connection_is_reported_and_the_player_can_retry()
    {
        using LaunchStage stage = CreateConnectedStage(out _);
        // MOVING is set first so that the end of the test can tell a restored state from PAUSED.
        AvAvatar.pState = AvatarState.MOVING;
        Utilities.ConnectedToInternet = false;
        stage.Wait(5.5f);
        Assert.Equal("Could not connect to internet. Please check your connection and try again.", Text());
        Assert.Equal(AvatarState.PAUSED, AvAvatar.pState);

        UIWidget button = UIErrorHandler.pInstance!.FindWidget("OKBtn")!;
        stage.Hand.Tap(button);
        Assert.Equal("Checking Connection....", Text());
        Assert.False(button.pVisible);
        // The server has no file at "/" yet and answers 404, so this retry fails and the button
        // has to come back.
        stage.Wait(6f);
        Assert.True(button.pVisible, "The server gave no answer, so the player can try once more.");

        // From here "/" is answered with 200, which lets the second retry close the message and
        // give the avatar its old state back.
        stage.Serve("/", "here");
        stage.Hand.Tap(button);
        stage.Wait(6f);
        Assert.Null(UIErrorHandler.pInstance);
        Assert.Equal(AvatarState.MOVING, AvAvatar.pState);
    }

    /// <summary>One call has failed, and no other call has been made since.</summary>
    [Fact]
    public void A_restored_connection_is_not_reported()
    {
        using LaunchStage stage = CreateConnectedStage(out _);
        // The page is there before the flag is cleared, so the check behind the scenes succeeds.
        // It has to set the flag to true itself, because the test does not.
        stage.Serve("/", "here");
        Utilities.ConnectedToInternet = false;
        stage.Wait(11f);
        Assert.Null(UIErrorHandler.pInstance);
        Assert.True(Utilities.ConnectedToInternet);
    }

    [Fact]
    public void The_connection_message_waits_until_an_open_dialog_is_closed()
    {
        using LaunchStage stage = CreateConnectedStage(out _);
        UIGenericDB message = LoginManager.ShowMessageDialog("The server can't be reached.", "", "OnDBClose", null)!;
        Utilities.ConnectedToInternet = false;
        // Eleven seconds are about twice the time after which the message appears elsewhere, so
        // only the open dialog can be holding it back.
        stage.Wait(11f);
        Assert.Null(UIErrorHandler.pInstance);
        stage.Hand.Tap(message._BtnOK!);
        stage.Wait(6f);
        Assert.NotNull(UIErrorHandler.pInstance);
    }

    /// <summary>The message outlasts scenes, and its button only works with the download screen: it would block the title after a log-out.</summary>
    [Fact]
    public void The_message_about_a_stopped_download_closes_with_the_download_screen()
    {
        using var stage = new LaunchStage();
        stage.Configure();
        // The version list and the connection flag are set before Init, so that the download meets
        // both when it begins.
        WWWAsync.pVersionList.Add("RS_DATA/shop", new AssetVersion { AssetName = "RS_DATA/shop" });
        Utilities.ConnectedToInternet = false;
        stage.AddScreen<PrefetchManager>("Download");
        PrefetchManager.Init();
        Assert.Contains("lost your Internet connection", stage.ReadDialog());
        PrefetchManager.Kill();
        // One frame is enough time for the dialog to go.
        stage.Wait(0.1f);
        Assert.Null(LaunchStage.FindDialog());
    }

    /// <summary>The player's action may still succeed, or report its failure itself. A player who is stuck there must get the message all the same.</summary>
    [Theory]
    [InlineData(true)]
    [InlineData(false)]
    public void The_connection_message_waits_for_an_exclusive_screen_but_not_forever(bool isStuck)
    {
        using LaunchStage stage = CreateConnectedStage(out _);
        // The time limit begins with the screen, not with the game.
        stage.Wait(60f);
        UI screen = stage.AddScreen<UI>("Purchase");
        screen.SetExclusive();
        Utilities.ConnectedToInternet = false;
        // The screen has been open for 40 seconds here and for 80 at the end, so the limit has to
        // lie between them. A limit counted from the start of the game would have run out already,
        // after more than 100 seconds.
        stage.Wait(40f);
        Assert.Null(UIErrorHandler.pInstance);
        if (!isStuck)
        {
            screen.RemoveExclusive();
        }
        stage.Wait(isStuck ? 40f : 11f);
        Assert.NotNull(UIErrorHandler.pInstance);
    }

    /// <summary>The figure is inactive while a scene loads. If that state were restored later, the figure would stay inactive in the new scene.</summary>
    [Fact]
    public void The_avatar_state_is_not_restored_if_it_has_changed_meanwhile()
    {
        using LaunchStage stage = CreateConnectedStage(out _);
        AvAvatar.pState = AvatarState.NONE;
        Utilities.ConnectedToInternet = false;
        stage.Wait(5.5f);
        // The state changes while the connection is still off. Restoring the one from before the
        // loss would bring back NONE.
        AvAvatar.pState = AvatarState.IDLE;
        Utilities.ConnectedToInternet = true;
        stage.Wait(6f);
        Assert.Equal(AvatarState.IDLE, AvAvatar.pState);
    }

    /// <summary>
    /// The handlers show how often each side is told: 11 seconds without connection call the first
    /// one twice, but 11 seconds with it call the second one once. A loss is repeated with the
    /// checks, a return is reported only when it happens.
    /// </summary>
    [Fact]
    public void Connection_handlers_replace_the_message_to_the_player()
    {
        using LaunchStage stage = CreateConnectedStage(out ConnectivityMonitor monitor);
        var calls = new List<string>();
        ConnectivityMonitor.AddDisconnectionHandler(() => calls.Add("off"));
        ConnectivityMonitor.AddConnectionHandler(() => calls.Add("on"));
        monitor._InternetOn = false;
        stage.Wait(11f);
        monitor._InternetOn = true;
        stage.Wait(11f);
        Assert.Equal("off off on", string.Join(" ", calls));
        Assert.Null(UIErrorHandler.pInstance);
    }

    [Fact]
    public void A_load_that_hangs_without_connection_leads_back_to_the_login_each_time()
    {
        using LaunchStage stage = CreateConnectedStage(out ConnectivityMonitor monitor);
        monitor._InternetOn = false;
        for (int i = 0; i < 2; i++)
        {
            ResourceManager.LoadLevel("Login");
            // After 7 seconds the load may still be slow; after 12 it counts as hanging. The
            // loading screen stays up behind the message.
            stage.Wait(7f);
            Assert.Null(UIErrorHandler.pInstance);
            stage.Wait(5f);
            Assert.True(ResourceManager.pLevelLoadingScreen);
            Assert.Equal("Unable to load data! Please login again.", Text());
            // The dialog disappears with its scene; the next load that hangs must show it again.
            stage.Game.Scenes.Load("Transition");
        }
        // LoadLevel is not called again here. The second load still hangs, so the message comes
        // back in the new scene, and its button then closes it.
        stage.Wait(7f);
        stage.Hand.Tap(UIErrorHandler.pInstance!.FindWidget("OKBtn")!);
        Assert.Null(UIErrorHandler.pInstance);
    }

    /// <summary>
    /// Loads the configuration, adds the monitor and plays 5.5 seconds, so that the monitor has
    /// already run with a connection before a test takes it away. The caller disposes the stage.
    /// </summary>
    private static LaunchStage CreateConnectedStage(out ConnectivityMonitor monitor)
    {
        var stage = new LaunchStage();
        stage.Configure();
        monitor = new SceneObject("Monitor").Add<ConnectivityMonitor>();
        stage.Wait(5.5f);
        return stage;
    }

    /// <summary>
    /// Needs a message on the screen: without one pInstance is null and the test fails here with an
    /// exception.
    /// </summary>
    private static string Text() => UIErrorHandler.pInstance!.FindWidget("TxtDialog")!.pText;
}
