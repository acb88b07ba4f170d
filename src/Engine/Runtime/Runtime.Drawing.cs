namespace Engine;

public sealed partial class Runtime
{
    private FontSet? fonts;

    /// <summary>The light and the sky of the current scene.</summary>
    public Surroundings Surroundings { get; } = new();

    internal FontSet Fonts => fonts ??= new FontSet(Assets.BuiltInFonts);

    internal GlyphAtlas Glyphs { get; } = new();

    /// <summary>Lays out texts that are only measured, not shown.</summary>
    internal TextBlock TextMeasurer { get; } = new();

    internal LayoutSet Layouts { get; } = new();

    internal RendererSet Renderers { get; } = new();

    internal CameraSet Cameras { get; } = new();

    /// <summary>The colours that content and texts can name.</summary>
    internal Palette Palette => Assets.Palette;

    /// <summary>Called when elements below a transform were added, removed or reordered; null means the root.</summary>
    internal void MarkTreeChanged(Transform? parent) => Canvases.MarkTreeChanged(parent);

    /// <summary>Fills a frame with everything that one camera shows, including its canvases.</summary>
    internal void DrawView(Camera camera, DrawFrame frame) => Canvases.Draw(frame, camera);
}
