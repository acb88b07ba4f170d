using Brindlemoor.Battles;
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
