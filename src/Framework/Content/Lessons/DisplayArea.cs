namespace Veltrix.Content;

/// <summary>An item that the player sees as a text or an image, with its voices.</summary>
public class DisplayArea
{
    public AudioList? pVO;
    public ImageList? pImage;
    public List<string>? pText;
    public ContentRK? pRK;

    /// <summary>ID of the content item that is shown.</summary>
    public uint pID;
}

public class AnswerItem : DisplayArea
{
    public bool pbCorrect;
}

/// <summary>One half of a pair; both halves have the same ID.</summary>
public class PairItem : DisplayArea
{
    public int pPairID;

    public PairItem(DisplayArea da)
    {
        pVO = da.pVO;
        pImage = da.pImage;
        pText = da.pText;
        pRK = da.pRK;
        pID = da.pID;
    }
}
