using System.Text;

namespace Engine;

public partial class TextElement
{
    private readonly TextBlock block = new();
    private bool isBlockStale = true;
    private Vector2 blockSize;
    private int meshGeneration;

    /// <summary>The width of the text without automatic line breaks. It is measured at each call, which is slow for a long text.</summary>
    public override float PreferredWidth => Measure(float.PositiveInfinity).X;

    /// <summary>The height of the text at the element's current width.</summary>
    public override float PreferredHeight => Measure(Element.Size.X).Y;

    /// <summary>The font size in which the text is shown; smaller than <see cref="Size"/> if the text had to shrink.</summary>
    public float EffectiveSize => Block.Glyphs is [var first, ..] ? first.Look.Size : size;

    public override Texture? MainTexture => Runtime.Current.Glyphs.Texture;

    /// <summary>
    /// Returns the caret before a character as a rectangle without width, in local coordinates; for the text's length, the caret
    /// after the last character.
    /// </summary>
    public Rect GetCaret(int index)
    {
        TextLine line = Block.Lines[Block.GetLineIndex(index)];
        Rect area = Element.LocalRect;
        return new Rect(area.X + Block.GetCaretX(index), area.Top - line.Baseline - line.Descent, 0f, line.Ascent + line.Descent);
    }

    /// <summary>Returns the caret index nearest to a point in local coordinates.</summary>
    public int GetIndexAt(Vector2 localPoint)
    {
        Rect area = Element.LocalRect;
        return Block.GetIndexAt(new Vector2(localPoint.X - area.X, area.Top - localPoint.Y));
    }

    /// <summary>Returns the caret index some lines further down or, with a negative number, up, as near as possible to the same horizontal position.</summary>
    public int GetIndexInOtherLine(int index, int linesDown)
    {
        int line = Block.GetLineIndex(index) + linesDown;
        return line < 0 ? 0 : line >= Block.Lines.Length ? Text.Length : Block.GetIndexInLine(line, Block.GetCaretX(index));
    }

    /// <summary>Whether a character can be displayed: the element's font or a built-in one has a glyph for it.</summary>
    public bool CanShow(Rune character)
    {
        Font? typeface = font == null ? Font.Default : font;
        return typeface == null || Runtime.Current.Fonts.Find(typeface, character.Value).Glyph != 0;
    }

    protected internal override void BuildMesh(GraphicMesh mesh)
    {
        GlyphAtlas atlas = Runtime.Current.Glyphs;
        meshGeneration = atlas.Generation;
        if (Color.A > 0f && Text.Length > 0)
        {
            Rect area = Element.LocalRect;
            var effects = new TextEffects(outlineColor, outlineWidth, shadowColor, shadowOffset);
            TextMesher.Build(mesh, Block, new Vector2(area.X, area.Top), Color, effects, PixelsPerUnit);
        }
    }

    private protected override bool DependsOnPixels => true;

    private protected override bool IsMeshOutdated => meshGeneration != Runtime.Current.Glyphs.Generation;

    /// <summary>The text's layout as it is shown; it is computed again only after a change.</summary>
    internal TextBlock Block
    {
        get
        {
            Vector2 elementSize = Element.Size;
            if (isBlockStale || elementSize != blockSize)
            {
                isBlockStale = false;
                blockSize = elementSize;
                if (Format is { } format)
                {
                    block.Layout(Text, format, elementSize);
                }
                else
                {
                    block.Clear();
                }
            }
            return block;
        }
    }

    private TextFormat? Format => (font != null ? font : Font.Default) is { } typeface
        ? new TextFormat(typeface, size, smallestSize, align, wraps, cuts, hasTags, lineSpacing)
        : null;

    private Vector2 Measure(float width)
    {
        if (Format is not { } format)
        {
            return Vector2.Zero;
        }
        TextBlock scratch = Runtime.Current.TextMeasurer;
        scratch.Layout(Text, format with { SmallestSize = 0f, Cuts = false }, new Vector2(width, float.PositiveInfinity));
        return scratch.Extent;
    }

    private void MarkTextChanged()
    {
        isBlockStale = true;
        MarkResized();
    }
}
