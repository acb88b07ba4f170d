namespace Veltrix.Ui;

// A template may leave out widgets that a screen could fill.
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
