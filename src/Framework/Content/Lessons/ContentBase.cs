namespace Veltrix.Content;

/// <summary>Base class for the content of a lesson. Each type of lesson has its own class.</summary>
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

/// <summary>Questions with one correct answer.</summary>
public class MCContent() : ContentBase(ContentTypes.MCTraditional)
{
    public QuestionItem[] pQuestionList = [];

    /// <summary>Whether answers had to be repeated.</summary>
    public bool bDuped;
}

/// <summary>Questions with several correct answers.</summary>
public class MCManyToMany() : ContentBase(ContentTypes.MCMany)
{
    public QuestionItem[] pGroupList = [];

    /// <summary>Whether answers had to be repeated.</summary>
    public bool pbDuped;
}

/// <summary>Pairs of items that belong together.</summary>
public class MCOneToOne() : ContentBase(ContentTypes.MCOneToOne)
{
    public ContentPair[] pPairList = [];
}

/// <summary>Sequences in which items are missing.</summary>
public class SeqContent() : ContentBase(ContentTypes.Seq)
{
    public Sequence[] pSeqList = [];
}

/// <summary>Named values, for games with their own type of content.</summary>
public class BasicContent() : ContentBase(ContentTypes.Basic)
{
    public BasicItem[] pBasicList = [];
    public int pNumItems;
}

public class QuestionItem
{
    public ContentPrompt pPrompt = new();
    public DisplayArea? pDisplayArea;

    /// <summary>The choices, in order. If answers have fixed positions, some entries can be null.</summary>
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
