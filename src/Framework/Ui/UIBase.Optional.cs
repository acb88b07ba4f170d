namespace Veltrix.Ui;

// A template may leave out widgets that a screen could fill.
public abstract partial class UIBase
{
    protected static void SetText(UIWidget? widget, string text)
    {
        if (widget != null && widget._Text != null)
        {
            widget.pText = text;
        }
    }

    protected static void SetVisible(UIWidget? widget, bool visible)
    {
        if (widget != null)
        {
            widget.pVisible = visible;
        }
    }
}
