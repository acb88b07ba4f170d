/*
 * Runs the startup from its first scene to the point where the game is ready or held up by a
 * dialog. Each test serves the files that decide this, such as the version, the store page or the
 * notice that the servers are down, and only then calls Open. The installed version is 1.2.3, set
 * in the content of LaunchStage. Dialogs are compared as text followed by their visible buttons.
 */
using Brindlemoor.GameFlow;

namespace Game.Tests.Startup;

public sealed class ProductStartupTests
{
    private const string MustUpgrade = "You need to update the game in order to play.";
    private const string StorePage = "http://store.test/game";

    /// <summary>
    /// The same version, older ones, unreadable text and a missing file (null, answered with 404)
    /// all let the game start.
    /// </summary>
    [Theory]
    [InlineData("1.2.3")]
    [InlineData("1.2.2")]
    [InlineData("0.9")]
    [InlineData("not a version")]
    [InlineData(null)]
    public void The_first_scene_is_loaded_when_no_upgrade_is_needed(string? serverVersion)
    {
        using var stage = new LaunchStage();
        if (serverVersion is not null)
        {
            stage.ServeVersion(serverVersion);
        }
        stage.Open(screen => screen._StartLevel = "Login");
        stage.WaitUntil(() => stage.Game.Scenes.Active.Name == "Login");
    }

    /// <summary>
    /// A higher first or second number forces the upgrade; 1.2.4, which differs only in the third,
    /// is merely recommended in the tests below.
    /// </summary>
    [Theory]
    [InlineData("1.3.0")]
    [InlineData("2.0")]
    public void An_old_version_must_be_upgraded(string serverVersion)
    {
        using var stage = new LaunchStage();
        stage.ServeVersion(serverVersion);
        ServeStorePage(stage, StorePage);
        stage.Open();
        Assert.Equal(MustUpgrade + "|OK", stage.ReadDialog());
        stage.Press("OK");
        stage.Wait(0.6f);
        // The dialog has to stay open after the first press, and each press opens the page again,
        // so the player cannot get past the version check.
        stage.Press("OK");
        Assert.Equal([StorePage, StorePage], stage.OpenedPages);
        Assert.Equal(ProductStartup.State.WAITING_FOR_APP_VERSION_CHECK, ProductStartup.pState);
    }

    [Fact]
    public void The_store_page_of_a_needed_upgrade_is_requested_until_it_is_found()
    {
        using var stage = new LaunchStage();
        stage.ServeVersion("2.0");
        stage.Open();
        Assert.Equal(MustUpgrade + " Please get the newest version where you got this one, then start the game again.|OK", stage.ReadDialog());
        stage.Press("OK");
        // Each press asks for the file again. Neither a text that is not XML nor a file without an
        // address may open a page.
        foreach (string invalidFile in new[] { "unreadable", "<ProductUpgradeURL/>" })
        {
            stage.Serve("/data/ProductUpgradeURL.xml", invalidFile);
            stage.Press("OK");
        }
        stage.Wait(1f);
        Assert.Empty(stage.OpenedPages);
        ServeStorePage(stage, StorePage);
        stage.Press("OK");
        // The page opens only after the answer has arrived, which takes some frames more than
        // Press plays.
        stage.Wait(1f);
        Assert.Equal([StorePage], stage.OpenedPages);
    }

    [Fact]
    public void A_recommended_upgrade_can_be_declined()
    {
        using var stage = new LaunchStage();
        stage.ServeVersion("1.2.4");
        // An address that is no web page still lets the dialog appear, but Yes must not open it.
        // The dialog also stays, since No is pressed next.
        ServeStorePage(stage, "file:///etc/passwd");
        stage.Open();
        Assert.Equal(" " + MustUpgrade + "|Yes|No", stage.ReadDialog());
        stage.Press("Yes");
        Assert.Empty(stage.OpenedPages);
        stage.Press("No");
        Assert.Null(LaunchStage.FindDialog());
        stage.WaitUntil(() => ProductStartup.pIsReady);
    }

    /// <summary>
    /// Without an address there is nothing to offer, so the game gets ready with no button pressed.
    /// </summary>
    [Fact]
    public void A_recommended_upgrade_without_a_store_page_is_skipped()
    {
        using var stage = new LaunchStage();
        stage.ServeVersion("1.2.4");
        stage.Open();
        stage.WaitUntil(() => ProductStartup.pIsReady);
    }

    /// <summary>
    /// The notice exists only in en-US, and a player with de-DE has to see it too.
    /// </summary>
    [Theory]
    [InlineData("en-US")]
    [InlineData("de-DE")]
    public void The_startup_stops_while_the_servers_are_down(string language)
    {
        using var stage = new LaunchStage(language);
        stage.Serve(
            "/ServerDown.xml",
            "<ServerDown><Down>true</Down><Message><Locale>en-US</Locale><Title>Closed</Title><Text>Back at noon.</Text></Message></ServerDown>");
        (ProductStartup startup, _) = stage.Open();
        // No button follows the text, so the player cannot close the notice.
        Assert.Equal("Back at noon.", stage.ReadDialog());
        // Two more seconds show that the startup really stands still and does not move on behind
        // the dialog.
        stage.Wait(2f);
        Assert.False(startup.Enabled);
        Assert.Equal(ProductStartup.State.WAITING_FOR_TOKEN_CHECK, ProductStartup.pState);
    }

    /// <summary>
    /// The first row asks for more memory than a device has: 1e9 / 1024 = 976562.5. The second asks
    /// for more storage than any disk offers.
    /// </summary>
    [Theory]
    [InlineData(1024L, 1e9f, "For the BEST experience, we recommend a minimum of 976562.5 GB of RAM")]
    [InlineData(long.MaxValue, 1f, "Please make sure your device has 1 GB of storage space.")]
    public void A_weak_device_shows_a_warning_and_the_game_starts(long storage, float memory, string text)
    {
        using var stage = new LaunchStage();
        stage.Open(screen => (screen._RequiredStorageSpace, screen._DeviceMemoryRequired) = (storage, memory));
        string shown = stage.ReadDialog();
        Assert.StartsWith(text, shown);
        Assert.EndsWith("|OK", shown);
        stage.Press("OK");
        stage.WaitUntil(() => ProductStartup.pIsReady);
    }

    /// <summary>
    /// The address goes into the Google element because the product settings name that platform.
    /// </summary>
    private static void ServeStorePage(LaunchStage stage, string address) =>
        stage.Serve("/data/ProductUpgradeURL.xml", $"<ProductUpgradeURL><GoogleUpdateURL>{address}</GoogleUpdateURL></ProductUpgradeURL>");
}
