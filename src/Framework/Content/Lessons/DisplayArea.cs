namespace Veltrix.Content;

/// <summary>One thing that the player sees, as a text or as an image, with its voices.</summary>
public class DisplayArea
{
    public AudioList? pVO;
    public ImageList? pImage;
    public List<string>? pText;
    public ContentRK? pRK;

    /// <summary>The content item that it shows.</summary>
    public uint pID;
}

public class AnswerItem : DisplayArea
{
    public bool pbCorrect;
}

/// <summary>One half of a pair; the other one has the same id.</summary>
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
