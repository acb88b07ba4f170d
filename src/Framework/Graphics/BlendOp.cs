namespace Veltrix.Graphics;

/// <summary>How a drawn pixel and the one below it make a new one. Each is for colours, for alpha, or for both; elsewhere it replaces.</summary>
public enum BlendOp
{
    /// <summary>What is below stays.</summary>
    NONE,

    REPLACE,

    ADD,

    MULTIPLY,

    /// <summary>The bitmap's constant takes the pixel's place.</summary>
    FROMCONSTANT,

    INVERSE,

    AND,

    /// <summary>Alpha is the brightness of the drawn colour.</summary>
    FROMCOLOR,

    /// <summary>Alpha is its darkness.</summary>
    FROMCOLORINVERSE,

    /// <summary>The colour is a grey as bright as the drawn alpha.</summary>
    FROMALPHA,

    /// <summary>The drawn colour covers as much as its alpha says.</summary>
    USEALPHA,

    USEALPHAMULTCONST,

    /// <summary>Brightens what is bright already.</summary>
    OVERLAY,

    NUMBLENDOP,
}

/// <summary>How a bitmap fills an area of another size.</summary>
public enum RepeatMode
{
    /// <summary>It is stretched.</summary>
    STAMP,

    /// <summary>It is laid side by side, beginning in the corner of the area.</summary>
    REPEAT,

    /// <summary>It is laid side by side, beginning in the corner of the whole target, so that neighbouring areas fit together.</summary>
    ALIGNEDREPEAT,
}
