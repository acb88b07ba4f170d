using System.Text;

namespace Engine;

public partial class TextElement
{
    private readonly TextBlock block = new();
    private bool isBlockStale = true;
    private Vector2 blockRoom;
    private int meshGeneration;

    /// <summary>The width of the text when only its own line breaks count.</summary>
    public override float PreferredWidth => Measure(float.PositiveInfinity).X;

    /// <summary>The height of the text at the element's present width.</summary>
    public override float PreferredHeight => Measure(Element.Size.X).Y;

    /// <summary>The size in which the text is shown; smaller than <see cref="Size"/> where it had to shrink.</summary>
    public float ShownSize => Block.Glyphs is [var first, ..] ? first.Look.Size : size;

    public override Texture? MainTexture => Runtime.Current.Glyphs.Texture;

    /// <summary>The place before a character as a line without width, in the element's own coordinates; after the last one for the text's length.</summary>
    public Rect CaretAt(int index)
    {
        TextLine line = Block.Lines[Block.LineOf(index)];
        Rect area = Element.LocalRect;
        return new Rect(area.X + Block.CaretX(index), area.Top - line.Baseline - line.Descent, 0f, line.Ascent + line.Descent);
    }

    /// <summary>The place between two characters that is nearest to a point in the element's own coordinates.</summary>
    public int IndexAt(Vector2 localPoint)
    {
        Rect area = Element.LocalRect;
        return Block.IndexAt(new Vector2(localPoint.X - area.X, area.Top - localPoint.Y));
    }

    /// <summary>The place some lines further down or, with a negative number, up, as near as possible to the same distance from the left.</summary>
    public int IndexInOtherLine(int index, int linesDown)
    {
        int line = Block.LineOf(index) + linesDown;
        return line < 0 ? 0 : line >= Block.Lines.Length ? Text.Length : Block.IndexInLine(line, Block.CaretX(index));
    }

    /// <summary>Whether a character is seen as itself: the element's font has it, or another one that ships with the program.</summary>
    public bool CanShow(Rune character)
    {
        Font? face = font == null ? Font.Default : font;
        return face == null || Runtime.Current.Fonts.Find(face, character.Value).Glyph != 0;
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

    internal TextBlock Block
    {
        get
        {
            Vector2 room = Element.Size;
            if (isBlockStale || room != blockRoom)
            {
                isBlockStale = false;
                blockRoom = room;
                if (Format is { } format)
                {
                    block.Lay(Text, format, room);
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
        TextBlock scratch = Runtime.Current.MeasuredText;
        scratch.Lay(Text, format with { SmallestSize = 0f, Cuts = false }, new Vector2(width, float.PositiveInfinity));
        return scratch.Extent;
    }

    private void MarkTextChanged()
    {
        isBlockStale = true;
        MarkResized();
    }
}
