namespace Veltrix.Content;

/// <summary>A slot of a sequence.</summary>
public class SeqItem : ICloneable
{
    /// <summary>Position in the original sequence.</summary>
    public uint pRootPos;

    /// <summary>Position in the sequence that is played.</summary>
    public int pPos;

    public uint pContentItemID;
    public slotType pDisplayType;
    public ImageList? pImage;
    public AudioList? pVo;
    public List<string>? pText;
    public ContentRK? pRK;

    public enum slotType
    {
        /// <summary>Must be found by the player.</summary>
        blank,

        /// <summary>Must be found by the player, with a hint.</summary>
        ghost,

        display,
    }

    public object Clone() => MemberwiseClone();
}
