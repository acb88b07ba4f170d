/*
 * Runs the ad manager inside an AdStage, which plays game frames, answers service calls from
 * dictionaries and holds providers that do nothing until a test tells them to. A typical test
 * calls Start, checks availability, shows an ad, and then raises Open, Finish and Close on the
 * provider by hand. Results are read from three places: the callbacks of the requesting object,
 * the text of the open dialog, and the pairs stored for a family. Service answers arrive only
 * while frames play, so stored values are read after WaitForResponses.
 */
namespace Framework.Tests.Ads;

/// <summary>Tests who may see ads and how often, and which results the requesting object gets.</summary>
public sealed class AdManagerTests : IDisposable
{
    /// <summary>
    /// The provider name has to equal the name that AdStage gives its first provider, and one test
    /// replaces that word to describe a second provider.
    /// </summary>
    private const string RewardedVideoSettings = """
        <AdsWeight>
          <ProviderName>First</ProviderName><AdType>REWARDED_VIDEO</AdType><Percent>100</Percent><SupportedEvents>SUMMONS</SupportedEvents>
        </AdsWeight>
        """;
    /// <summary>
    /// Both dates are relative to AdStage.Now, which starts at noon on June 10, 2026. Changing the
    /// start time there means changing these texts too.
    /// </summary>
    private const string Today = "AdDayStart=6/10/2026 12:00:00 AM", Yesterday = "AdDayStart=6/9/2026 12:00:00 AM";
    private const string CountKey = "AdEventCountSUMMONS";
    private const string LimitMessage = "[REVIEW] You have reached your daily limit to watch an Ad.";
    private const string NoVideosMessage = "Videos are not available! Please try again later.";

    /// <summary>
    /// Null until a test builds its stage. xUnit creates a new instance of this class for each test
    /// case, so no stage is shared.
    /// </summary>
    private AdStage? stage;

    private AdStage Stage => stage!;

    private float Volume => Stage.Game.Audio.Volume;

    public void Dispose() => stage?.Dispose();

    /// <summary>
    /// The stored number is what remains, not what was watched: with a limit of 3, a stored 1 stays
    /// 1 and a stored 0 blocks the ad. An unreadable number or yesterday's date restores the full
    /// 3, while a missing or unreadable date keeps the number. A limit of -1 ignores a stored 0. A
    /// limit of 0 refuses without any text and stores no count.
    /// </summary>
    [Theory]
    [InlineData(3, "", "yes", "3")]
    [InlineData(3, Today + "|AdEventCountSUMMONS=1", "yes", "1")]
    [InlineData(3, Today + "|AdEventCountSUMMONS=0", LimitMessage, "0")]
    [InlineData(3, Today + "|AdEventCountSUMMONS=some", "yes", "3")]
    [InlineData(3, Yesterday + "|AdEventCountSUMMONS=0", "yes", "3")]
    [InlineData(3, "AdDayStart=once|AdEventCountSUMMONS=1", "yes", "1")]
    [InlineData(3, "AdEventCountSUMMONS=0", LimitMessage, "0")]
    [InlineData(-1, Today + "|AdEventCountSUMMONS=0", "yes", "0")]
    [InlineData(0, "", "", null)]
    public void The_daily_limit_decides_whether_an_ad_is_available(int limit, string storedPairs, string expected, string? remaining)
    {
        Start(EventSettings(limit), storedPairs);
        Assert.Equal(expected, Stage.CheckAvailability());
        Stage.WaitForResponses();
        Assert.Equal(remaining, Stage.GetStoredPairs("owls").GetValueOrDefault(CountKey));
        // For positive limits the stored date must end up as today's, also where it began as
        // yesterday's, unreadable or missing.
        if (limit > 0)
        {
            Assert.Equal(Today, "AdDayStart=" + Stage.GetStoredPairs("owls")["AdDayStart"]);
        }
    }

    [Fact]
    public void Each_watched_ad_counts_until_the_next_day()
    {
        Start(EventSettings(2));
        // The limit of 2 leaves 1 after the first ad and 0 after the second, so the third check is
        // refused.
        foreach (string remaining in (string[])["1", "0"])
        {
            Assert.Equal("yes", Stage.CheckAvailability());
            Watch();
            Assert.Equal(remaining, Stage.GetStoredPairs("owls")[CountKey]);
        }
        Assert.Equal(["finished 7,8", "closed", "watched True", "finished 7,8", "closed", "watched True"], Stage.Callbacks);
        Assert.Equal(LimitMessage, Stage.CheckAvailability());
        Stage.SetTime(Stage.Now.AddDays(1));
        Assert.Equal("yes", Stage.CheckAvailability());
    }

    [Fact]
    public void An_ad_that_was_not_counted_gives_no_reward_and_can_be_watched_again()
    {
        Start(EventSettings(1));
        // Kept so that the same answer can be put back after the failed save.
        Func<FakeCall, string> save = Stage.Services.Responses["SetKeyValuePairByUserID"];
        Assert.Equal("yes", Stage.CheckAvailability());
        // Lets saves that are already under way succeed, so that the save made after the ad is the
        // one that fails.
        Stage.WaitForResponses();
        Stage.Services.Responses.Remove("SetKeyValuePairByUserID");
        Watch();
        // The provider's own callbacks still arrive; only the final result tells the requester
        // that there is no reward.
        Assert.Equal(["finished 7,8", "closed", "watched False"], Stage.Callbacks);
        Assert.Equal("[REVIEW] Reward failed to load. Please try again later.", Stage.ReadDialog());
        Stage.Services.Responses["SetKeyValuePairByUserID"] = save;
        Assert.Equal("yes", Stage.CheckAvailability());
        Watch();
        // The count goes from 1 to 0 here, which shows that the failed attempt did not use up the
        // day's only ad.
        Assert.Equal(("watched True", "0"), (Stage.Callbacks[^1], Stage.GetStoredPairs("owls")[CountKey]));
    }

    [Fact]
    public void Daily_counts_that_failed_to_load_are_requested_again()
    {
        Start(EventSettings(3));
        Func<FakeCall, string> load = Stage.Services.Responses["GetKeyValuePairByUserID"];
        Stage.Services.Responses.Remove("GetKeyValuePairByUserID");
        // Start has already loaded the counts, so they must be dropped before a failing load can
        // be seen.
        Stage.Manager.Reset();
        Assert.Equal(NoVideosMessage, Stage.CheckAvailability());
        Stage.WaitForResponses();
        Stage.Services.Responses["GetKeyValuePairByUserID"] = load;
        // The answer is working again but has not arrived yet, so this check still fails. The
        // third one succeeds after the wait.
        Assert.Equal(NoVideosMessage, Stage.CheckAvailability());
        Stage.WaitForResponses();
        Assert.Equal("yes", Stage.CheckAvailability());
    }

    [Fact]
    public void Each_family_has_its_own_daily_count()
    {
        Start(EventSettings(3), Today + "|AdEventCountSUMMONS=0");
        // Written straight into the service's store before this family logs in, so the manager can
        // learn of it only by loading.
        Stage.GetStoredPairs("bears")[CountKey] = "2";
        Assert.Equal(LimitMessage, Stage.CheckAvailability());
        // Imitates a logout: parent, token and counters all go, and the check that follows must
        // find no ads rather than the previous family's counts.
        LoginManager.pParentInfo = null;
        WebService.SetToken("");
        AdManager.ClearFamilyCounters();
        Assert.Equal(NoVideosMessage, Stage.CheckAvailability());
        Stage.LogIn("bears");
        Assert.Equal("yes", Stage.CheckAvailability());
        Watch();
        Assert.Equal(("0", "1"), (Stage.GetStoredPairs("owls")[CountKey], Stage.GetStoredPairs("bears")[CountKey]));
        // The check made while logged out must not have led to a request for stored pairs with an
        // empty token.
        Assert.DoesNotContain(Stage.Services.Calls, static call => call.Method.Contains("KeyValue", StringComparison.Ordinal) && call["apiToken"].Length == 0);
    }

    /// <summary>
    /// The method names are looked up by reflection on AdStageProvider, so renaming one there
    /// breaks these cases only when they run.
    /// </summary>
    [Theory]
    [InlineData(AdType.REWARDED_VIDEO, "Close", "closed", "")]
    [InlineData(AdType.REWARDED_VIDEO, "Skip", "skipped", "")]
    [InlineData(AdType.REWARDED_VIDEO, "Fail", "failed", "[REVIEW] Video failed to load. Please try again later.")]
    [InlineData(AdType.VIDEO, "Fail", "failed", NoVideosMessage)]
    [InlineData(AdType.WALL, "Fail", "failed", "Ads are not available! Please try again later.")]
    [InlineData(AdType.INTERSTITIAL, "Fail", "failed", "")]
    public void The_sound_returns_however_an_ad_ends(AdType type, string methodName, string message, string text)
    {
        Start(EventSettings(3));
        // Goes straight to the provider, so neither the daily limit nor the provider weights play
        // a part.
        Stage.FirstProvider.ShowAd(new AdParams(type, AdEventType.SUMMONS, gameObject: Stage.Requester));
        Stage.FirstProvider.Open();
        Assert.Equal(0f, Volume);
        // A provider refuses a second ad while one is open, and accepts again once that ad has
        // ended, as the last assertion checks.
        Assert.False(Stage.FirstProvider.ShowAd(new AdParams(type, AdEventType.SUMMONS)));
        typeof(AdStageProvider).GetMethod(methodName)!.Invoke(Stage.FirstProvider, null);
        Assert.Equal((1f, message, text), (Volume, Assert.Single(Stage.Callbacks), Stage.ReadDialog()));
        Assert.True(Stage.FirstProvider.ShowAd(new AdParams { adType = type, adEvent = AdEventType.SUMMONS }));
    }

    [Fact]
    public void An_ad_is_cancelled_when_its_provider_does_not_respond()
    {
        Start(EventSettings(3));
        Stage.FirstProvider.ShowAd(new AdParams(AdType.REWARDED_VIDEO, AdEventType.SUMMONS, gameObject: Stage.Requester));
        Stage.FirstProvider.Request();
        // Brackets the time limit: nothing may happen by 59 seconds, and the cancellation must
        // have come by 61.
        Stage.Wait(59f);
        Assert.Empty(Stage.Callbacks);
        Stage.Wait(2f);
        Assert.Equal(("cancelled", "Ads are not available! Please try again later."), (Assert.Single(Stage.Callbacks), Stage.ReadDialog()));
        // ReadDialog closed the first dialog, so an empty text now means that the cancellation was
        // not repeated.
        Stage.Wait(100f);
        Assert.Equal("", Stage.ReadDialog());
    }

    [Fact]
    public void A_provider_without_ad_units_reports_a_failure()
    {
        Start(EventSettings(3));
        AdMobProvider provider = new SceneObject("Bare").Add<AdMobProvider>();
        // Wait moves in steps of a quarter second, so this plays one frame before Init is called.
        Stage.Wait(0.1f);
        provider.Init();
        // The provider claims to have an ad even without ad units, so the failure can only show up
        // when the ad is requested.
        Assert.True(provider.AdAvailable(AdType.REWARDED_VIDEO));
        provider.ShowAd(new AdParams(AdType.REWARDED_VIDEO, AdEventType.SUMMONS, gameObject: Stage.Requester));
        Assert.Equal(["failed"], Stage.Callbacks);
    }

    [Fact]
    public void The_sound_returns_when_a_provider_is_destroyed_during_its_ad()
    {
        Start(EventSettings(3));
        Stage.FirstProvider.ShowAd(new AdParams(AdType.REWARDED_VIDEO, AdEventType.SUMMONS, gameObject: Stage.Requester));
        Stage.FirstProvider.Open();
        EngineObject.Destroy(Stage.FirstProvider.Owner);
        Stage.Wait(0.2f);
        // With the sole provider gone, the volume must be back at 1 and availability must fall
        // back to the message for missing videos.
        Assert.Equal((1f, NoVideosMessage), (Volume, Stage.CheckAvailability()));
    }

    [Fact]
    public void One_request_gives_one_reward_even_if_several_providers_show_an_ad()
    {
        // These settings already contain weights, so Start adds none of its own. Both providers
        // get 100 percent and are therefore both asked.
        Start(RewardedVideoSettings + RewardedVideoSettings.Replace("First", "Second", StringComparison.Ordinal) + EventSettings(3));
        AdStageProvider second = Stage.AddProvider("Second");
        Assert.Equal("yes", Stage.CheckAvailability());
        AdManager.DisplayAd(AdEventType.SUMMONS, AdType.REWARDED_VIDEO, Stage.Requester);
        Assert.Equal((1, 1), (Stage.FirstProvider.Shown.Count, second.Shown.Count));
        Stage.FirstProvider.Open();
        // The second ad opens when the first has already muted the game. Restoring the volume it
        // found then would leave the game silent, hence the volume check at the end.
        second.Open();
        Stage.FirstProvider.Finish();
        Stage.FirstProvider.Close();
        Stage.WaitForResponses();
        second.Finish();
        second.Close();
        Stage.WaitForResponses();
        // Two finished ads for one request lower the count once, from 3 to 2, and report one
        // result.
        Assert.Equal(
            ("watched True", "2"),
            (Assert.Single(Stage.Callbacks, static text => text.StartsWith("watched", StringComparison.Ordinal)), Stage.GetStoredPairs("owls")[CountKey]));
        Assert.Equal(1f, Volume);
    }

    [Theory]
    [InlineData("")]
    [InlineData("<EventsData><AdEventType>PICNIC</AdEventType></EventsData>")]
    [InlineData("<AdsWeight>")]
    public void Without_readable_settings_there_are_no_ads(string settings)
    {
        // Built directly because Start would add valid weights to settings that have none.
        stage = new AdStage(settings);
        // Loading counts as done even if nothing could be read.
        Assert.True(AdData.pIsReady);
        Assert.Equal(
            (false, false, ""),
            (
                Stage.Manager.AdSupported(AdEventType.SUMMONS, AdType.REWARDED_VIDEO),
                Stage.Manager.AdAvailable(AdEventType.SUMMONS, AdType.REWARDED_VIDEO, showErrorMessage: true),
                Stage.Manager.GetAdReward(AdEventType.SUMMONS)));
        AdManager.DisplayAd(AdEventType.SUMMONS, AdType.REWARDED_VIDEO, Stage.Requester);
        Stage.Manager.Init();
        Stage.Wait(1f);
        Stage.Manager.ShowAd(AdEventType.SUMMONS, AdOption.NONE);
        Assert.Empty(Stage.FirstProvider.Shown);
    }

    /// <summary>
    /// The last number tells whether an ad may be shown at all. An event passes if it is listed as
    /// supported, or if only other events are listed as unsupported; with neither list it is
    /// refused. A chance of 0 and a provider entry for another ad type also prevent it.
    /// </summary>
    [Theory]
    [InlineData("INTERSTITIAL", "<SupportedEvents>SUMMONS</SupportedEvents>", 100, 1)]
    [InlineData("INTERSTITIAL", "<UnSupportedEvents>GENERIC</UnSupportedEvents>", 100, 1)]
    [InlineData("INTERSTITIAL", "<SupportedEvents>GENERIC</SupportedEvents>", 100, 0)]
    [InlineData("INTERSTITIAL", "<UnSupportedEvents>SUMMONS</UnSupportedEvents>", 100, 0)]
    [InlineData("INTERSTITIAL", "", 100, 0)]
    [InlineData("INTERSTITIAL", "<SupportedEvents>SUMMONS</SupportedEvents>", 0, 0)]
    [InlineData("REWARDED_VIDEO", "<SupportedEvents>SUMMONS</SupportedEvents>", 100, 0)]
    public void Interstitial_ads_respect_their_events_and_the_minimum_delay(string type, string events, int chance, int shown)
    {
        Start($"""
            <AdsWeight>
              <ProviderName>First</ProviderName><AdType>{type}</AdType><Percent>100</Percent><ProviderData>large</ProviderData>{events}
            </AdsWeight>
            {EventSettings(3, chance)}<minDelayBetweenAdds>60</minDelayBetweenAdds>
            """);
        // Before Init the request must be ignored, even with settings that allow the ad.
        Stage.Manager.ShowAd(AdEventType.SUMMONS, AdOption.TOP);
        Assert.Empty(Stage.FirstProvider.Shown);
        Stage.Manager.Init();
        Stage.Wait(1f);
        Assert.True(Stage.Manager.pIsReady);
        // With a minimum delay of 60 seconds, the first request is shown, the second comes after
        // 50 seconds and is refused, and the third comes after 65 and is shown. That makes two
        // ads, or none where the case forbids them.
        foreach (float wait in (float[])[0f, 50f, 15f])
        {
            Stage.Wait(wait);
            AdManager.DisplayAd(AdEventType.SUMMONS, AdOption.TOP);
            Stage.FirstProvider.Close();
        }
        Assert.Equal(shown * 2, Stage.FirstProvider.Shown.Count);
        Assert.All(Stage.FirstProvider.Shown, static ad =>
            Assert.Equal(
                (AdType.INTERSTITIAL, AdEventType.SUMMONS, AdOption.TOP, "First", "large"), (ad.adType, ad.adEvent, ad.adOption, ad.adProvider, ad.data)));
    }

    /// <summary>
    /// A plain number means minutes, so 30 saves 1800 seconds, and a wait of exactly 1800 is not
    /// longer than that. A percentage is taken of the wait: 25% of 3600 is 900. Unreadable rewards
    /// save 0, yet the one with a percent sign still counts as shorter than the wait, and the empty
    /// one does not.
    /// </summary>
    [Theory]
    [InlineData("30", 3600f, true, 1800f, "-30 min")]
    [InlineData("30", 1800f, false, 1800f, "-30 min")]
    [InlineData("25%", 3600f, true, 900f, "-25%")]
    [InlineData("soon%", 3600f, true, 0f, "-soon%")]
    [InlineData("", 3600f, false, 0f, "- min")]
    public void A_reward_may_shorten_a_wait(string reward, float wait, bool isGreater, float saved, string text)
    {
        Start(EventSettings(3).Replace("7,8", reward, StringComparison.Ordinal));
        Assert.Equal(
            (isGreater, saved, text),
            (
                Stage.Manager.IsReductionTimeGreater(AdEventType.SUMMONS, wait),
                Stage.Manager.GetReductionTime(AdEventType.SUMMONS, wait),
                Stage.Manager.GetReductionTimeText(AdEventType.SUMMONS)));
    }

    /// <summary>
    /// The reward data comes back unchanged in the finished callback, which is why tests expect
    /// "finished 7,8".
    /// </summary>
    private static string EventSettings(int limit, int chance = 100) => $"""
        <EventsData>
          <AdEventType>SUMMONS</AdEventType><Percent>{chance}</Percent><LimitsPerDay>{limit}</LimitsPerDay><RewardData>7,8</RewardData>
        </EventsData>
        """;

    /// <summary>
    /// Adds the standard weights unless the settings bring their own. Empty entries are removed
    /// because AdStage splits each pair at the equals sign and needs both halves.
    /// </summary>
    private void Start(string settings, string storedPairs = "") =>
        stage = new AdStage(
            settings.Contains("<AdsWeight>", StringComparison.Ordinal) ? settings : RewardedVideoSettings + settings,
            storedPairs.Split('|', StringSplitOptions.RemoveEmptyEntries));

    /// <summary>
    /// Plays one rewarded ad to its end. The first wait lets earlier requests finish, and the last
    /// one lets the new count be saved, on which the watched callback depends.
    /// </summary>
    private void Watch()
    {
        Stage.WaitForResponses();
        AdManager.DisplayAd(AdEventType.SUMMONS, AdType.REWARDED_VIDEO, Stage.Requester);
        Stage.FirstProvider.Open();
        Stage.FirstProvider.Finish();
        Stage.FirstProvider.Close();
        Stage.WaitForResponses();
    }
}
