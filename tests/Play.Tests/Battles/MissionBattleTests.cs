using System.Text.Json;
using Brindlemoor.Battles;
using Brindlemoor.Battles.Rules;
using Brindlemoor.Characters;
using Brindlemoor.Events;

namespace Play.Tests.Battles;

/// <summary>Missions are done in a battle that somebody plays, and the services hear of it.</summary>
public sealed class MissionBattleTests
{
    private static readonly string[] codes = ["FourLetters", "DefeatAny", "WinWithCommon"];

    [Fact]
    public void A_played_battle_brings_the_missions_forward()
    {
        var set = new ActiveDailyMissionTasks { _ActiveMissions = [.. codes.Select(static code => new DailyMissionTask { _TaskCode = code })] };
        using var battle = new PlayedBattle([1, 2], heroLevel: 30, change: _ => GamePairData.pPairData!.SetValue("activedailymissions", JsonSerializer.Serialize(set)));
        int words = 0;
        int fallen = 0;
        ScrabbleManager.TurnSubmitted += turn => words += turn.Count(static word => word._Word.Length == 4);
        Character.Death += character => fallen += character.pTeam == Team.ENEMY && character.pCharacterData.pRarityType == RarityType.COMMON ? 1 : 0;
        battle.Fight(4);
        battle.GoOn();
        battle.Run.Hand.Wait(2f);
        Dictionary<int, int> counts = battle.Run.Backend.State.Query($"SELECT taskGroup, steps FROM taskCount", static row => KeyValuePair.Create(row.GetInt32(0), row.GetInt32(1))).ToDictionary();
        Assert.Equal((Math.Min(words, 6), Math.Min(fallen, 10), 1), (counts.GetValueOrDefault(6006), counts.GetValueOrDefault(6001), counts.GetValueOrDefault(6013)));
    }
}
