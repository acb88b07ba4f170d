namespace Brindlemoor.GameFlow;

/// <summary>The battle. Until it is built, it tells where the player is.</summary>
public class BattleState : BaseStateLogic
{
    public string _ScreenPath = "";

    public override void Initialize(List<object?> stateParams)
    {
        base.Initialize(stateParams);
        pStateManager.ShowTopHud(false);
        pStateManager.SetContent(_ScreenPath, showLoadingGear: true, (ui, _) => mAdditionalUI.Add(ui));
    }
}
