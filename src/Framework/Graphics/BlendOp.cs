namespace Veltrix.Graphics;

/// <summary>
/// How a drawn pixel is combined with the pixel below it. Some modes are only for colours or only for alpha; otherwise they act like
/// REPLACE.
/// </summary>
public enum BlendOp
{
    /// <summary>Keeps the pixel below.</summary>
    NONE,

    REPLACE,

    ADD,

    MULTIPLY,

    /// <summary>Draws the bitmap's constant colour.</summary>
    FROMCONSTANT,

    INVERSE,

    AND,

    /// <summary>Sets alpha to the brightness of the drawn colour.</summary>
    FROMCOLOR,

    /// <summary>Sets alpha to 1 minus the brightness of the drawn colour.</summary>
    FROMCOLORINVERSE,

    /// <summary>Draws a grey as bright as the drawn alpha.</summary>
    FROMALPHA,

    /// <summary>Blends the colours by the drawn alpha.</summary>
    USEALPHA,

    USEALPHAMULTCONST,

    /// <summary>Brightens pixels that are already bright.</summary>
    OVERLAY,

    NUMBLENDOP,
}

/// <summary>How a bitmap fills an area of another size.</summary>
public enum RepeatMode
{
    /// <summary>Stretches it.</summary>
    STAMP,

    /// <summary>Repeats it side by side, starting at the corner of the area.</summary>
    REPEAT,

    /// <summary>Repeats it side by side, starting at the corner of the whole target, so that neighbouring areas fit together.</summary>
    ALIGNEDREPEAT,
}
