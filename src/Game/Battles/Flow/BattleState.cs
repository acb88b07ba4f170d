namespace Brindlemoor.Battles;

/// <summary>The hub's state for a battle. The battle has its own scene, in which <see cref="GameManager"/> controls the course.</summary>
public class BattleState : BaseStateLogic
{
    public override void Initialize(List<object?> stateParams)
    {
        base.Initialize(stateParams);
        pStateManager.ShowTopHud(false);
        pStateManager.SetContent(null, instantiate: false);
        pStateManager.SetBottomActionBar(null, instantiate: false);
        GameManager.pInstance!.SetState(GameState.INTRO);
    }

    /// <summary>Resets the battle's managers, so that nothing of this battle reacts to the next one.</summary>
    public override void DeInitialize()
    {
        base.DeInitialize();
        ScrabbleManager.Reset();
        BattleManager.Reset();
        GameManager.Reset();
    }
}
