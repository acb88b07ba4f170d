using System.Runtime.CompilerServices;

namespace Veltrix.Graphics;

// Blending pixels.
public partial class Bitmap
{
    private BlendOp mAlphaBlendMode = BlendOp.REPLACE;
    private BlendOp mColorBlendMode = BlendOp.REPLACE;
    private RepeatMode mRepeatMode = RepeatMode.STAMP;
    private Vector4 mConstant = Vector4.One;

    /// <summary>Sets the colour that <see cref="BlendOp.FROMCONSTANT"/> draws.</summary>
    public void SetConstant(Color cc) => mConstant = Unsafe.BitCast<Color, Vector4>(cc);

    /// <summary>Sets how this bitmap is drawn into others.</summary>
    public void SetBlendMode(BlendOp colorOp, BlendOp alphaOp, RepeatMode repeatMode)
    {
        mColorBlendMode = colorOp;
        mAlphaBlendMode = alphaOp;
        mRepeatMode = repeatMode;
    }

    /// <summary>Blends a pixel of this bitmap with the pixel below it.</summary>
    public Color BlendColors(Color src, Color dst) =>
        Unsafe.BitCast<Vector4, Color>(Blend(Unsafe.BitCast<Color, Vector4>(src), Unsafe.BitCast<Color, Vector4>(dst)));

    /// <summary>Computes red, green, blue and alpha at once, because whole images would be slow otherwise.</summary>
    private Vector4 Blend(Vector4 src, Vector4 dst)
    {
        float brightness = 0f;
        if (mColorBlendMode == BlendOp.OVERLAY)
        {
            brightness = Sum(dst) * 0.33333f;
            if (brightness <= 0.5f)
            {
                // Dark pixels don't change, nor does their alpha.
                return dst;
            }
        }
        Vector4 blended = mColorBlendMode switch
        {
            BlendOp.NONE => dst,
            BlendOp.ADD => Vector4.Min(src + dst, Vector4.One),
            BlendOp.MULTIPLY => src * dst,
            BlendOp.FROMCONSTANT => mConstant,
            BlendOp.INVERSE => Vector4.One - src,
            BlendOp.FROMALPHA => new Vector4(src.W),
            BlendOp.USEALPHA => Lerp(dst, src, src.W),
            BlendOp.OVERLAY => Lerp(dst, Vector4.One - ((Vector4.One - src) * (Vector4.One - dst)), brightness >= 0.66f ? 1f : (brightness - 0.5f) / 0.16f),
            _ => src,
        };
        blended.W = mAlphaBlendMode switch
        {
            BlendOp.NONE => dst.W,
            BlendOp.ADD => Math.Min(src.W + dst.W, 1f),
            BlendOp.MULTIPLY => src.W * dst.W,
            BlendOp.FROMCONSTANT => mConstant.W,
            BlendOp.INVERSE => 1f - src.W,
            BlendOp.FROMCOLOR => Sum(src) * 0.333333f,
            BlendOp.FROMCOLORINVERSE => 1f - (Sum(src) * 0.333333f),
            _ => src.W,
        };
        return blended;
    }

    private static float Sum(Vector4 color) => color.X + color.Y + color.Z;

    private static Vector4 Lerp(Vector4 from, Vector4 to, float t) => (to * t) + (from * (1f - t));
}
