using Veltrix.Ui;

namespace Brindlemoor.Battles;

/// <summary>Shows the tooltip of a board modifier after a long press.</summary>
internal sealed class LongPress
{
    private PointerEvent? pointer;
    private float pressStartTime;

    public void TrackPress(bool isPressed, PointerEvent eventData)
    {
        pointer = isPressed ? eventData : null;
        pressStartTime = Runtime.Current.Time.RealSecondsSinceStart;
    }

    /// <summary>Shows the tooltip once the press has lasted long enough. Called every frame while a widget is pressed.</summary>
    public void ShowTooltip(UIWidget widget)
    {
        UiModifierTooltip? tooltip = UiModifierTooltip.pInstance;
        ScoringModifierData? modifier = widget switch
        {
            ScoringModifier onBoard => onBoard.pScoringModifierData,
            ModifierTile tile => tile._ModifierData,
            _ => null,
        };
        if (pointer is not null && modifier is not null && tooltip != null && Runtime.Current.Time.RealSecondsSinceStart - pressStartTime >= tooltip._Delay)
        {
            tooltip.Show(modifier, pointer.Position);
            pointer = null;
        }
    }
}
