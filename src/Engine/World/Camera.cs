namespace Engine;

/// <summary>Shows a part of the world: everything on its layers, from its place along its forward direction, and the canvases that name it.</summary>
public sealed partial class Camera : Component
{
    private float depth;

    /// <summary>Lower depths are drawn first.</summary>
    [Authored]
    public float Depth
    {
        get => depth;
        set
        {
            depth = value;
            Runtime.CurrentOrNone?.NoteTreeChange(null);
        }
    }

    /// <summary>A bit for each layer that the camera shows.</summary>
    [Authored]
    public int LayerMask { get; set; } = -1;

    /// <summary>Shows all without perspective, also what lies behind the camera's place.</summary>
    [Authored]
    public bool IsOrthographic { get; set; } = true;

    /// <summary>Half the height that an orthographic camera shows, in world units.</summary>
    [Authored]
    public float OrthographicSize { get; set; } = 960f;

    /// <summary>The vertical angle of view of a perspective camera, in degrees.</summary>
    [Authored]
    public float FieldOfView { get; set; } = 60f;

    [Authored]
    public float NearPlane { get; set; } = 0.1f;

    [Authored]
    public float FarPlane { get; set; } = 5000f;

    [Authored]
    public Color BackgroundColor { get; set; } = Color.Black;

    /// <summary>Paints the background over what other cameras drew before.</summary>
    [Authored]
    public bool ClearsBackground { get; set; } = true;

    /// <summary>The texture drawn to instead of the screen.</summary>
    [Authored]
    public Texture? Target { get; set; }

    /// <summary>The part of the screen, or of the target, that the camera fills, in fractions.</summary>
    [Authored]
    public Rect Viewport { get; set; } = new(0f, 0f, 1f, 1f);

    /// <summary>A band of the screen, in canvas units, outside of which the camera neither draws nor catches the pointer; the viewport stays whole.</summary>
    public Rect? ClipBand { get; set; }

    /// <summary>The first camera that draws to the screen; none when there is none.</summary>
    public static Camera? Main => Runtime.Current.Cameras.Main;

    private protected override void OnSwitched(bool on)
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
