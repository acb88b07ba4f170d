using Brindlemoor.Characters;
using Brindlemoor.Events;

namespace Game.Tests.Events;

/// <summary>The hunt for the titans as it ships.</summary>
public sealed class TitanTableTests : IDisposable
{
    private readonly Runtime game = new(new RuntimeOptions { BuiltInContent = AllContent.BuiltIn });
    private readonly EventMap map;

    public TitanTableTests()
    {
        game.Assets.Types.Add(AllContent.GameTypes);
        map = game.Assets.Load<EventData>("TitanEvent")!._EventList[0];
    }

    public void Dispose() => game.Dispose();

    /// <summary>Ten years of the event as it ships: asked at any minute, the turns follow each other without a gap or a change.</summary>
    [Fact]
    public void The_titans_follow_each_other_for_years()
    {
        DateTime begin = BossEvent.ReadDate(map._EventStartDate);
        var rotation = new TitanRotation(begin, map._EventDuration, map._EventGapDuration, map._BossDataList.Count);
        for (int turn = 0; turn < 10 * 365 * 12; turn++)
        {
            DateTime start = begin.AddHours(turn * 2).AddMinutes(15);
            (int, DateTime, DateTime) expected = (turn % 7, start, begin.AddHours((turn + 1) * 2));
            Assert.Equal(expected, rotation.GetTurn(start));
            Assert.Equal(expected, rotation.GetTurn(start.AddMinutes(turn % 105).AddSeconds(59.9)));
            Assert.Null(rotation.GetTurn(start.AddSeconds(-1)));
        }
    }

    /// <summary>Neither in the next turn nor at the same hour of the next day: whoever comes back finds a new ladder.</summary>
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

    /// <summary>Every win has an achievement to report, also the first one past the ladder.</summary>
    [Fact]
    public void Every_titan_has_a_whole_ladder() =>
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

    /// <summary>The list tells as many kills as there were, for every titan: each grows in its own way.</summary>
    [Fact]
    public void What_is_reported_is_read_again()
    {
        EngineObject.Instantiate(game.Assets.Load<SceneObject>("PfDataManager")!);
        Assert.All(map._BossDataList.Select(static titan => BossBattleManager.GetBoss(titan._LevelData)!), static boss =>
        {
            TitanHealth titan = TitanHealth.Of(boss)!.Value;
            for (int kills = 0; kills < 20; kills++)
            {
                int present = (int)CharacterData.GetDataForCharacterIndex(boss._Id, boss._Level + kills, StarLevel.STAR_1, abilityLevel: 1)!.pStats._Health.pTotalValue;
                Assert.Equal(titan.GetScore(kills + 1), titan.GetScore(kills, present));
                Assert.Equal((kills, kills + 1), (titan.CountKills(titan.GetScore(kills, present - 1)), titan.CountKills(titan.GetScore(kills + 1))));
            }
        });
    }
}
