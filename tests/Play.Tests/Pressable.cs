using Veltrix.Ui;

namespace Play.Tests;

/// <summary>The widgets that a tap would reach now.</summary>
internal static class Pressable
{
    public static IEnumerable<UIWidget> All => Finder.AllOfType<UIWidget>().Where(static widget => widget.pInteractableInHierarchy && IsOnTop(widget));

    /// <summary>Whether a press on the middle of a widget reaches it.</summary>
    public static bool IsOnTop(UIWidget widget)
    {
        SceneObject? top = widget.Owner.Element == null ? null : Runtime.Current.Pointer.CastTop(ScreenPlaces.MiddleOf(widget.Owner.Element)).Target;
        return top != null && top.GetAbove<UIWidget>(includeInactive: true) == widget;
    }

    /// <summary>A widget's place in the tree.</summary>
    public static string PathOf(UIWidget widget) =>
        (widget.pParentWidget != null ? PathOf(widget.pParentWidget) : widget.pParentUI != null ? widget.pParentUI.Name : "") + "/" + widget.Name;
}
