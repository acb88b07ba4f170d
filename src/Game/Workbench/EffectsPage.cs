using Veltrix.Ui;

namespace Brindlemoor.Workbench;

/// <summary>Sprite animations that a click plays again, widgets with effects for the pointer, and a cursor that carries a picture or a text.</summary>
public class EffectsPage : UI
{
    private const string ARROW = "Arrow";

    /// <summary>Width of the cursor's picture, which is to the left of its text. Without a picture, the text is moved to the left by this width.</summary>
    private const int PICTURE_WIDTH = 80;

    public UIWidget _Report;
    public UIToggleButton _Asleep;
    public List<UIWidget> _Effects = [];

    public UIButton _BtnPicture;
    public UIButton _BtnText;
    public UIButton _BtnBoth;
    public UIButton _BtnArrow;
    public Sprite _Load;
    public string _Label = "";

    protected override void OnDestroyed()
    {
        UICursorManager.SetCursor(ARROW, showHideSystemCursor: true);
        base.OnDestroyed();
    }

    protected override void OnClick(UIWidget widget, PointerEvent eventData)
    {
        if (widget.pAnim2D != null)
        {
            widget.pAnim2D.Play(0);
            _Report.pText = widget.Name + " begins.";
        }
        else if (widget == _BtnArrow)
        {
            UICursorManager.SetCursor(ARROW, showHideSystemCursor: true);
        }
        else if (widget == _BtnText)
        {
            UICursorManager.SetCustomCursor(_Label, null, null, -PICTURE_WIDTH, 0);
        }
        else if (widget == _BtnPicture || widget == _BtnBoth)
        {
            UICursorManager.SetCustomCursor(widget == _BtnPicture ? "" : _Label, _Load, null, 0, 0);
        }
    }

    protected override void OnAnimEnd(UIWidget widget, int animationIndex) => _Report.pText = widget.Name + " has ended.";

    protected override void OnCheckedChanged(UIToggleButton toggleButton, bool isChecked) =>
        _Effects.ForEach(widget => widget.pState = isChecked ? WidgetState.DISABLED : WidgetState.INTERACTIVE);
}
