namespace Brindlemoor.Battles;

/// <summary>The battle, as one of the hub's states: it lives in its own scene, which the phase machine leads through.</summary>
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

    /// <summary>Nothing of a battle may hear of the next one.</summary>
    public override void DeInitialize()
    {
        base.DeInitialize();
        ScrabbleManager.Reset();
        BattleManager.Reset();
        GameManager.Reset();
    }
}
