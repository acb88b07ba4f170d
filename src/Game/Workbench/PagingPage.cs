/*
 * Fills a paged book and a strip with sprites, and ties the book to a row of dots. The pager's
 * events create the dots and check the current one, while a click on a dot goes back to the pager.
 */
using Veltrix.Store;
using Veltrix.Ui;

namespace Brindlemoor.Workbench;

/// <summary>Two ways of paging: whole pages with arrows and dots, and a strip that scrolls on by itself and stops at an item.</summary>
public class PagingPage : UI
{
    public UIMenu _Book;
    public PageFlip _Pages;
    public UIMenu _Dots;
    public UIMenu _Strip;
    public DotMenu _StripDots;
    public List<Sprite> _Sprites = [];
    public List<Sprite> _StripSprites = [];

    protected override void OnInitialize()
    {
        base.OnInitialize();
        // Attached before the book is filled, so that page counts reported during filling already
        // create dots.
        _Pages.OnPageCountUpdated += ShowDots;
        _Pages.OnPageChange += ShowPage;
        Fill(_Book, _Sprites);
        Fill(_Strip, _StripSprites);
        _StripDots.Init(_StripSprites.Count);
        _StripDots.pState = WidgetState.NOT_INTERACTIVE;
    }

    protected override void OnClick(UIWidget widget, PointerEvent eventData)
    {
        // A widget that isn't a dot gives a negative index and is ignored.
        int dot = _Dots.FindWidgetIndex(widget);
        if (dot >= 0)
        {
            // Pages count from 1 and dots from 0, so the first dot opens page 1.
            _Pages.GoTo(dot + 1);
        }
    }

    private static void Fill(UIMenu menu, List<Sprite> sprites)
    {
        foreach (Sprite sprite in sprites)
        {
            menu.AddWidget(sprite.Name)!.pSprite = sprite;
        }
    }

    private void ShowDots(int pages)
    {
        // Adds only what is lacking: three dots and five pages make two more.
        while (_Dots.pChildWidgets.Count < pages)
        {
            _Dots.AddWidget("Dot");
        }
    }

    /// <summary>
    /// Needs the dot to exist already, so ShowDots has to run for the page count first.
    /// </summary>
    private void ShowPage(int page) => ((UIToggleButton)_Dots.pChildWidgets[page - 1]).pChecked = true;
}
