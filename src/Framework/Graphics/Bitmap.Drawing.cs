using System.Runtime.InteropServices;

namespace Veltrix.Graphics;

// Drawing the bitmap into others.
public partial class Bitmap
{
    /// <summary>Draws the whole bitmap at a position in another one.</summary>
    public void BlitTo(Bitmap dst, int dx, int dy) => BlitTo(dst, new Rect(0f, 0f, _Width, _Height), new Rect(dx, dy, _Width, _Height));

    /// <summary>
    /// Draws a part of the bitmap into a part of another one; both are clipped to their bitmaps. A size of 0 means the whole bitmap
    /// for the source, and the source's size for the target.
    /// </summary>
    public void BlitTo(Bitmap dst, Rect srcRect, Rect dstRect)
    {
        (int sourceX, int sourceY, int sourceWidth, int sourceHeight) = ToIntegers(srcRect);
        (int targetX, int targetY, int targetWidth, int targetHeight) = ToIntegers(dstRect);
        sourceWidth = sourceWidth == 0 ? _Width : sourceWidth;
        sourceHeight = sourceHeight == 0 ? _Height : sourceHeight;
        targetWidth = targetWidth == 0 ? sourceWidth : targetWidth;
        targetHeight = targetHeight == 0 ? sourceHeight : targetHeight;
        if (sourceWidth <= 0 || sourceHeight <= 0 || targetWidth <= 0 || targetHeight <= 0)
        {
            return;
        }
        var horizontal = new BlitAxis(sourceX, sourceWidth, _Width, targetX, targetWidth, dst._Width);
        var vertical = new BlitAxis(sourceY, sourceHeight, _Height, targetY, targetHeight, dst._Height);
        if (sourceWidth == targetWidth && sourceHeight == targetHeight)
        {
            Draw(dst, horizontal.Copy(), vertical.Copy());
        }
        else if (mRepeatMode == RepeatMode.STAMP)
        {
            Draw(dst, horizontal.Stretch(), vertical.Stretch());
        }
        else if (mRepeatMode is RepeatMode.REPEAT or RepeatMode.ALIGNEDREPEAT)
        {
            bool isAligned = mRepeatMode == RepeatMode.ALIGNEDREPEAT;
            Draw(dst, horizontal.Tile(isAligned), vertical.Tile(isAligned));
        }
    }

    private void Draw(Bitmap dst, BlitMapping columns, BlitMapping rows)
    {
        for (int i = 0; i < rows.Sources.Length && columns.Sources.Length > 0; i++)
        {
            if (rows.Sources[i] == BlitMapping.NO_SOURCE)
            {
                continue;
            }
            Span<Vector4> source = MemoryMarshal.Cast<Color, Vector4>(_Colors.AsSpan(rows.Sources[i] * _Width, _Width));
            Span<Vector4> target =
                MemoryMarshal.Cast<Color, Vector4>(dst._Colors.AsSpan(((rows.Start + i) * dst._Width) + columns.Start, columns.Sources.Length));
            for (int j = 0; j < target.Length; j++)
            {
                int column = columns.Sources[j];
                if (column != BlitMapping.NO_SOURCE)
                {
                    target[j] = Blend(source[column], target[j]);
                }
            }
        }
    }
}
