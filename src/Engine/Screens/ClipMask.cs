namespace Engine;

/// <summary>
/// Clips everything below its object to the object's rectangle, but not the graphics of the object itself. Nested masks clip to their
/// common area.
/// </summary>
[Requires(typeof(ElementRect))]
public sealed class ClipMask : Component
{
    /// <summary>The rectangle in world coordinates in which the content is visible.</summary>
    public Rect WorldClip
    {
        get
        {
            Rect ownRect = ((ElementRect)Transform).WorldRect;
            return Outer is null ? ownRect : ownRect.Intersect(Outer.WorldClip);
        }
    }

    /// <summary>The mask around this one.</summary>
    internal ClipMask? Outer { get; set; }

    /// <summary>The value of <see cref="WorldClip"/> when the content was last drawn.</summary>
    internal Rect DrawnClip { get; set; }

    private protected override void OnEnabledChanged(bool on) => Runtime.Current.Canvases.MarkTreeChanged(Transform);
}
