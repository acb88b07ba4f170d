namespace Veltrix.Content;

/// <summary>A slot of a sequence.</summary>
public class SeqItem : ICloneable
{
    /// <summary>Its place in the sequence as it was written.</summary>
    public uint pRootPos;

    /// <summary>Its place in the sequence that is played.</summary>
    public int pPos;

    public uint pContentItemID;
    public slotType pDisplayType;
    public ImageList? pImage;
    public AudioList? pVo;
    public List<string>? pText;
    public ContentRK? pRK;

    public enum slotType
    {
        /// <summary>To be found.</summary>
        blank,

        /// <summary>To be found, with a hint.</summary>
        ghost,

        display,
    }

    public object Clone() => MemberwiseClone();
}
