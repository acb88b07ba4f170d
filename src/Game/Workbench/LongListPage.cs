/*
 * Fills a scrolling list with plain numbers and turns each into a visible row only when the list
 * asks for it. Checking a tab replaces the source, and ShowRow then dresses the widgets that the
 * list hands it.
 */
using System.Globalization;
using System.Linq;
using Veltrix.Ui;

namespace Brindlemoor.Workbench;

/// <summary>A list of ten thousand rows that uses only a dozen widgets.</summary>
public class LongListPage : UI
{
    public UiScrollMenu _List;
    public UIWidget _Report;
    public List<UIToggleButton> _Tabs = [];

    /// <summary>Number of rows that each tab shows.</summary>
    public List<int> _Rows = [];

    public List<Sprite> _Sprites = [];

    protected override void OnStarted()
    {
        base.OnStarted();
        _List.pInitializeEvent.Add(ShowRow);
    }

    protected override void OnCheckedChanged(UIToggleButton toggleButton, bool isChecked)
    {
        if (isChecked)
        {
            // _Tabs and _Rows run in parallel: the tab at index 2 shows the numbers from 1 to
            // _Rows[2].
            _List.pSource = [.. Enumerable.Range(1, _Rows[_Tabs.IndexOf(toggleButton)]).Cast<object>()];
        }
    }

    protected override void OnSelected(UIWidget? widget, UI fromUI)
    {
        if (widget != null)
        {
            _Report.pText = "You chose " + widget.pText;
        }
    }

    private void ShowRow(UIWidget row)
    {
        // Widgets serve many rows, so text and icon are both derived from the number. With four
        // sprites, row 10 is "Leaf 10" with the sprite at index 2.
        int number = (int)row.pData!;
        row.pText = "Leaf " + number.ToString("N0", CultureInfo.InvariantCulture);
        ((UIButton)row).pIconSprite = _Sprites[number % _Sprites.Count];
    }
}
