/*
 * Adds, removes and clears the items of a menu and reports the counts after each click or
 * selection. Comparing the items added with the distinct widgets received shows how far the menu
 * reuses them.
 */
using Veltrix.Ui;

namespace Brindlemoor.Workbench;

/// <summary>A menu whose items can be added and removed; removed widgets are reused.</summary>
public class MenuPage : UI
{
    public UIMenu _Menu;
    public UIWidget _Report;
    public UIButton _BtnAdd;
    public UIButton _BtnRemove;
    public UIButton _BtnClear;
    public List<Sprite> _Sprites = [];
    public int _InitialCount = 7;

    /// <summary>
    /// A set counts a widget once, however often the menu hands it out again.
    /// </summary>
    private readonly HashSet<UIWidget> mCreatedWidgets = [];
    /// <summary>
    /// Isn't lowered by removals; it also chooses the next picture.
    /// </summary>
    private int mAdded;

    protected override void OnStarted()
    {
        base.OnStarted();
        while (mAdded < _InitialCount)
        {
            AddItem();
        }
        Report();
    }

    protected override void OnClick(UIWidget widget, PointerEvent eventData)
    {
        if (widget == _BtnAdd)
        {
            AddItem();
        }
        else if (widget == _BtnRemove && _Menu.pChildWidgets.Count > 0)
        {
            // Without a selection the last item goes. The count checked above keeps the index from
            // the end valid.
            _Menu.RemoveWidget(_Menu.pSelectedWidget != null ? _Menu.pSelectedWidget : _Menu.pChildWidgets[^1]);
        }
        else if (widget == _BtnClear)
        {
            _Menu.ClearChildren();
        }
        Report();
    }

    protected override void OnSelected(UIWidget? widget, UI fromUI) => Report();

    private void AddItem()
    {
        // The pictures repeat in order: with five, the seventh item is added at mAdded 6 and gets
        // index 1.
        Sprite picture = _Sprites[mAdded % _Sprites.Count];
        UIWidget item = _Menu.AddWidget(picture.Name)!;
        // Set on each addition, because a reused widget may still carry its former picture.
        item.pSprite = picture;
        mCreatedWidgets.Add(item);
        mAdded++;
    }

    private void Report()
    {
        string chosen = _Menu.pSelectedWidget == null ? "nobody" : _Menu.pSelectedWidget.Name.Replace("Portrait", "", StringComparison.Ordinal);
        _Report.pText = $"{_Menu.pChildWidgets.Count} here, {mAdded} came so far, {mCreatedWidgets.Count} widgets made. Chosen: {chosen}";
    }
}
