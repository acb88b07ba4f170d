/*
 * Checks the experience and the special ability's power that are derived for display from a card's
 * attributes and the tuning data. The constructor sets up a short table of three levels, so
 * expected values can be worked out by hand. The experience test calls static methods on a dummy
 * card, while the power test builds a popup with two text widgets and reads the text back.
 */
using Brindlemoor.Characters;
using Brindlemoor.GameFlow;
using Game.Tests.Data;
using Veltrix.Ui;

namespace Game.Tests.Characters;

/// <summary>Tests what the details screen shows of a character.</summary>
public sealed class DetailsTests : IDisposable
{
    private readonly TestWorld world = new();

    public DetailsTests()
    {
        // Three levels are the most for one star, and they end at a total of 100, 250 and 450
        // experience.
        world.Tuning._StarLevelUpData = [new StarLevelUpData { _StarLevel = StarLevel.STAR_1, _MaxLevels = 3, _BaseFeedXP = 60 }];
        world.Tuning._LevelXPData = new LevelXPImport { dataArray = [.. new[] { 100, 250, 450 }.Select(static xp => new LevelXPImportData { _Star1XP = xp })] };
    }

    public void Dispose() => world.Dispose();

    /// <summary>
    /// The saved attribute is the amount still missing from the level's total: at level 2, 250 - 40
    /// = 210. At level 1, a missing amount of 0 or none means no experience yet, not a full 100. As
    /// feed, a card of level 1 is worth the base of 60 whatever its progress, and a higher one its
    /// total.
    /// </summary>
    [Theory]
    [InlineData(1, null, 0, 60)] // new
    [InlineData(1, "0", 0, 60)]
    [InlineData(1, "30", 70, 60)]
    [InlineData(2, null, 250, 250)] // a new card has completed its level
    [InlineData(2, "40", 210, 210)]
    [InlineData(3, "0", 450, 450)] // the last level, completed
    public void Experience_follows_from_the_level_and_the_missing_amount(int level, string? missing, int expectedXp, int expectedFeedXp)
    {
        UserItemData card = CharacterTrainingManager.GetDummyUserItemData(null, 101);
        Dictionary<string, string> attributes = new() { [DataManager.LEVEL] = $"{level}" };
        if (missing is not null)
        {
            attributes[DataManager.CHARACTER_XP] = missing;
        }
        ItemManager.UpdateItemPairData(card, attributes, syncWithServer: false);
        card.UserItemAttributes!.PrepareArray();
        Assert.Equal(
            (expectedXp, expectedFeedXp),
            (CharacterTrainingManager.GetCharactersXP(card, isForFeed: false), CharacterTrainingManager.GetCharactersXP(card, isForFeed: true)));
    }

    /// <summary>
    /// Halves go to the nearest even number, so 41.5 and 42.5 both show 42.
    /// </summary>
    [Theory]
    [InlineData(41.5f, "42")]
    [InlineData(42.5f, "42")]
    public void The_power_of_a_special_is_a_whole_number(float power, string expected)
    {
        world.Tuning._AbilityImportData = new AbilityImport
        {
            dataArray = [new AbilityImportData { _ID = 7, _BaseValue = power, _InfluencingStat = StatType.NONE, _Cooldown = 3 }],
        };
        // The key selects the ability with the ID 7. No stat influences that ability, so its base
        // value reaches the popup unscaled.
        CharacterStatsImportData row = TestWorld.Fighter(1);
        row._AbilityKey = 7;
        new SceneObject("Managers").Add<UIManager>();
        var popup = SceneObject.NewElement("Popup", null).Add<UiSpecialAbilityPopup>();
        popup._AbilityPower = AddText("Power");
        popup._Cooldown = AddText("Cooldown");
        popup.SetUpSpecialAbilityDetails(new CharacterData(row, 1, StarLevel.STAR_1, 1), 0);
        Assert.Equal((expected, "3"), (popup._AbilityPower.pText, popup._Cooldown.pText));

        UIWidget AddText(string name)
        {
            UIWidget widget = SceneObject.NewElement(name, popup.Transform).Add<UIWidget>();
            widget._Text = widget.Owner.Add<TextElement>();
            return widget;
        }
    }
}
