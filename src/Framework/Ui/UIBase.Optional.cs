namespace Veltrix.Ui;

// Helpers for optional widgets, which a screen's prefab may not contain.
public abstract partial class UIBase
{
    public static void SetText(UIWidget? widget, string text)
    {
        if (widget != null && widget._Text != null)
        {
            widget.pText = text;
        }
    }

    public static void SetText(UIWidget? widget, string text, bool visible)
    {
        SetVisible(widget, visible);
        SetText(widget, text);
    }

    public static void SetVisible(UIBase? widget, bool visible)
    {
        if (widget != null)
        {
            widget.pVisible = visible;
        }
    }
}
