namespace Veltrix.Ui;

/// <summary>What lists of goods ask of their view and of what they show.</summary>
public static partial class ScrollRectExtensions
{
    /// <summary>The place of the content at which one of its children is seen.</summary>
    public static Vector2 GetSnapToPositionToBringChildIntoView(this ScrollView instance, ElementRect child)
    {
        LayoutGroup.UpdateAll();
        Vector3 place = -(instance.Viewport!.LocalPosition + child.LocalPosition);
        return new Vector2(place.X, place.Y);
    }
}
