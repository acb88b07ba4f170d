using Veltrix.Graphics;

namespace Brindlemoor.Workbench;

/// <summary>A sheet with a drawing to colour in. It can be stamped, filled and written on, with every blend mode.</summary>
internal sealed class PaintTable
{
    private const int WIDTH = 460;
    private const int HEIGHT = 220;
    private const int MARGIN = 20;
    private const int STAMP_SIZE = 72;

    /// <summary>Pixels with less red than this are lines of the drawing.</summary>
    private const float LINE_THRESHOLD = 0.5f;

    private static readonly Color mPaperColor = new(1f, 1f, 0.97f);
    private static readonly Color mInkColor = new(0.29f, 0.17f, 0.1f);

    private readonly Bitmap mDrawing = new("Drawing", WIDTH, HEIGHT, c: true, mPaperColor);
    private readonly Bitmap mPattern;

    public PaintTable(Sprite stamp, Sprite pattern)
    {
        pStamp = CopyScaled(stamp);
        mPattern = new Bitmap("Pattern", STAMP_SIZE, STAMP_SIZE, c: true, new Color(0.45f, 0.75f, 0.24f));
        Bitmap leaves = CopyScaled(pattern);
        leaves.SetBlendMode(BlendOp.USEALPHA, BlendOp.NONE, RepeatMode.STAMP);
        leaves.BlitTo(mPattern, 0, 0);
        DrawRings();
        Clear();
    }

    public Bitmap pSheet { get; } = new(new Texture(WIDTH, HEIGHT, name: "Sheet"));

    public Bitmap pStamp { get; }

    /// <summary>Resets the sheet to the drawing.</summary>
    public void Clear()
    {
        mDrawing.BlitTo(pSheet, 0, 0);
        pSheet.Apply();
    }

    /// <summary>Draws the stamp on the whole sheet except its margin.</summary>
    public void Stamp(BlendOp color, BlendOp alpha, RepeatMode mode)
    {
        pStamp.SetBlendMode(color, alpha, mode);
        pStamp.BlitTo(pSheet, default, new Rect(MARGIN, MARGIN, WIDTH - (2 * MARGIN), HEIGHT - (2 * MARGIN)));
        pSheet.Apply();
    }

    /// <summary>Draws a smaller picture in the middle of the sheet.</summary>
    public void DrawPicture(Bitmap picture, BlendOp color, BlendOp alpha)
    {
        picture.SetBlendMode(color, alpha, RepeatMode.STAMP);
        picture.BlitTo(pSheet, (WIDTH - picture._Width) / 2, (HEIGHT - picture._Height) / 2);
        pSheet.Apply();
    }

    /// <summary>Fills the part of the drawing around a point, which is given as fractions from the upper left.</summary>
    public void Fill(Vector2 position) => pSheet.FloodFill(mPattern, mDrawing, (int)(position.X * WIDTH), (int)(position.Y * HEIGHT), default, LINE_THRESHOLD);

    /// <summary>Returns a sample of a blend mode: the stamp on two colours.</summary>
    public Texture CreateSample(BlendOp color, BlendOp alpha)
    {
        var sample = new Bitmap(new Texture(STAMP_SIZE, STAMP_SIZE), c: true, new Color(0.3f, 0.7f, 0.92f));
        sample.ClearRect(new Color(1f, 0.9f, 0.54f, 0.6f), new Rect(STAMP_SIZE / 2, 0f, STAMP_SIZE / 2, STAMP_SIZE));
        pStamp.SetBlendMode(color, alpha, RepeatMode.STAMP);
        pStamp.BlitTo(sample, 0, 0);
        sample.Apply();
        return sample.GetTexture()!;
    }

    /// <summary>Returns a sprite scaled to the size of the stamp.</summary>
    private static Bitmap CopyScaled(Sprite sprite)
    {
        Rect sourceRect = sprite.PixelRect;
        var sourceTexture = new Texture((int)sourceRect.Width, (int)sourceRect.Height);
        for (int row = 0; row < sourceTexture.Height; row++)
        {
            int start = (((int)sourceRect.Y + row) * sprite.Texture.Width) + (int)sourceRect.X;
            sprite.Texture.Pixels.AsSpan(start * 4, sourceTexture.Width * 4).CopyTo(sourceTexture.Pixels.AsSpan(row * sourceTexture.Width * 4));
        }
        var scaled = new Bitmap("Cut", STAMP_SIZE, STAMP_SIZE, c: false, default);
        new Bitmap(sourceTexture).BlitTo(scaled, default, new Rect(0f, 0f, STAMP_SIZE, STAMP_SIZE));
        return scaled;
    }

    private void DrawRings()
    {
        for (int i = 0; i < WIDTH * HEIGHT; i++)
        {
            var pixel = new Vector2(i % WIDTH, i / WIDTH);
            for (int ring = 0; ring < 6; ring++)
            {
                if (Math.Abs(Vector2.Distance(pixel, new Vector2(80f + (60f * ring), HEIGHT / 2)) - 70f) < 1.6f)
                {
                    mDrawing.SetPixel(i % WIDTH, i / WIDTH, mInkColor);
                }
            }
        }
    }
}
