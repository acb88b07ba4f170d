namespace Engine;

public sealed partial class Runtime
{
    private FontSet? fonts;

    /// <summary>The light and the sky of the present scene.</summary>
    public Surroundings Surroundings { get; } = new();

    internal FontSet Fonts => fonts ??= new FontSet(Assets);

    internal GlyphAtlas Glyphs { get; } = new();

    /// <summary>Lays out texts that are only to be measured.</summary>
    internal TextBlock MeasuredText { get; } = new();

    internal LayoutSet Layouts { get; } = new();

    internal RendererSet Renderers { get; } = new();
}
