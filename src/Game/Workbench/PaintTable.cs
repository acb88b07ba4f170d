using Veltrix.Graphics;

namespace Brindlemoor.Workbench;

/// <summary>A sheet with a drawing to colour in, and what can be done to it: stamping, filling and writing, in every blend.</summary>
internal sealed class PaintTable
{
    private const int WIDTH = 460;
    private const int HEIGHT = 220;
    private const int MARGIN = 20;
    private const int STAMP_SIZE = 72;

    /// <summary>What has less red is a line of the drawing.</summary>
    private const float LINE = 0.5f;

    private static readonly Color mPaper = new(1f, 1f, 0.97f);
    private static readonly Color mInk = new(0.29f, 0.17f, 0.1f);

    private readonly Bitmap mDrawing = new("Drawing", WIDTH, HEIGHT, c: true, mPaper);
    private readonly Bitmap mPattern;

    public PaintTable(Sprite stamp, Sprite pattern)
    {
        pStamp = Cut(stamp);
        mPattern = new Bitmap("Pattern", STAMP_SIZE, STAMP_SIZE, c: true, new Color(0.45f, 0.75f, 0.24f));
        Bitmap leaves = Cut(pattern);
        leaves.SetBlendMode(BlendOp.USEALPHA, BlendOp.NONE, RepeatMode.STAMP);
        leaves.BlitTo(mPattern, 0, 0);
        DrawRings();
        Clear();
    }

    public Bitmap pSheet { get; } = new(new Texture(WIDTH, HEIGHT, name: "Sheet"));

    public Bitmap pStamp { get; }

    /// <summary>Begins anew with the drawing.</summary>
    public void Clear()
    {
        mDrawing.BlitTo(pSheet, 0, 0);
        pSheet.Apply();
    }

    /// <summary>Lays the stamp over all but the margin of the sheet.</summary>
    public void Stamp(BlendOp color, BlendOp alpha, RepeatMode mode)
    {
        pStamp.SetBlendMode(color, alpha, mode);
        pStamp.BlitTo(pSheet, default, new Rect(MARGIN, MARGIN, WIDTH - (2 * MARGIN), HEIGHT - (2 * MARGIN)));
        pSheet.Apply();
    }

    /// <summary>Lays a smaller picture on the middle of the sheet.</summary>
    public void Lay(Bitmap picture, BlendOp color, BlendOp alpha)
    {
        picture.SetBlendMode(color, alpha, RepeatMode.STAMP);
        picture.BlitTo(pSheet, (WIDTH - picture._Width) / 2, (HEIGHT - picture._Height) / 2);
        pSheet.Apply();
    }

    /// <summary>Colours in the part of the drawing around a point, given in shares from the upper left.</summary>
    public void Fill(Vector2 place) => pSheet.FloodFill(mPattern, mDrawing, (int)(place.X * WIDTH), (int)(place.Y * HEIGHT), default, LINE);

    /// <summary>The stamp on two colours, as a blend makes it.</summary>
    public Texture Sample(BlendOp color, BlendOp alpha)
    {
        var sample = new Bitmap(new Texture(STAMP_SIZE, STAMP_SIZE), c: true, new Color(0.3f, 0.7f, 0.92f));
        sample.ClearRect(new Color(1f, 0.9f, 0.54f, 0.6f), new Rect(STAMP_SIZE / 2, 0f, STAMP_SIZE / 2, STAMP_SIZE));
        pStamp.SetBlendMode(color, alpha, RepeatMode.STAMP);
        pStamp.BlitTo(sample, 0, 0);
        sample.Apply();
        return sample.GetTexture()!;
    }

    /// <summary>A sprite in the size of the stamp.</summary>
    private static Bitmap Cut(Sprite sprite)
    {
        Rect from = sprite.PixelRect;
        var part = new Texture((int)from.Width, (int)from.Height);
        for (int row = 0; row < part.Height; row++)
        {
            int start = (((int)from.Y + row) * sprite.Texture.Width) + (int)from.X;
            sprite.Texture.Pixels.AsSpan(start * 4, part.Width * 4).CopyTo(part.Pixels.AsSpan(row * part.Width * 4));
        }
        var cut = new Bitmap("Cut", STAMP_SIZE, STAMP_SIZE, c: false, default);
        new Bitmap(part).BlitTo(cut, default, new Rect(0f, 0f, STAMP_SIZE, STAMP_SIZE));
        return cut;
    }

    private void DrawRings()
    {
        for (int i = 0; i < WIDTH * HEIGHT; i++)
        {
            var place = new Vector2(i % WIDTH, i / WIDTH);
            for (int ring = 0; ring < 6; ring++)
            {
                if (Math.Abs(Vector2.Distance(place, new Vector2(80f + (60f * ring), HEIGHT / 2)) - 70f) < 1.6f)
                {
                    mDrawing.SetPixel(i % WIDTH, i / WIDTH, mInk);
                }
            }
        }
    }
}
