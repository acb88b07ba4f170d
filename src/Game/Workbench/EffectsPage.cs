using Veltrix.Ui;

namespace Brindlemoor.Workbench;

/// <summary>Sprite animations that a click plays again, and widgets that answer the pointer with effects.</summary>
public class EffectsPage : UI
{
    public UIWidget _Report;
    public UIToggleButton _Asleep;
    public List<UIWidget> _Effects = [];

    protected override void OnClick(UIWidget widget, PointerEvent eventData)
    {
        if (widget.pAnim2D != null)
        {
            widget.pAnim2D.Play(0);
            _Report.pText = widget.Name + " begins.";
        }
    }

    protected override void OnAnimEnd(UIWidget widget, int animationIndex) => _Report.pText = widget.Name + " has ended.";

    protected override void OnCheckedChanged(UIToggleButton toggleButton, bool isChecked) =>
        _Effects.ForEach(widget => widget.pState = isChecked ? WidgetState.DISABLED : WidgetState.INTERACTIVE);
}
