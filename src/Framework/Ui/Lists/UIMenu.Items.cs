namespace Veltrix.Ui;

public partial class UIMenu
{
    /// <summary>Graphic that marks the selected item.</summary>
    public Graphic? _SelectionHighlight;

    /// <summary>Graphic that marks the item under the pointer.</summary>
    public Graphic? _HoverHighlight;

    /// <summary>The clicked widget while its click is being handled; null if it is removed from the menu in the meantime.</summary>
    private UIWidget? mClickedWidget;

    private void ListenToItems()
    {
        pEventReceiver.OnClick += OnItemClick;
        pEventReceiver.OnHover += (widget, isHovering, _) => SetHighlight(_HoverHighlight, widget, isHovering);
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
        // A click handler may fill the menu again. The item is then gone, or reused for something else, and must not be selected.
        if (mClickedWidget != null)
        {
            pSelectedWidget = widget;
        }
        mClickedWidget = null;
    }

    // The items receive the pointer instead of the scroll view, so the menu passes their drags on.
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

    /// <summary>Takes the highlights off an item that is removed, so that they are not removed with it.</summary>
    private void DetachHighlights(UIWidget widget)
    {
        foreach (Graphic? highlight in (ReadOnlySpan<Graphic?>)[_HoverHighlight, _SelectionHighlight])
        {
            if (highlight != null && highlight.Transform.Parent == widget.Transform)
            {
                SetHighlight(highlight, widget, false);
            }
        }
    }

    /// <summary>Puts a highlight onto an item, or hides it. Items inside other widgets get no highlight.</summary>
    private void SetHighlight(Graphic? highlight, UIWidget? widget, bool isHighlighted)
    {
        if (highlight == null || widget == null || widget.pParentWidget != null)
        {
            return;
        }
        var rect = (ElementRect)highlight.Transform;
        rect.SetParent(isHighlighted ? widget.pRectTransform : pRectTransform);
        if (isHighlighted)
        {
            rect.AnchoredPosition = Vector2.Zero;
        }
        highlight.Enabled = isHighlighted;
    }
}
