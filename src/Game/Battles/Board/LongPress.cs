using Veltrix.Ui;

namespace Brindlemoor.Battles;

/// <summary>Explains a board modifier to whoever keeps it pressed.</summary>
internal sealed class LongPress
{
    private PointerEvent? pointer;
    private float pressedAt;

    public void Note(bool isPressed, PointerEvent eventData)
    {
        pointer = isPressed ? eventData : null;
        pressedAt = Runtime.Current.Time.SinceStart;
    }

    /// <summary>Called every frame while a widget is pressed.</summary>
    public void ShowTooltip(UIWidget widget)
    {
        UiModifierTooltip? tooltip = UiModifierTooltip.pInstance;
        ScoringModifierData? modifier = widget switch
        {
            ScoringModifier onBoard => onBoard.pScoringModifierData,
            ModifierTile tile => tile._ModifierData,
            _ => null,
        };
        if (pointer is not null && modifier is not null && tooltip != null && Runtime.Current.Time.SinceStart - pressedAt >= tooltip._Delay)
        {
            tooltip.Show(modifier, pointer.Position);
            pointer = null;
        }
    }
}
