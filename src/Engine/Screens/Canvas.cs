namespace Engine;

/// <summary>
/// Draws the elements below it. A canvas at the top of its tree covers the whole screen, one unit a canvas unit; a canvas
/// within another is drawn at its place there, or by its own sorting order where it overrides that.
/// </summary>
[Requires(typeof(ElementRect))]
public sealed partial class Canvas : Component
{
    /// <summary>Higher orders are drawn later and catch the pointer first.</summary>
    [Authored]
    public int SortingOrder { get; set; }

    /// <summary>Lets a canvas within another take its own place in the order.</summary>
    [Authored]
    public bool OverridesSorting { get; set; }

    /// <summary>The camera that draws the canvas; none for the overlay above all cameras.</summary>
    [Authored]
    public Camera? Camera { get; set; }
}
