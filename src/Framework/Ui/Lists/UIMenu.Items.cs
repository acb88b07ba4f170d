namespace Veltrix.Ui;

public partial class UIMenu
{
    /// <summary>Moved onto the selected item.</summary>
    public Graphic? _SelectionHighlight;

    /// <summary>Moved onto the item under the pointer.</summary>
    public Graphic? _HoverHighlight;

    /// <summary>The item, or part of one, whose click is being told, as long as it stays in the menu.</summary>
    private UIWidget? mClickedWidget;

    private void ListenToItems()
    {
        pEventReceiver.OnClick += OnItemClick;
        pEventReceiver.OnHover += (widget, isHovering, _) => MoveHighlight(_HoverHighlight, widget, isHovering);
        pEventReceiver.OnBeginDrag += OnItemBeginDrag;
        pEventReceiver.OnDrag += OnItemDrag;
        pEventReceiver.OnEndDrag += OnItemEndDrag;
        if (pScrollRect != null && _UpdateOnlyOnVisible)
        {
            pScrollRect.Changed.Add(OnScrolled);
        }
    }

    private void OnItemClick(UIWidget widget, PointerEvent eventData)
    {
        mClickedWidget = widget;
        pEventTarget?.TriggerOnClick(widget, eventData);
        // Whoever hears of the click may fill the menu anew: the item is gone then, or a spare one that shows something else.
        if (mClickedWidget != null)
        {
            pSelectedWidget = widget;
        }
        mClickedWidget = null;
    }

    // The items take the pointer from the scroll view, so the menu passes their drags on.
    private void OnItemBeginDrag(UIWidget widget, PointerEvent eventData)
    {
        if (pScrollRect != null && pScrollRect.Enabled)
        {
            pScrollRect.OnBeginDrag(eventData);
            if (mPageFlip != null)
            {
                mPageFlip.OnBeginDrag(eventData);
            }
        }
        if (mCenterOnWidget != null)
        {
            mCenterOnWidget.StartDrag();
        }
    }

    private void OnItemDrag(UIWidget widget, PointerEvent eventData)
    {
        if (pScrollRect != null && pScrollRect.Enabled)
        {
            pScrollRect.OnDrag(eventData);
        }
    }

    private void OnItemEndDrag(UIWidget widget, PointerEvent eventData)
    {
        if (pScrollRect != null && pScrollRect.Enabled)
        {
            pScrollRect.OnEndDrag(eventData);
            if (mPageFlip != null)
            {
                mPageFlip.OnEndDrag(eventData);
            }
        }
        if (mCenterOnWidget != null)
        {
            mCenterOnWidget.EndDrag();
        }
    }

    private void HideHighlights()
    {
        foreach (Graphic? highlight in (ReadOnlySpan<Graphic?>)[_HoverHighlight, _SelectionHighlight])
        {
            if (highlight != null)
            {
                highlight.Enabled = false;
            }
        }
    }

    /// <summary>Takes the highlights off an item that leaves, so that they do not go with it.</summary>
    private void TakeHighlightsOff(UIWidget widget)
    {
        foreach (Graphic? highlight in (ReadOnlySpan<Graphic?>)[_HoverHighlight, _SelectionHighlight])
        {
            if (highlight != null && highlight.Transform.Parent == widget.Transform)
            {
                MoveHighlight(highlight, widget, false);
            }
        }
    }

    /// <summary>Lays a highlight onto an item, or parks it; items within other widgets get none.</summary>
    private void MoveHighlight(Graphic? highlight, UIWidget? widget, bool on)
    {
        if (highlight == null || widget == null || widget.pParentWidget != null)
        {
            return;
        }
        var rect = (ElementRect)highlight.Transform;
        rect.SetParent(on ? widget.pRectTransform : pRectTransform);
        if (on)
        {
            rect.AnchoredPosition = Vector2.Zero;
        }
        highlight.Enabled = on;
    }
}
