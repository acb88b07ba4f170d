/*
 * Changes text, visibility or activity of a part and silently does nothing if the part is null.
 */
namespace Veltrix.Ui;

// Helpers for optional parts, which a screen's prefab may not contain.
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
        // Visibility is set on its own, so it also changes for a widget that has no _Text.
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

    /// <summary>
    /// Switches the whole scene object, whereas SetVisible goes through pVisible, which keeps the
    /// object active.
    /// </summary>
    public static void SetActive(UIBase? widget, bool isActive)
    {
        if (widget != null)
        {
            widget.Owner.IsActive = isActive;
        }
    }

    public static void SetActive(SceneObject? part, bool isActive)
    {
        if (part != null)
        {
            part.IsActive = isActive;
        }
    }
}
