using Brindlemoor.GameFlow;

namespace Game.Tests.Startup;

public sealed class ProductStartupTests
{
    private const string MustUpgrade = "You need to update the game in order to play.";
    private const string StorePage = "http://store.test/game";

    [Theory]
    [InlineData("1.2.3")]
    [InlineData("1.2.2")]
    [InlineData("0.9")]
    [InlineData("not a version")]
    [InlineData(null)]
    public void Goes_on_to_the_first_scene_when_no_upgrade_is_due(string? listed)
    {
        using var stage = new LaunchStage();
        if (listed is not null)
        {
            stage.ServeVersion(listed);
        }
        stage.Open(screen => screen._StartLevel = "Login");
        Assert.True(stage.PlayUntil(() => stage.Game.Scenes.Active.Name == "Login"), $"{ProductStartup.pState}: {string.Join("; ", stage.Errors)}");
    }

    [Theory]
    [InlineData("1.3.0")]
    [InlineData("2.0")]
    public void An_old_version_must_be_upgraded(string listed)
    {
        using var stage = new LaunchStage();
        stage.ServeVersion(listed);
        ServeStorePage(stage, StorePage);
        stage.Open();
        Assert.Equal(MustUpgrade + "|OK", stage.ReadDialog());
        stage.Press("OK");
        stage.Press("OK");
        Assert.Equal([StorePage, StorePage], stage.OpenedPages);
        Assert.Equal(ProductStartup.State.WAITING_FOR_APP_VERSION_CHECK, ProductStartup.pState);
    }

    [Fact]
    public void A_needed_upgrade_whose_page_is_unknown_asks_for_it_again()
    {
        using var stage = new LaunchStage();
        stage.ServeVersion("2.0");
        stage.Open();
        Assert.Equal(MustUpgrade + " Please get the newest version where you got this one, then start the game again.|OK", stage.ReadDialog());
        stage.Press("OK");
        foreach (string useless in new[] { "unreadable", "<ProductUpgradeURL/>" })
        {
            stage.Serve("/data/ProductUpgradeURL.xml", useless);
            stage.Press("OK");
        }
        stage.Play(1f);
        Assert.Empty(stage.OpenedPages);
        ServeStorePage(stage, StorePage);
        stage.Press("OK");
        stage.Play(1f);
        Assert.Equal([StorePage], stage.OpenedPages);
    }

    [Fact]
    public void A_recommended_upgrade_can_be_declined()
    {
        using var stage = new LaunchStage();
        stage.ServeVersion("1.2.4");
        ServeStorePage(stage, "file:///etc/passwd");
        stage.Open();
        Assert.Equal(" " + MustUpgrade + "|Yes|No", stage.ReadDialog());
        stage.Press("Yes");
        Assert.Empty(stage.OpenedPages);
        stage.Press("No");
        Assert.Null(LaunchStage.FindDialog());
        Assert.True(stage.PlayUntil(() => ProductStartup.pIsReady));
    }

    [Fact]
    public void A_recommended_upgrade_whose_page_is_unknown_holds_nobody_up()
    {
        using var stage = new LaunchStage();
        stage.ServeVersion("1.2.4");
        stage.Open();
        Assert.True(stage.PlayUntil(() => ProductStartup.pIsReady));
    }

    [Theory]
    [InlineData("en-US", "Back at noon.")]
    [InlineData("de-DE", "authored text")]
    public void Stops_for_good_while_the_servers_are_down(string language, string text)
    {
        using var stage = new LaunchStage(language);
        stage.Serve("/ServerDown.xml", "<ServerDown><Down>true</Down><Message><Locale>en-US</Locale><Title>Closed</Title><Text>Back at noon.</Text></Message></ServerDown>");
        (ProductStartup course, _) = stage.Open();
        Assert.Equal(text, stage.ReadDialog());
        stage.Play(2f);
        Assert.False(course.Enabled);
        Assert.Equal(ProductStartup.State.WAITING_FOR_TOKEN_CHECK, ProductStartup.pState);
    }

    [Theory]
    [InlineData(1024L, 1e9f, "For the BEST experience, we recommend a minimum of 976562.5 GB of RAM")]
    [InlineData(long.MaxValue, 1f, "Please make sure your device has 1 GB of storage space.")]
    public void A_weak_device_is_warned_of_and_plays_on(long storage, float memory, string text)
    {
        using var stage = new LaunchStage();
        stage.Open(screen => (screen._RequiredStorageSpace, screen._DeviceMemoryRequired) = (storage, memory));
        string shown = stage.ReadDialog();
        Assert.StartsWith(text, shown);
        Assert.EndsWith("|OK", shown);
        stage.Press("OK");
        Assert.True(stage.PlayUntil(() => ProductStartup.pIsReady));
    }

    private static void ServeStorePage(LaunchStage stage, string address) =>
        stage.Serve("/data/ProductUpgradeURL.xml", $"<ProductUpgradeURL><GoogleUpdateURL>{address}</GoogleUpdateURL></ProductUpgradeURL>");
}
