using Brindlemoor.Characters;
using Brindlemoor.Events;

namespace Game.Tests.Events;

/// <summary>Tests the shipped event in which players hunt titans.</summary>
public sealed class TitanTableTests : IDisposable
{
    private readonly Runtime game = new(new RuntimeOptions { BuiltInContentFolder = AllContent.BuiltIn });
    private readonly EventMap map;

    public TitanTableTests()
    {
        game.Assets.Types.Add(AllContent.GameTypes);
        map = game.Assets.LoadBuiltIn<EventData>("TitanEvent")!._EventList[0];
    }

    public void Dispose() => game.Dispose();

    /// <summary>At any minute of ten years, the turns of the shipped event follow each other without a gap or a change.</summary>
    [Fact]
    public void The_titans_follow_each_other_for_years()
    {
        DateTime eventStart = BossEvent.ReadDate(map._EventStartDate);
        var rotation = new TitanRotation(eventStart, map._EventDuration, map._EventGapDuration, map._BossDataList.Count);
        for (int turn = 0; turn < 10 * 365 * 12; turn++)
        {
            DateTime start = eventStart.AddHours(turn * 2).AddMinutes(15);
            (int, DateTime, DateTime) expected = (turn % 7, start, eventStart.AddHours((turn + 1) * 2));
            Assert.Equal(expected, rotation.GetTurn(start));
            Assert.Equal(expected, rotation.GetTurn(start.AddMinutes(turn % 105).AddSeconds(59.9)));
            Assert.Null(rotation.GetTurn(start.AddSeconds(-1)));
        }
    }

    /// <summary>
    /// A titan comes neither in the next turn nor at the same hour of the next day, so that a player who comes back finds a new
    /// reward ladder.
    /// </summary>
    [Fact]
    public void No_titan_comes_twice_in_a_row()
    {
        string[] names = [.. map._BossDataList.Select(static titan => titan._LevelData._Name)];
        for (int turn = 0; turn < names.Length; turn++)
        {
            Assert.NotEqual(names[turn], names[(turn + 1) % names.Length]);
            Assert.NotEqual(names[turn], names[(turn + (24 / map._EventDuration)) % names.Length]);
        }
    }

    /// <summary>Every win has an achievement to report, including the first one after the end of the ladder.</summary>
    [Fact]
    public void Every_titan_has_a_complete_reward_ladder() =>
        Assert.All(map._BossDataList, static titan =>
        {
            int total = titan._RewardLadder.Sum(static rung => rung._KillRequired);
            Assert.Equal(Enum.GetValues<BossBattleTiers>(), titan._RewardLadder.Select(static rung => rung.Tier));
            Assert.Equal(Enumerable.Range(1, total + 1), titan._EventAchievements.Select(static entry => entry.KillCount));
            Assert.Equal(total + 1, titan._EventAchievements.DistinctBy(static entry => entry.AchievementID).Count());
            Assert.NotNull(BossBattleManager.GetBoss(titan._LevelData));
        });

    [Theory]
    [InlineData(999, 0)]
    [InlineData(1000, 1)]
    [InlineData(2049, 1)]
    [InlineData(2050, 2)]
    [InlineData(3150, 3)]
    public void A_score_tells_how_many_titans_fell(int score, int kills) => Assert.Equal(kills, new TitanHealth(First: 1000, Growth: 50).CountKills(score));

    /// <summary>The ranking works out the number of kills from the score. It must be right for every titan, since each grows in its own way.</summary>
    [Fact]
    public void The_number_of_kills_can_be_read_from_the_score()
    {
        EngineObject.Instantiate(game.Assets.LoadBuiltIn<SceneObject>("PfDataManager")!);
        Assert.All(map._BossDataList.Select(static titan => BossBattleManager.GetBoss(titan._LevelData)!), static boss =>
        {
            TitanHealth titan = TitanHealth.Of(boss)!.Value;
            for (int kills = 0; kills < 20; kills++)
            {
                int health =
                    (int)CharacterData.GetDataForCharacterIndex(boss._Id, boss._Level + kills, StarLevel.STAR_1, abilityLevel: 1)!.pStats._Health.pTotalValue;
                Assert.Equal(titan.GetScore(kills + 1), titan.GetScore(kills, health));
                Assert.Equal((kills, kills + 1), (titan.CountKills(titan.GetScore(kills, health - 1)), titan.CountKills(titan.GetScore(kills + 1))));
            }
        });
    }
}
