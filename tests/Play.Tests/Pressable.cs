using Veltrix.Ui;

namespace Play.Tests;

/// <summary>The widgets that a tap would reach now.</summary>
internal static class Pressable
{
    public static IEnumerable<UIWidget> All => Finder.AllOfType<UIWidget>().Where(static widget => widget.pInteractableInHierarchy && IsOnTop(widget));

    /// <summary>Whether a press on the middle of a widget reaches it.</summary>
    public static bool IsOnTop(UIWidget widget)
    {
        SceneObject? hitObject = widget.Owner.Element == null
            ? null
            : Runtime.Current.Pointer.CastTop(ScreenCoordinates.GetCenter(widget.Owner.Element)).Target;
        return hitObject != null && hitObject.GetAbove<UIWidget>(includeInactive: true) == widget;
    }

    /// <summary>Returns the widget's path, from its screen down.</summary>
    public static string PathOf(UIWidget widget) =>
        (widget.pParentWidget != null ? PathOf(widget.pParentWidget) : widget.pParentUI != null ? widget.pParentUI.Name : "") + "/" + widget.Name;
}
