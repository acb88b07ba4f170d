/*
 * Fills a drop-down and two progress bars, and writes what the player does with the controls into
 * one report line. Holding a button changes both bars through Fill, while the toggles, edit boxes
 * and choices each replace the report.
 */
using Veltrix.Ui;

namespace Brindlemoor.Workbench;

/// <summary>The controls with which a player fills in forms.</summary>
public class ControlsPage : UI
{
    public UIDropDown _DropDown;
    public List<string> _Choices = [];
    public UIProgressBar _Bar;
    public UIProgressBar _Growing;
    public UIButton _BtnLess;
    public UIButton _BtnMore;
    public UIWidget _Report;

    /// <summary>Fraction of the bars by which a held button changes them in a second.</summary>
    public float _Speed = 0.5f;

    protected override void OnInitialize()
    {
        base.OnInitialize();
        foreach (string choice in _Choices)
        {
            _DropDown._Menu.AddWidget(choice)!.pText = choice;
        }
        Fill(0.4f);
    }

    protected override void OnPressRepeated(UIWidget widget)
    {
        if (widget == _BtnLess || widget == _BtnMore)
        {
            // The step is scaled by the frame time, so the speed doesn't depend on the frame rate.
            // At a speed of 0.5, a frame of 0.02 seconds moves 0.4 to 0.41.
            Fill(_Bar.pProgress + ((widget == _BtnMore ? _Speed : -_Speed) * Runtime.Current.Time.Delta));
        }
    }

    protected override void OnCheckedChanged(UIToggleButton toggleButton, bool isChecked) =>
        _Report.pText = $"{toggleButton.Name} is {(isChecked ? "on" : "off")}.";

    protected override void OnEndEdit(UIEditBox editBox, string text) => _Report.pText = text.Length == 0 ? "Nothing written." : "You wrote: " + text;

    protected override void OnSelected(UIWidget? widget, UI fromUI) => _Report.pText = widget == null ? "Nothing chosen." : "You chose: " + widget.pText;

    private void Fill(float fraction)
    {
        _Bar.pProgress = fraction;
        // The text uses the value read back from the bar, so it agrees with what the bar holds.
        _Bar.pText = $"{_Bar.pProgress * 100f:0} / 100";
        _Growing.pProgress = fraction;
    }
}
