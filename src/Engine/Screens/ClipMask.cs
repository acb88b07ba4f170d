namespace Engine;

/// <summary>Shows what lies below its object only within the object's rectangle. Masks within masks show what lies in both.</summary>
[Requires(typeof(ElementRect))]
public sealed class ClipMask : Component
{
    /// <summary>The rectangle in the world in which the content is seen.</summary>
    public Rect WorldClip
    {
        get
        {
            Rect own = ((ElementRect)Transform).WorldRect;
            return Outer is null ? own : own.Intersect(Outer.WorldClip);
        }
    }

    /// <summary>The mask around this one.</summary>
    internal ClipMask? Outer { get; set; }

    /// <summary>The clip with which the content was last drawn.</summary>
    internal Rect DrawnClip { get; set; }

    private protected override void OnSwitched(bool on) => Runtime.Current.Canvases.MarkTreeChanged(Transform);
}
