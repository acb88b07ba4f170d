namespace Veltrix.Content;

/// <summary>What was read of a lesson; each kind of lesson has its own class.</summary>
public abstract class ContentBase(ContentBase.ContentTypes inType)
{
    public ContentTypes pContentType = inType;

    public enum ContentTypes
    {
        MCTraditional,
        MCMany,
        MCOneToOne,
        Seq,
        Basic,
    }
}

/// <summary>Questions with one right answer.</summary>
public class MCContent() : ContentBase(ContentTypes.MCTraditional)
{
    public QuestionItem[] pQuestionList = [];

    /// <summary>Whether answers had to be repeated.</summary>
    public bool bDuped;
}

/// <summary>Questions with several right answers.</summary>
public class MCManyToMany() : ContentBase(ContentTypes.MCMany)
{
    public QuestionItem[] pGroupList = [];

    /// <summary>Whether answers had to be repeated.</summary>
    public bool pbDuped;
}

/// <summary>Things that belong together.</summary>
public class MCOneToOne() : ContentBase(ContentTypes.MCOneToOne)
{
    public ContentPair[] pPairList = [];
}

/// <summary>Rows in which something is missing.</summary>
public class SeqContent() : ContentBase(ContentTypes.Seq)
{
    public Sequence[] pSeqList = [];
}

/// <summary>Named values, for games of their own kind.</summary>
public class BasicContent() : ContentBase(ContentTypes.Basic)
{
    public BasicItem[] pBasicList = [];
    public int pNumItems;
}

public class QuestionItem
{
    public ContentPrompt pPrompt = new();
    public DisplayArea? pDisplayArea;

    /// <summary>The choices in their order. Where answers have fixed places, some may be empty.</summary>
    public List<AnswerItem?> pAnswerList = [];

    public int pQuestionID;
}

public class ContentPair
{
    public ContentPrompt pPrompt = new();
    public PairItem pMatchContent;
    public PairItem pAnswer;
}

public class Sequence
{
    public ContentPrompt pPrompt = new();
    public List<SeqItem> pSeq = [];
}

public class BasicItem
{
    public ContentPrompt pPrompt = new();
    public ContentRK? pRK;
    public BasicDictionary pParamList = [];
}
