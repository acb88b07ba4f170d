using Brindlemoor.Battles;
using Brindlemoor.Battles.Rules;
using Brindlemoor.GameFlow;

namespace Play.Tests.Battles;

/// <summary>Battles with all their screens, played from the first letter to the way back.</summary>
public sealed class PlayedBattleTests
{
    [Fact]
    public void A_battle_is_won_with_words_and_the_hub_knows_it()
    {
        using var battle = new PlayedBattle([1, 2, 3, 4], heroLevel: 10);
        battle.Fight(wordLength: 5);
        Assert.Equal((battle.Level._Waves.Length, "victory"), (battle.Heard.Count(static told => told.What == "end of wave") + 1, battle.Heard[^1].What));
        battle.GoOn();
        Assert.Equal(HubState.MAIN, HubStage.Hub.pState);
        Assert.True(PlayerProgress.GetPlayerProgress()!.IsLevelCompleted(battle.Selected._Land!, battle.Selected._Difficulty!, battle.Level));
        Assert.Empty(battle.Run.Errors);
    }

    /// <summary>The large numbers on the cards are those from which the blows are reckoned.</summary>
    [Theory]
    [InlineData(0.02f)]
    [InlineData(0.15f)]
    public void The_cards_count_up_to_what_each_friend_strikes_with(float frame)
    {
        using var battle = new PlayedBattle([1, 2, 3, 4], heroLevel: 20);
        Character[] party = [.. PlayedBattle.Battle._UserCharacters];
        int[] shown = new int[party.Length];
        foreach (int length in (int[])[2, 5, 3])
        {
            battle.AwaitTurn();
            PlayedBattle.Battle.pBattle.Enemies.ForEach(static enemy =>
            {
                // Nobody falls before all have struck.
                enemy.Stats._Health.pItemBonus = 100000f;
                enemy.Stats._Health.SetToBaseValue();
            });
            battle.Lay(length);
            battle.Press(PlayedBattle.Board._UiScrabble!._PlayWordButton!);
            battle.Run.Hand.FrameSeconds = frame;
            while (PlayedBattle.Phase is BattlePhase.PLAYER or BattlePhase.RESOLVING)
            {
                PlayedBattle.Battle.pBattle.WordFactor = length == 5 ? 2f : 1f;
                battle.Run.Hand.Wait(frame);
                for (int i = 0; i < party.Length; i++)
                {
                    UiTextScoreIncrementer counter = party[i].pCharacterCard!._ScoreIncrementer!;
                    shown[i] = counter._Text!.Enabled ? counter._CurrentValue : shown[i];
                }
            }
            Assert.Equal(party.Select(static member => (int)member.pFighter.Attack._BaseAttack), shown);
            battle.Run.Hand.FrameSeconds = 0.05f;
        }
    }

    [Fact]
    public void A_party_that_is_too_weak_falls_and_may_rise_once_more()
    {
        using var battle = new PlayedBattle([1], heroLevel: 1, level: 4);
        battle.Fight(wordLength: 2);
        Assert.Equal("defeat", battle.Heard[^1].What);
        UiBattle screen = PlayedBattle.Battle._UiBattle!;
        battle.Run.PlayUntil(() => screen._EndTapWidget!.pVisible, "the invitation to go on");

        PlayedBattle.Battle.ReviveBattle();
        Assert.Equal((false, false), (screen._DefeatWidget!.pVisible, screen._EndTapWidget!.pVisible));
        int falls = battle.Heard.Count;
        battle.Fight(wordLength: 2);
        Assert.Equal(("attack", "defeat"), (battle.Heard[falls].What, battle.Heard[^1].What));
        battle.GoOn();
        Assert.Equal(HubState.LEVEL_SELECTION, HubStage.Hub.pState);
        Assert.False(PlayerProgress.GetPlayerProgress()!.IsLevelCompleted(battle.Selected._Land!, battle.Selected._Difficulty!, battle.Level));
        Assert.Empty(battle.Run.Errors);
    }
}
