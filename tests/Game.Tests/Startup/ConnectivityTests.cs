using Brindlemoor.GameFlow;
using Veltrix.Ui;

namespace Game.Tests.Startup;

public sealed class ConnectivityTests
{
    [Fact]
    public void The_player_hears_of_a_lost_connection_and_can_try_again()
    {
        using LaunchStage stage = Connected(out _);
        AvAvatar.pState = AvatarState.MOVING;
        Utilities.ConnectedToInternet = false;
        stage.Play(5.5f);
        Assert.Equal("Could not connect to internet. Please check your connection and try again.", Text());
        Assert.Equal(AvatarState.PAUSED, AvAvatar.pState);

        UIWidget button = UIErrorHandler.pInstance!.FindWidget("OKBtn")!;
        stage.Hand.Tap(button);
        Assert.Equal("Checking Connection....", Text());
        Assert.False(button.pVisible);
        stage.Play(6f);
        Assert.True(button.pVisible, "The server gave no answer, so the player can try once more.");

        stage.Serve("/", "here");
        stage.Hand.Tap(button);
        stage.Play(6f);
        Assert.Null(UIErrorHandler.pInstance);
        Assert.Equal(AvatarState.MOVING, AvAvatar.pState);
    }

    /// <summary>One call has failed, and nobody has made another since.</summary>
    [Fact]
    public void Nobody_hears_of_a_connection_that_has_come_back()
    {
        using LaunchStage stage = Connected(out _);
        stage.Serve("/", "here");
        Utilities.ConnectedToInternet = false;
        stage.Play(11f);
        Assert.Null(UIErrorHandler.pInstance);
        Assert.True(Utilities.ConnectedToInternet);
    }

    [Fact]
    public void Who_is_reading_something_hears_of_the_connection_afterwards()
    {
        using LaunchStage stage = Connected(out _);
        UIGenericDB message = LoginManager.ShowMessageDialog("The server can't be reached.", "", "OnDBClose", null)!;
        Utilities.ConnectedToInternet = false;
        stage.Play(11f);
        Assert.Null(UIErrorHandler.pInstance);
        stage.Hand.Tap(message._BtnOK!);
        stage.Play(6f);
        Assert.NotNull(UIErrorHandler.pInstance);
    }

    /// <summary>What the player does may end well, or tells of its failure itself. Whoever is stuck there must hear it all the same.</summary>
    [Theory]
    [InlineData(true)]
    [InlineData(false)]
    public void Who_is_in_the_middle_of_something_hears_of_the_connection_afterwards(bool isStuck)
    {
        using LaunchStage stage = Connected(out _);
        UI screen = stage.AddScreen<UI>("Purchase");
        screen.SetExclusive();
        Utilities.ConnectedToInternet = false;
        stage.Play(40f);
        Assert.Null(UIErrorHandler.pInstance);
        if (!isStuck)
        {
            screen.RemoveExclusive();
        }
        stage.Play(isStuck ? 40f : 11f);
        Assert.NotNull(UIErrorHandler.pInstance);
    }

    /// <summary>While a scene loads the figure rests; it would rest for ever in the new scene.</summary>
    [Fact]
    public void A_figure_that_has_gone_on_meanwhile_is_left_alone()
    {
        using LaunchStage stage = Connected(out _);
        AvAvatar.pState = AvatarState.NONE;
        Utilities.ConnectedToInternet = false;
        stage.Play(5.5f);
        AvAvatar.pState = AvatarState.IDLE;
        Utilities.ConnectedToInternet = true;
        stage.Play(6f);
        Assert.Equal(AvatarState.IDLE, AvAvatar.pState);
    }

    [Fact]
    public void Who_listens_is_told_in_place_of_the_player()
    {
        using LaunchStage stage = Connected(out ConnectivityMonitor monitor);
        var heard = new List<string>();
        ConnectivityMonitor.AddDisconnectionHandler(() => heard.Add("off"));
        ConnectivityMonitor.AddConnectionHandler(() => heard.Add("on"));
        monitor._InternetOn = false;
        stage.Play(11f);
        monitor._InternetOn = true;
        stage.Play(11f);
        Assert.Equal("off off on", string.Join(" ", heard));
        Assert.Null(UIErrorHandler.pInstance);
    }

    [Fact]
    public void A_load_that_hangs_without_connection_leads_back_to_the_login_each_time()
    {
        using LaunchStage stage = Connected(out ConnectivityMonitor monitor);
        monitor._InternetOn = false;
        for (int i = 0; i < 2; i++)
        {
            ResourceManager.LoadLevel("Login");
            stage.Play(7f);
            Assert.Null(UIErrorHandler.pInstance);
            stage.Play(5f);
            Assert.True(ResourceManager.pLevelLoadingScreen);
            Assert.Equal("Unable to load data! Please login again.", Text());
            // The dialog goes with its scene; the next load that hangs must offer the same.
            stage.Game.Scenes.Load("Transition");
        }
        stage.Play(7f);
        stage.Hand.Tap(UIErrorHandler.pInstance!.FindWidget("OKBtn")!);
        Assert.Null(UIErrorHandler.pInstance);
    }

    private static LaunchStage Connected(out ConnectivityMonitor monitor)
    {
        var stage = new LaunchStage();
        stage.Configure();
        monitor = new SceneObject("Monitor").Add<ConnectivityMonitor>();
        stage.Play(5.5f);
        return stage;
    }

    private static string Text() => UIErrorHandler.pInstance!.FindWidget("TxtDialog")!.pText;
}
