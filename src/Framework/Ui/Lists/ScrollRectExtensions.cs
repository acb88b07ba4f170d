namespace Veltrix.Ui;

/// <summary>Extension methods for scroll views, and for items that turn into coins or gems.</summary>
public static partial class ScrollRectExtensions
{
    /// <summary>Returns the position of the content at which one of its children is visible.</summary>
    public static Vector2 GetSnapToPositionToBringChildIntoView(this ScrollView instance, ElementRect child)
    {
        LayoutGroup.UpdateAll();
        Vector3 position = -(instance.Viewport!.LocalPosition + child.LocalPosition);
        return new Vector2(position.X, position.Y);
    }
}
