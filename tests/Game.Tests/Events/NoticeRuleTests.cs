/*
 * Checks three rules that decide whether the player gets a notice: completed tutorials, the
 * limited offer to announce, and the milestones for a rating request. The rating tests feed XML
 * straight into RateTheGame.OnLoaded, whose result is kept in static state, so each loads its own
 * table before asking. The test class owns a TestWorld, which xUnit creates anew for each case and
 * disposes afterwards.
 */
using Brindlemoor;
using Brindlemoor.Ads;
using Brindlemoor.Events;
using Game.Tests.Data;

namespace Game.Tests.Events;

/// <summary>Tests when the hub has a notice to show.</summary>
public sealed class NoticeRuleTests : IDisposable
{
    /// <summary>
    /// Deliberately out of order, so that the lookup cannot rely on the order of the table.
    /// </summary>
    private const string Milestones = """
        <TriggerData><TriggerLand>2</TriggerLand><TriggerLevel>3</TriggerLevel></TriggerData>
        <TriggerData><TriggerLand>1</TriggerLand><TriggerLevel>10</TriggerLevel></TriggerData>
        <TriggerData><TriggerLand>1</TriggerLand><TriggerLevel>5</TriggerLevel></TriggerData>
        """;

    private readonly TestWorld world = new();

    /// <summary>
    /// The level selects the one tutorial that matters: Training at 0, Evolving at 2, Summons at 3.
    /// Earlier ones are not required, so Summons alone is enough at level 3.
    /// </summary>
    [Theory]
    [InlineData(3, "Training Evolving", false)]
    [InlineData(3, "Summons", true)]
    [InlineData(2, "Evolving", true)]
    [InlineData(2, "Training", false)]
    [InlineData(0, "", false)]
    [InlineData(0, "Training", true)]
    [InlineData(-1, "Summons", true)]
    public void Notices_wait_until_the_tutorials_are_completed(int level, string completedKeys, bool expected)
    {
        GameData keys = new SceneObject("Keys").Add<GameData>();
        (keys._TrainingTutorialKey, keys._EvolveTutorialKey, keys._SummonsTutorialTutorialKey) = ("Training", "Evolving", "Summons");
        Assert.Equal(expected, UserNotifyBrm.AreTutorialsCompleted(level, keys, key => completedKeys.Split(' ').Contains(key)));
    }

    [Fact]
    public void The_unseen_offer_that_ends_soonest_is_announced()
    {
        // The fourth offer is never started. It has the shortest duration and stays unseen, yet it
        // must not be chosen, not even when the others have all been shown.
        PromoPackage[] offers = [Offer(1, hours: 5), Offer(2, hours: 2), Offer(3, hours: 9), new PromoPackage { ItemID = 4, Duration = 1 }];
        offers[1].OfferShowedToUser();
        Assert.Equal(offers[0], UserNotifyLimitedTimeSale.FindOffer(offers));
        offers[0].OfferShowedToUser();
        offers[2].OfferShowedToUser();
        Assert.Null(UserNotifyLimitedTimeSale.FindOffer(offers));
    }

    [Fact]
    public void The_game_asks_for_a_rating_once_per_milestone_if_it_has_an_address()
    {
        Load("");
        Assert.False(RateTheGame.ShouldTrigger(2, 0));
        Load("<EmailID>letters@example.com</EmailID>");
        Assert.False(RateTheGame.ShouldTrigger(1, 4));
        RateTheGameTrigger trigger = RateTheGame.GetTrigger(2, 0)!;
        // Land 2, level 0 is past both milestones of land 1, and the later one is returned.
        Assert.Equal((1, 10), (trigger.TriggerLand, trigger.TriggerLevel));
        RateTheGame.Triggered(trigger);
        // Handling (1, 10) also settles the skipped (1, 5), hence the count of 2. The next request
        // comes exactly at land 2, level 3.
        Assert.Equal((2, false, true), (RateTheGame.GetTriggerCount(), RateTheGame.ShouldTrigger(2, 0), RateTheGame.ShouldTrigger(2, 3)));
        RateTheGame.NeverShow();
        Assert.False(RateTheGame.ShouldTrigger(3, 9));
    }

    [Fact]
    public void Without_milestones_the_game_never_asks_for_a_rating()
    {
        RateTheGame.OnLoaded("", ResourceLoadEvent.COMPLETE, 1f, "<RateTheGame><EmailID>letters@example.com</EmailID></RateTheGame>", null);
        Assert.False(RateTheGame.ShouldTrigger(3, 9));
    }

    public void Dispose() => world.Dispose();

    private static void Load(string addresses) =>
        RateTheGame.OnLoaded("", ResourceLoadEvent.COMPLETE, 1f, $"<RateTheGame>{Milestones}<MinimumRating>4</MinimumRating>{addresses}</RateTheGame>", null);

    private static PromoPackage Offer(int item, int hours)
    {
        var offer = new PromoPackage { ItemID = item, Duration = hours };
        // Without this call the offer would not be running and FindOffer would pass over it.
        offer.StartPackage();
        return offer;
    }
}
