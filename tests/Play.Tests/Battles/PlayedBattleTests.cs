/*
 * Checks whole battles from the outside: their recorded events, the numbers on screen, the hub
 * state afterwards and the saved progress. PlayedBattle enters the battle on construction, Fight
 * plays it to its end, and LeaveBattle must follow before the hub or the progress is checked. The
 * damage test plays its turns step by step instead, because it has to read the cards during the
 * attack.
 */
using Brindlemoor.Battles;
using Brindlemoor.Battles.Rules;
using Brindlemoor.GameFlow;

namespace Play.Tests.Battles;

/// <summary>Battles with all their screens, played from the first letter to the return to the hub.</summary>
public sealed class PlayedBattleTests
{
    [Fact]
    public void A_battle_won_with_words_completes_its_level()
    {
        using var battle = new PlayedBattle([1, 2, 3, 4], heroLevel: 10);
        battle.Fight(wordLength: 5);
        // The last wave ends with the battle and adds no event of its own, so a level of 3 waves
        // records 2 ends of waves.
        Assert.Equal((battle.Level._Waves.Length, "victory"), (battle.Events.Count(static name => name == "end of wave") + 1, battle.Events[^1]));
        battle.LeaveBattle();
        Assert.Equal(HubState.MAIN, HubStage.Hub.pState);
        Assert.True(PlayerProgress.GetPlayerProgress()!.IsLevelCompleted(battle.Selected._Land!, battle.Selected._Difficulty!, battle.Level));
        Assert.Empty(battle.Run.Errors);
    }

    /// <summary>The damage numbers on the characters' cards must match the damage that is dealt.</summary>
    [Theory]
    [InlineData(0.02f)]
    [InlineData(0.15f)]
    public void The_cards_count_up_to_the_damage_of_each_character(float frameSeconds)
    {
        using var battle = new PlayedBattle([1, 2, 3, 4], heroLevel: 20);
        Character[] party = [.. PlayedBattle.Battle._UserCharacters];
        int[] shown = new int[party.Length];
        foreach (int length in (int[])[2, 5, 3])
        {
            battle.WaitForTurn();
            PlayedBattle.Battle.pBattle.Enemies.ForEach(static enemy =>
            {
                // Gives the enemies so much health that none dies before all heroes have attacked.
                enemy.Stats._Health.pItemBonus = 100000f;
                enemy.Stats._Health.SetToBaseValue();
            });
            battle.LayWord(length);
            battle.Press(PlayedBattle.Board._UiScrabble!._PlayWordButton!);
            // Only the attack runs at the tested frame length. It is reset below so that dragging
            // the next word works the same in both cases.
            battle.Run.Hand.FrameSeconds = frameSeconds;
            // PLAYER is included because the phase may not have changed yet right after the button
            // is pressed.
            while (PlayedBattle.Phase is BattlePhase.PLAYER or BattlePhase.RESOLVING)
            {
                PlayedBattle.Battle.pBattle.WordFactor = length == 5 ? 2f : 1f;
                battle.Run.Hand.Wait(frameSeconds);
                for (int i = 0; i < party.Length; i++)
                {
                    UiTextScoreIncrementer counter = party[i].pCharacterCard!._ScoreIncrementer!;
                    // A hidden counter keeps the last value seen: 40, 87, then hidden leaves 87.
                    shown[i] = counter._Text!.Enabled ? counter._CurrentValue : shown[i];
                }
            }
            // The cast drops the fraction, so a damage of 87.6 must be shown as 87.
            Assert.Equal(party.Select(static member => (int)member.pFighter.Attack._BaseAttack), shown);
            battle.Run.Hand.FrameSeconds = 0.05f;
        }
    }

    [Fact]
    public void A_defeated_party_can_be_revived_and_defeated_again()
    {
        using var battle = new PlayedBattle([1], heroLevel: 1, level: 4);
        battle.Fight(wordLength: 2);
        Assert.Equal("defeat", battle.Events[^1]);
        UiBattle screen = PlayedBattle.Battle._UiBattle!;
        battle.Run.WaitUntil(() => screen._EndTapWidget!.pVisible);

        PlayedBattle.Battle.ReviveBattle();
        Assert.Equal((false, false), (screen._DefeatWidget!.pVisible, screen._EndTapWidget!.pVisible));
        // Index of the first event after the revival, which must be an attack and not a new wave
        // or turn.
        int eventCount = battle.Events.Count;
        battle.Fight(wordLength: 2);
        Assert.Equal(("attack", "defeat"), (battle.Events[eventCount], battle.Events[^1]));
        battle.LeaveBattle();
        Assert.Equal(HubState.LEVEL_SELECTION, HubStage.Hub.pState);
        Assert.False(PlayerProgress.GetPlayerProgress()!.IsLevelCompleted(battle.Selected._Land!, battle.Selected._Difficulty!, battle.Level));
        Assert.Empty(battle.Run.Errors);
    }
}
