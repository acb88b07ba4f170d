namespace Engine;

public sealed partial class Runtime
{
    private FontSet? fonts;

    /// <summary>The light and the sky of the present scene.</summary>
    public Surroundings Surroundings { get; } = new();

    internal FontSet Fonts => fonts ??= new FontSet(Assets.BuiltInFonts);

    internal GlyphAtlas Glyphs { get; } = new();

    /// <summary>Lays out texts that are only to be measured.</summary>
    internal TextBlock MeasuredText { get; } = new();

    internal LayoutSet Layouts { get; } = new();

    internal RendererSet Renderers { get; } = new();

    internal CameraSet Cameras { get; } = new();

    /// <summary>The colours that content and texts can name.</summary>
    internal Palette Palette => Assets.Palette;

    /// <summary>Elements have come, gone or changed places below a place (none: at the root).</summary>
    internal void NoteTreeChange(Transform? below) => Canvases.MarkTreeChanged(below);

    /// <summary>Fills a frame with what one camera shows, its canvases too.</summary>
    internal void DrawView(Camera camera, DrawFrame frame) => Canvases.Draw(frame, camera);
}
