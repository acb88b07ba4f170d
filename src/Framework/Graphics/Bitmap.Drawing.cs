using System.Runtime.InteropServices;

namespace Veltrix.Graphics;

// Drawing the bitmap into others.
public partial class Bitmap
{
    /// <summary>Draws the whole bitmap at a place of another.</summary>
    public void BlitTo(Bitmap dst, int dx, int dy) => BlitTo(dst, new Rect(0f, 0f, _Width, _Height), new Rect(dx, dy, _Width, _Height));

    /// <summary>
    /// Draws a part of the bitmap into a part of another, as far as they lie within. A size of 0 is the whole bitmap's for the
    /// source, and the source's for the target.
    /// </summary>
    public void BlitTo(Bitmap dst, Rect srcRect, Rect dstRect)
    {
        (int xs, int ys, int ws, int hs) = Whole(srcRect);
        (int xd, int yd, int wd, int hd) = Whole(dstRect);
        ws = ws == 0 ? _Width : ws;
        hs = hs == 0 ? _Height : hs;
        wd = wd == 0 ? ws : wd;
        hd = hd == 0 ? hs : hd;
        if (ws <= 0 || hs <= 0 || wd <= 0 || hd <= 0)
        {
            return;
        }
        var across = new BlitSide(xs, ws, _Width, xd, wd, dst._Width);
        var down = new BlitSide(ys, hs, _Height, yd, hd, dst._Height);
        if (ws == wd && hs == hd)
        {
            Draw(dst, across.Copy(), down.Copy());
        }
        else if (mRepeatMode == RepeatMode.STAMP)
        {
            Draw(dst, across.Stretch(), down.Stretch());
        }
        else if (mRepeatMode is RepeatMode.REPEAT or RepeatMode.ALIGNEDREPEAT)
        {
            bool isAligned = mRepeatMode == RepeatMode.ALIGNEDREPEAT;
            Draw(dst, across.Tile(isAligned), down.Tile(isAligned));
        }
    }

    private void Draw(Bitmap dst, BlitCourse columns, BlitCourse rows)
    {
        for (int i = 0; i < rows.Sources.Length && columns.Sources.Length > 0; i++)
        {
            if (rows.Sources[i] == BlitCourse.NOTHING)
            {
                continue;
            }
            Span<Vector4> source = MemoryMarshal.Cast<Color, Vector4>(_Colors.AsSpan(rows.Sources[i] * _Width, _Width));
            Span<Vector4> target = MemoryMarshal.Cast<Color, Vector4>(dst._Colors.AsSpan(((rows.Start + i) * dst._Width) + columns.Start, columns.Sources.Length));
            for (int j = 0; j < target.Length; j++)
            {
                int column = columns.Sources[j];
                if (column != BlitCourse.NOTHING)
                {
                    target[j] = Blend(source[column], target[j]);
                }
            }
        }
    }
}
