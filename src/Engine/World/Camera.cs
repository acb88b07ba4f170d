namespace Engine;

/// <summary>
/// Shows a part of the world: everything on its layers, seen from its position in its forward direction, and the canvases that are
/// assigned to it.
/// </summary>
public sealed partial class Camera : Component
{
    private float depth;

    /// <summary>Cameras with a lower depth are drawn first.</summary>
    [Authored]
    public float Depth
    {
        get => depth;
        set
        {
            depth = value;
            Runtime.CurrentOrNull?.MarkTreeChanged(null);
        }
    }

    /// <summary>The layers that the camera shows, as a bit mask.</summary>
    [Authored]
    public int LayerMask { get; set; } = -1;

    /// <summary>Whether the camera shows the world without perspective. It then also shows what is behind its position.</summary>
    [Authored]
    public bool IsOrthographic { get; set; } = true;

    /// <summary>Half the height that an orthographic camera shows, in world units.</summary>
    [Authored]
    public float OrthographicSize { get; set; } = 960f;

    /// <summary>The vertical field of view of a perspective camera, in degrees.</summary>
    [Authored]
    public float FieldOfView { get; set; } = 60f;

    [Authored]
    public float NearPlane { get; set; } = 0.1f;

    [Authored]
    public float FarPlane { get; set; } = 5000f;

    [Authored]
    public Color BackgroundColor { get; set; } = Color.Black;

    /// <summary>Whether the camera first fills its area with the background colour, over what other cameras have drawn.</summary>
    [Authored]
    public bool ClearsBackground { get; set; } = true;

    /// <summary>The texture to draw into; null for the screen.</summary>
    [Authored]
    public Texture? Target { get; set; }

    /// <summary>The part of the screen, or of the target, that the camera fills, as fractions.</summary>
    [Authored]
    public Rect Viewport { get; set; } = new(0f, 0f, 1f, 1f);

    /// <summary>
    /// A part of the screen, in canvas units, outside of which the camera neither draws nor catches the pointer. Unlike <see
    /// cref="Viewport"/>, it cuts the image off instead of scaling it.
    /// </summary>
    public Rect? ClipArea { get; set; }

    /// <summary>The first camera that draws to the screen; null if there is none.</summary>
    public static Camera? Main => Runtime.Current.Cameras.Main;

    private protected override void OnEnabledChanged(bool on)
    {
        if (on)
        {
            Runtime.Current.Cameras.Add(this);
        }
        else
        {
            Runtime.Current.Cameras.Remove(this);
        }
    }
}
