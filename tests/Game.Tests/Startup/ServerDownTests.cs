/*
 * Checks which notice ServerDown chooses for a product and language, and when and how often a
 * scheduled announcement is shown. The choice and the counting need only a bare game process. The
 * tests that depend on the player's language or on a served file use a LaunchStage and load its
 * configuration first. How often an announcement has been shown is kept in the game's store, for
 * each user name.
 */
using System.Globalization;
using System.Reflection;
using Brindlemoor.GameFlow;

namespace Game.Tests.Startup;

public sealed class ServerDownTests
{
    private static readonly ServerDownMessage French = new() { Locale = "fr-FR", Text = "French" };
    /// <summary>
    /// The unusual case is deliberate: locales have to match whatever their case.
    /// </summary>
    private static readonly ServerDownMessage English = new() { Locale = "EN-us", Text = "English" };
    private static readonly ServerDownMessage GroupMessage = new() { Locale = "en-US", Text = "group", ProductGroupID = 9 };
    /// <summary>
    /// 51 and the group 9 count as the game's own, while 7 belongs to another product.
    /// </summary>
    private static readonly ServerDownMessage ProductMessage = new() { Locale = "en-US", Text = "product", ProductID = 51 };
    private static readonly ServerDownMessage OtherProductMessage = new() { Locale = "en-US", Text = "other", ProductID = 7 };

    /// <summary>
    /// A message for the product beats one for its group, which beats a general one, wherever they
    /// stand in the array. One for another product is not used even if it is alone. Among general
    /// messages English comes before French.
    /// </summary>
    public static TheoryData<ServerDownMessage[], string?> Choices => new()
    {
        { [French, English], "English" },
        { [French], "French" },
        { [OtherProductMessage], null },
        { [English, GroupMessage, OtherProductMessage], "group" },
        { [GroupMessage, ProductMessage], "product" },
    };

    /// <summary>
    /// The rows hold objects that xUnit cannot serialize, so they are enumerated when the test runs
    /// and not when it is discovered.
    /// </summary>
    [Theory]
    [MemberData(nameof(Choices), DisableDiscoveryEnumeration = true)]
    public void The_message_closest_to_the_product_is_chosen(ServerDownMessage[] messages, string? expected)
    {
        using var process = GameProcess.Begin(new RuntimeOptions(), AllContent.GameTypes);
        Assert.Equal(expected, ServerDown.GetMessage(messages)?.Text);
    }

    /// <summary>Only the startup shows the English message instead, because its dialog has no text of its own.</summary>
    [Fact]
    public void No_message_is_chosen_if_there_is_none_in_the_players_language()
    {
        using var stage = new LaunchStage("de-DE");
        stage.Configure();
        var german = new ServerDownMessage { Locale = "de-de", Text = "German" };
        // With the configuration loaded for de-DE, an English message alone gives null. The German
        // one is found although its locale is in lower case.
        Assert.Equal([null, german], new[] { ServerDown.GetMessage([English]), ServerDown.GetMessage([german, English]) });
    }

    [Fact]
    public void An_announcement_is_shown_as_often_as_its_display_count()
    {
        using var process = GameProcess.Begin(new RuntimeOptions(), AllContent.GameTypes);
        var announcement = new ServerDownScheduled { ModifiedTime = "01/15/2025 09:30 PM", DisplayCount = 2 };
        Assert.Equal([true, true, false], new[] { Show(), Show(), Show() });
        // The store holds the time of the last change and the number of showings. A changed time
        // therefore starts the count again, as the next lines show.
        Assert.Equal("01/15/2025 09:30 PM#2", process.Game.Store.GetText("SERVER_DOWN_me"));
        announcement.ModifiedTime = "01/16/2025 09:30 AM";
        Assert.Equal([true, true, false], new[] { Show(), Show(), Show() });
        announcement.ModifiedTime = "01/17/2025 09:30 AM";
        // A count of 0 still allows one showing.
        announcement.DisplayCount = 0;
        Assert.Equal([true, false], new[] { Show(), Show() });

        // The call both answers and counts, so each use of Show is one showing.
        bool Show() => ServerDownScheduled.SaveServerDownTime(announcement, "me");
    }

    /// <summary>
    /// The notice period is three days: 3.5 days ahead is too early, 2.5 is within it, and half a
    /// day ago is over, since the end equals the start.
    /// </summary>
    [Theory]
    [InlineData(3.5, false)]
    [InlineData(2.5, true)]
    [InlineData(-0.5, false)]
    public void An_announcement_begins_some_days_ahead(double daysAhead, bool expected)
    {
        using var stage = new LaunchStage();
        // The times in the file are in Pacific time, so the start is worked out there and not in
        // the machine's own zone.
        DateTime start = Utilities.GetPSTTimeFromUTC(DateTime.UtcNow).AddDays(daysAhead);
        string time = start.ToString(ServerDown.SERVER_DOWN_TIME_FORMAT, CultureInfo.InvariantCulture);
        // The spaces around the start time are part of the test: it has to be read all the same.
        stage.Serve("/ServerDown.xml", $"""
            <ServerDown><Scheduled>
              <StartTime> {time} </StartTime><EndTime>{time}</EndTime><ModifiedTime>{time}</ModifiedTime>
              <Message><Locale>en-US</Locale><TimeFormat>yyyy</TimeFormat></Message>
              <NoticeBeforeInDays>3</NoticeBeforeInDays><DisplayCount>-1</DisplayCount>
            </Scheduled></ServerDown>
            """);
        stage.Configure();
        ServerDown.Init();
        stage.WaitUntil(() => ServerDown.pIsReady);
        Assert.False(ServerDownScheduled.ShouldShowMessage("me"), "The time is not known yet.");
        // The private field is set directly because this stage serves no time. Until then the
        // announcement is held back, even in the row that expects it.
        typeof(ServerTime).GetField("mServerTime", BindingFlags.Static | BindingFlags.NonPublic)!.SetValue(null, DateTime.UtcNow);

        ServerDownScheduled announcement = ServerDown.pInstance!.Scheduled!;
        // The time is shown in the format of the chosen message, here only the year.
        Assert.Equal(start.ToString("yyyy", CultureInfo.InvariantCulture), announcement.GetTimes(announcement.GetMessage()!).Start);
        Assert.Equal(expected, ServerDownScheduled.ShouldShowMessage("me"));
    }
}
