/*
 * Tests the daily bonus and the timed offers that DailyBonusAndPromo reads from an XML file. Start
 * creates the instance, hands it the player's saved pairs and then the XML, after which the tests
 * claim days, start offers and buy them. Time passes only by shifting the offset of ServerTime, so
 * days or a whole year go by within one test. Bonus claims are kept in the pairs of this class,
 * but offers in the pair data of UserState, which TestWorld sets up empty. Clock, instance and
 * user are static and are reset in Dispose.
 */
using System.IO;
using Brindlemoor.Events;
using Game.Tests.Data;
using Filter = Brindlemoor.Events.DailyBonusAndPromo.PromoPackageFilter;
using Status = Brindlemoor.Events.DailyBonusAndPromo.PromoPackageStatus;

namespace Game.Tests.Events;

public sealed class BonusAndOfferTests : IDisposable
{
    /// <summary>
    /// The streak is as long as this list: after day 5 it begins again with day 1.
    /// </summary>
    private const string Days = "<DailyBonus><Day>1</Day></DailyBonus><DailyBonus><Day>2</Day></DailyBonus><DailyBonus><Day>3</Day></DailyBonus>"
        + "<DailyBonus><Day>4</Day></DailyBonus><DailyBonus><Day>5</Day></DailyBonus>";

    private readonly TestWorld world = new();
    private readonly PairData pairs = new() { pPairList = [] };

    /// <summary>Days since the last claim and the day claimed then; expected are the day to claim now and the day reached.</summary>
    [Theory]
    [InlineData(null, 0, 1, 1)]
    [InlineData(1, 3, 4, 4)]
    [InlineData(1, 5, 1, 1)]
    [InlineData(0, 2, 0, 2)]
    [InlineData(2, 4, 1, 1)]
    [InlineData(-3, 2, 0, 2)]
    public void The_bonus_streak_continues_from_day_to_day(int? daysAgo, int claimed, int day, int reached)
    {
        // "LP" holds the date of the last claim and "LPC" the day claimed then. One day after day
        // 3 comes day 4, but two days after day 4 the streak is broken and starts over. On the
        // same day, or if the saved date lies ahead, there is nothing to claim, and the day
        // reached is kept.
        if (daysAgo is { } days)
        {
            pairs.SetValue("LP", DailyBonusAndPromo.pToday.AddDays(-days).ToString(Utilities.pEnglish));
            pairs.SetValue("LPC", $"{claimed}");
        }
        DailyBonusAndPromo bonus = Start(Days);
        Assert.Equal((day, reached), (bonus.pDayCount, bonus.pCurrentDayCount));
        bonus.UpdateLastPlayedData();
        // Claiming sets the day to claim to 0 but keeps the day reached, on which tomorrow's bonus
        // builds.
        Assert.Equal((0, reached), (bonus.pDayCount, bonus.pCurrentDayCount));
    }

    [Fact]
    public void A_claim_answered_after_midnight_counts_for_the_day_before()
    {
        DailyBonusAndPromo bonus = Start(Days);
        // The claim of day 1 is entered with yesterday's date, so day 2 is already due today.
        bonus.UpdateLastPlayedData(DailyBonusAndPromo.pToday.AddDays(-1), 1);
        Assert.Equal(2, bonus.pDayCount);
    }

    [Theory]
    [InlineData(null)]
    [InlineData("")]
    [InlineData("<DailyBonusAndPromo><DailyBonus>")]
    [InlineData("<!DOCTYPE a [<!ENTITY b SYSTEM 'file:///etc/hostname'>]><DailyBonusAndPromo/>")]
    public void Without_a_readable_file_there_are_no_bonuses_and_offers(string? file)
    {
        DailyBonusAndPromo.Init(0);
        DailyBonusAndPromo bonus = DailyBonusAndPromo.pInstance!;
        // Here the file arrives before the saved pairs, the reverse of Start, so the instance has
        // to cope with either order. No file at all is reported as an error, while broken XML or a
        // document type with an external entity arrives as a completed download. Each must still
        // leave the instance ready, or whoever waits for it would wait on.
        bonus.XMLDownloaded("", file is null ? ResourceLoadEvent.ERROR : ResourceLoadEvent.COMPLETE, 1f, file, null);
        bonus.OnGamePlayDataReady(pairs, null);
        Assert.True(DailyBonusAndPromo.pIsReady);
        Assert.Equal((0, 0), (bonus.pDayCount, bonus.GetActivePromoPackageOffers().Count));
    }

    /// <summary>A file may leave out everything that it could list.</summary>
    [Theory]
    [InlineData("")]
    [InlineData("<DailyBonus><Day>1</Day></DailyBonus><PromoData><SlotName>a</SlotName></PromoData><PromoPackage><ItemID>7</ItemID></PromoPackage>")]
    public void A_file_need_not_list_everything(string file)
    {
        // The lists stay empty or null where the XML has no elements for them: the bonus has no
        // rewards, the slot has no packages and the package has no triggers. A package without
        // triggers never starts here.
        DailyBonusAndPromo bonus = Start(file);
        Assert.Empty(bonus.StartOffers((PromoPackageTriggerType.Level, 1)));
        Assert.Empty(bonus.GetActivePromoPackageOffers());
        Assert.Null(bonus.GetBestDeal(bonus.GetPromoBySlotName("a")));
        Assert.Empty(bonus.GetBonusInfoForToday()?.Rewards ?? []);
        // A new player is at day 1 even if the file describes no day.
        Assert.Equal(1, bonus.pDayCount);
    }

    /// <summary>
    /// A trigger is written as type, value and comparison, a filter as type and value. Each filter
    /// needs a matching trigger: "8 0 G" alone fails when types 6 and 7 are also asked for. L is
    /// strict, so 20 is not below 20. A value that is no number never matches, and without filters
    /// nothing starts. For type 4 the offer starts although 1234 and 0 differ.
    /// </summary>
    [Theory]
    [InlineData("8 10 G, 8 20 L", "8 12", true)]
    [InlineData("8 10 G, 8 20 L", "8 20", false)]
    [InlineData("8 0 G", "6 2, 7 1, 8 5", false)]
    [InlineData("6 2 E, 7 1 E, 8 4 G", "6 2, 7 1, 8 5", true)]
    [InlineData("8 many G", "8 5", false)]
    [InlineData("4 1234 E", "4 0", true)]
    [InlineData("8 0 G", "", false)]
    public void An_offer_starts_when_all_its_triggers_match(string triggers, string filterText, bool isStarted)
    {
        string data = string.Concat(triggers.Split(", ").Select(static trigger => trigger.Split(' ')).Select(static parts =>
            $"<TriggerData><Type>{parts[0]}</Type><Value>{parts[1]}</Value><Evaluation>{parts[2]}</Evaluation></TriggerData>"));
        DailyBonusAndPromo offers = Start($"<PromoPackage><ItemID>7</ItemID><Duration>24</Duration>{data}</PromoPackage>");
        List<Filter> filters = [.. filterText.Split(", ", StringSplitOptions.RemoveEmptyEntries).Select(static part => part.Split(' ')).Select(static parts =>
            new Filter { _PromoPackageTriggerType = Enum.Parse<PromoPackageTriggerType>(parts[0]), _Value = parts[1] })];
        Assert.Equal(isStarted, offers.GetPromoPackageOffers(filters).Count == 1);
    }

    /// <summary>Offers for everybody, for boys, for girls, and for accounts that are at most a week old.</summary>
    [Theory]
    [InlineData(Gender.Male, 7.5, "1 2 4")]
    [InlineData(Gender.Female, 8, "1 3")]
    [InlineData(null, 0, "1 4")]
    public void An_offer_starts_only_for_its_target_group(Gender? gender, double days, string offered)
    {
        // The age counts in whole days: an account of 7.5 days still passes the limit of 7, one of
        // 8 days does not.
        UserInfo.Init(new UserInfo { GenderID = gender, CreationDate = ServerTime.pCurrentTime.AddDays(-days) });
        string[] conditions = ["<Gender>0</Gender>", "<Gender>1</Gender>", "<Gender>2</Gender>", "<DaysOlder>7</DaysOlder>"];
        // Item IDs follow the order of the conditions, so ID 1 is the offer for everybody and ID 4
        // the one for new accounts.
        DailyBonusAndPromo offers = Start(string.Concat(conditions.Select(static (condition, index) => $"""
            <PromoPackage>
              <ItemID>{index + 1}</ItemID><TriggerData><Type>8</Type><Value>0</Value><Evaluation>G</Evaluation></TriggerData>
              <Duration>24</Duration>{condition}
            </PromoPackage>
            """)));
        Assert.Equal(offered, string.Join(' ', offers.StartOffers((PromoPackageTriggerType.Level, 1)).Select(static package => package.ItemID)));
    }

    /// <summary>How often an offer starts within ten days if it lasts a day, pauses for a day and is requested every 12 hours.</summary>
    [Theory]
    [InlineData(false, 5, false, 1)]
    [InlineData(true, 1, false, 2)]
    [InlineData(true, -1, false, 5)]
    [InlineData(false, 5, true, 1)]
    [InlineData(true, 0, true, 2)]
    [InlineData(true, -1, true, 5)]
    public void An_offer_repeats_by_its_rules(bool isRepeated, int limit, bool isBought, int times)
    {
        // Lasting and pausing take 24 hours each, so an unlimited offer (-1) starts every 48
        // hours, five times in ten days. A count of 1 allows a single repeat after the first
        // start, two in all. Without Repeat the counts have no effect.
        DailyBonusAndPromo offers = Start($"""
            <PromoPackage>
              <ItemID>7</ItemID><Repeat>{(isRepeated ? "true" : "false")}</Repeat>
              <RepeatTriggerBuyer>24</RepeatTriggerBuyer><RepeatTriggerNonBuyer>24</RepeatTriggerNonBuyer>
              <RepeatCountBuyer>{limit}</RepeatCountBuyer><RepeatCountNonBuyer>{limit}</RepeatCountNonBuyer>
              <TriggerData><Type>8</Type><Value>0</Value><Evaluation>G</Evaluation></TriggerData><Duration>24</Duration>
            </PromoPackage>
            """);
        PromoPackage package = offers.PromoPackages[0];
        int starts = 0;
        for (int i = 0; i < 20; i++)
        {
            // There are no details before the first start. Later the start time changes only when
            // the offer really begins anew, so comparing it counts starts rather than how often
            // the package is found.
            string? before = package.GetOfferDetails()?.mOfferStartTime;
            List<PromoPackage> found = offers.GetPromoPackageOffers([new Filter { _PromoPackageTriggerType = PromoPackageTriggerType.Level, _Value = "1" }]);
            found.ForEach(static offer => offer.StartPackage());
            if (package.GetOfferDetails()!.mOfferStartTime != before)
            {
                starts++;
                Assert.Equal(Status.Active, offers.GetPackageOfferStatus(package));
                if (isBought)
                {
                    package.UserPurchasedOffer();
                    Assert.Equal(Status.Purchased, offers.GetPackageOfferStatus(package));
                }
            }
            // The extra second carries each step safely past the end of a period, so that no start
            // slips to the next request.
            ServerTime.AddOffsetTime(12 * 3600 + 1);
        }
        Assert.Equal(times, starts);
    }

    /// <summary>Tests the shipped offers with a player who plays every day and buys now and then.</summary>
    [Fact]
    public void Offers_start_all_year_and_each_run_only_once()
    {
        string file = File.ReadAllText(Path.Combine(AllContent.Folder, "files/data/DailyBonusAndPromo.xml"));
        // Start adds the root element itself, so the file's own is cut off: 20 is the length of
        // the opening tag, and the last '<' begins the closing one.
        DailyBonusAndPromo offers = Start(file[(file.IndexOf("<DailyBonusAndPromo>", StringComparison.Ordinal) + 20)..file.LastIndexOf('<')]);
        // The fixed seed makes the purchases the same in each run.
        var random = new Random(3);
        var starts = offers.PromoPackages.ToDictionary(static package => package, static _ => new List<DateTime>());
        var seenRuns = new HashSet<string>();
        for (int hour = 0; hour < 365 * 24; hour += 6)
        {
            List<PromoPackage> found =
            [
                .. offers.StartOffers((PromoPackageTriggerType.Level, 12)),
                .. offers.StartOffers((PromoPackageTriggerType.Land, 1), (PromoPackageTriggerType.Difficulty, 1), (PromoPackageTriggerType.Level, 5)),
            ];
            foreach (PromoPackage package in found)
            {
                // Item ID and run ID together name one occasion, which must not be offered a
                // second time in the year.
                Assert.True(seenRuns.Add(package.ItemID + package.pRunID), "an occasion comes twice");
                Assert.False(package.GetOfferDetails()!.mOfferPurchased);
                if (starts[package].Count > 0)
                {
                    // From one start to the next, at least the duration and the pause for those
                    // who did not buy must pass. The new start is added to the list only
                    // afterwards, so [^1] is still the previous one.
                    Assert.True(
                        (ServerTime.pCurrentTime - starts[package][^1]).TotalHours >= package.Duration + package.RepeatTriggerNonBuyer,
                        "an offer comes back too early");
                }
                starts[package].Add(ServerTime.pCurrentTime);
            }
            // Each active offer is bought with a chance of 1 in 20 at every six-hour step, and
            // must then vanish from the active ones at once.
            foreach (PromoPackage package in offers.GetActivePromoPackageOffers().Where(_ => random.Next(20) == 0))
            {
                package.UserPurchasedOffer();
                Assert.DoesNotContain(package, offers.GetActivePromoPackageOffers());
            }
            ServerTime.AddOffsetTime(TimeSpan.FromHours(6).TotalSeconds);
        }
        // An offer that got stuck, for example after a purchase, would fall short of twelve
        // starts.
        Assert.All(starts.Values, static times => Assert.True(times.Count >= 12, $"an offer began only {times.Count} times"));
    }

    [Theory]
    [InlineData(int.MaxValue, true)]
    [InlineData(int.MinValue, false)]
    public void Extreme_numbers_in_the_file_do_no_harm(int number, bool isActive)
    {
        // The same number serves as cycle, pause and duration. As a duration the largest one must
        // not push the end time beyond what a date can hold, and the smallest one leaves no time
        // in which the offer could be active.
        DailyBonusAndPromo offers = Start($"""
            <DailyBonusCycleDays>{number}</DailyBonusCycleDays>
            <PromoPackage>
              <ItemID>7</ItemID><Repeat>true</Repeat>
              <RepeatTriggerBuyer>{number}</RepeatTriggerBuyer><RepeatTriggerNonBuyer>{number}</RepeatTriggerNonBuyer>
              <TriggerData><Type>8</Type><Value>0</Value><Evaluation>G</Evaluation></TriggerData><Duration>{number}</Duration>
              <DaysOlder>{int.MaxValue}</DaysOlder>
            </PromoPackage>
            """);
        // The length of the cycle is brought into the range of 1 to 366, whatever the file says.
        Assert.InRange(offers.MaxDayCount, 1, 366);
        // The requests are repeated because a second one meets the stored start and adds the pause
        // to it as well.
        for (int i = 0; i < 3; i++)
        {
            offers.StartOffers((PromoPackageTriggerType.Level, 1));
            Assert.Equal(isActive, offers.GetActivePromoPackageOffers().Count == 1);
            Assert.Equal(isActive, offers.PromoPackages[0].GetOfferEndTime() > ServerTime.pCurrentTime);
        }
    }

    /// <summary>The player last played while the clock was a year ahead.</summary>
    [Fact]
    public void After_the_clock_is_corrected_the_next_day_has_its_bonus()
    {
        ServerTime.AddOffsetTime(TimeSpan.FromDays(365).TotalSeconds);
        DailyBonusAndPromo offers = Start(Days + """
            <PromoPackage>
              <ItemID>7</ItemID><TriggerData><Type>8</Type><Value>0</Value><Evaluation>G</Evaluation></TriggerData><Duration>24</Duration>
            </PromoPackage>
            """);
        // Both the claim and the start of the offer are saved with a date a year ahead.
        offers.UpdateLastPlayedData();
        Assert.Single(offers.StartOffers((PromoPackageTriggerType.Level, 1)));
        ServerTime.ResetOffsetTime();

        // Back in the present, the claim still counts for today, so nothing is due. The offer's
        // start lies in the future, so it is not active, but it may start again at once instead of
        // being blocked for a year.
        offers.GetDayCount();
        Assert.Equal((0, 0), (offers.pDayCount, offers.GetActivePromoPackageOffers().Count));
        Assert.Single(offers.StartOffers((PromoPackageTriggerType.Level, 1)));
        ServerTime.AddOffsetTime(TimeSpan.FromDays(1).TotalSeconds);
        offers.GetDayCount();
        // One day later the streak goes on with day 2, and the offer, started again for 24 hours,
        // has ended.
        Assert.Equal(2, offers.pDayCount);
        Assert.Empty(offers.GetActivePromoPackageOffers());
    }

    [Fact]
    public void An_unreadable_offer_counts_as_new()
    {
        DailyBonusAndPromo offers = Start("<PromoPackage><ItemID>7</ItemID><Duration>24</Duration></PromoPackage>");
        // The state of an offer is stored under this prefix and its item ID. Text that cannot be
        // read counts as no state, so the offer is new and not active.
        UserState.pPairData!.SetValue("PromoPackageOffer7", "{broken");
        Assert.True(offers.PromoPackages[0].IsNewPackage());
        Assert.Empty(offers.GetActivePromoPackageOffers());
    }

    /// <summary>
    /// The offset, the instance and the user would otherwise carry over into other tests.
    /// </summary>
    public void Dispose()
    {
        ServerTime.ResetOffsetTime();
        DailyBonusAndPromo.Reset();
        UserInfo.Reset();
        world.Dispose();
    }

    /// <summary>
    /// Init must come first, because it creates the instance that both handlers are called on. The
    /// argument holds only the content of the root element, and calling Start again replaces the
    /// earlier instance.
    /// </summary>
    private DailyBonusAndPromo Start(string file)
    {
        DailyBonusAndPromo.Init(0);
        DailyBonusAndPromo.pInstance!.OnGamePlayDataReady(pairs, null);
        DailyBonusAndPromo.pInstance.XMLDownloaded("", ResourceLoadEvent.COMPLETE, 1f, $"<DailyBonusAndPromo>{file}</DailyBonusAndPromo>", null);
        return DailyBonusAndPromo.pInstance;
    }
}
