using Veltrix.Ui;

namespace Brindlemoor.GameFlow;

/// <summary>The middle of the hub, from which the player sets out.</summary>
public class UiMainHub : UI
{
    public UIButton? _BtnWorld;
    public UIButton? _BtnCharacterCodex;
    public UIWidget? _CrossOverWidget;
    public UIWidget? _TitanWidget;

    protected override void OnClick(UIWidget widget, PointerEvent eventData)
    {
        base.OnClick(widget, eventData);
        if (widget == _BtnWorld)
        {
            StateManager.pInstance!.SetState(HubState.WORLD_MAP);
        }
        else if (widget == _BtnCharacterCodex)
        {
            UICharacterCodex.ShowCharacterCodex();
        }
        else if (widget == _CrossOverWidget && CrossOverEventManager.pInstance != null && CrossOverEventManager.pInstance.IsEventActive())
        {
            CrossOverEventManager.pInstance.OnClickCrossOverEvent();
        }
        else if (widget == _TitanWidget && BossBattleManager.pInstance != null)
        {
            BossBattleManager.pInstance.OnMonsterButtonClicked();
        }
    }
}
