/*
 * Plays one battle while three daily missions are active, then compares the step counts in the
 * backend's database with what happened in it. PlayedBattle drives the fight, and handlers on the
 * game's static events keep an independent tally.
 */
using System.Text.Json;
using Brindlemoor.Battles;
using Brindlemoor.Battles.Rules;
using Brindlemoor.Characters;
using Brindlemoor.Events;

namespace Play.Tests.Battles;

/// <summary>Tests that missions progress in a played battle, and that this is reported to the services.</summary>
public sealed class MissionBattleTests
{
    private static readonly string[] codes = ["FourLetters", "DefeatAny", "WinWithCommon"];

    [Fact]
    public void A_played_battle_adds_to_the_progress_of_missions()
    {
        var missions = new ActiveDailyMissionTasks { _ActiveMissions = [.. codes.Select(static code => new DailyMissionTask { _TaskCode = code })] };
        // Enter runs this callback before it switches the hub to the battle, so the missions are
        // stored by the time the battle starts.
        using var battle = new PlayedBattle(
            [1, 2], heroLevel: 30, change: _ => GamePairData.pPairData!.SetValue("activedailymissions", JsonSerializer.Serialize(missions)));
        int fourLetterWords = 0;
        int defeatedCommons = 0;
        ScrabbleManager.TurnSubmitted += turn => fourLetterWords += turn.Count(static word => word._Word.Length == 4);
        Character.Death += character => defeatedCommons += character.pTeam == Team.ENEMY && character.pCharacterData.pRarityType == RarityType.COMMON ? 1 : 0;
        battle.Fight(4);
        battle.LeaveBattle();
        battle.Run.Hand.Wait(2f);
        Dictionary<int, int> counts = battle.Run.Backend.State
            .Query($"SELECT taskGroup, steps FROM taskCount", static row => KeyValuePair.Create(row.GetInt32(0), row.GetInt32(1)))
            .ToDictionary();
        // The tallies are capped at 6 and 10, so 8 words of four letters still expect 6 steps. A
        // missing row reads as 0 and fails unless the tally is 0 too.
        Assert.Equal(
            (Math.Min(fourLetterWords, 6), Math.Min(defeatedCommons, 10), 1),
            (counts.GetValueOrDefault(6006), counts.GetValueOrDefault(6001), counts.GetValueOrDefault(6013)));
    }
}
