/*
 * Joins a display widget and a menu into one control. The menu's visibility is the real open
 * state, and _IsDropped mirrors it as a public field. A click on the display widget toggles the
 * list; a selection is copied to the display widget and reported to pEventTarget with the dropdown
 * as its source.
 */
using Veltrix.Inputs;

namespace Veltrix.Ui;

/// <summary>Shows the selected item, and opens a list of all items.</summary>
public class UIDropDown : UI
{
    /// <summary>Text while nothing is selected.</summary>
    public string _DefaultText = "";

    /// <summary>Shows the selected item; a click on it opens or closes the list.</summary>
    public UIWidget _DisplayWidget;

    public UIMenu _Menu;
    public bool _IsDropped;

    public bool pIsDropped
    {
        get => _Menu.pVisible;
        set
        {
            // Keeps the field equal to the menu's state, or SetParamsFromPublicVariables would
            // undo the change.
            _IsDropped = value;
            _Menu.pVisible = value;
        }
    }

    public UIWidget? pSelectedWidget
    {
        get => _Menu.pSelectedWidget;
        set => _Menu.pSelectedWidget = value;
    }

    public override void Initialize(UI? parentUI)
    {
        base.Initialize(parentUI);
        _DisplayWidget.pText = _DefaultText;
    }

    protected override void SetParamsFromPublicVariables()
    {
        base.SetParamsFromPublicVariables();
        if (pIsDropped != _IsDropped)
        {
            pIsDropped = _IsDropped;
        }
    }

    /// <summary>Closes the list when the player presses anywhere else.</summary>
    protected override void OnFrame()
    {
        base.OnFrame();
        PointerSystem pointer = Runtime.Current.Pointer;
        // A press on the dropdown itself is left to OnClick: closing here would make the click
        // that follows open the list again.
        if (pIsDropped && VlxInput.GetMouseButtonDown(0) && !pointer.IsOver(Owner) && !pointer.IsOver(_Menu.Owner))
        {
            pIsDropped = false;
        }
    }

    protected override void OnClick(UIWidget widget, PointerEvent eventData)
    {
        if (widget == _DisplayWidget)
        {
            pIsDropped = !pIsDropped;
        }
        else if (widget.pParentUI == _Menu)
        {
            pEventTarget?.TriggerOnClick(widget, eventData);
        }
    }

    protected override void OnSelected(UIWidget? widget, UI fromUI)
    {
        if (widget == null)
        {
            _DisplayWidget.pText = _DefaultText;
        }
        else
        {
            _DisplayWidget.pText = widget.pText;
            // An item without a sprite leaves the previous item's sprite in place.
            if (widget.pSprite != null && _DisplayWidget._Background != null)
            {
                _DisplayWidget.pSprite = widget.pSprite;
            }
            // Only a real selection closes the list; clearing the selection leaves it as it is.
            pIsDropped = false;
        }
        pEventTarget?.TriggerOnSelected(widget, this);
    }
}
