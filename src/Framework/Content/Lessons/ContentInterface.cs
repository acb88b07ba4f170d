using System.Linq;
using Veltrix.Content.Util;

namespace Veltrix.Content;

/// <summary>
/// Loads the files of a lesson and counts how the player does. Each load ends in one message to the target; what could not
/// be loaded is missing then.
/// </summary>
public partial class ContentInterface
{
    private const string CONTENT_FOLDER = "RS_CONTENT/";
    private const string CAPTURES_FOLDER = "captures/";
    private const string FILE_NAME_FIELD = "tfFileName";

    /// <summary>The lesson's files in the order in which they are played.</summary>
    public List<string> pContentFiles { get; private set; } = [];

    /// <summary>The file to load next.</summary>
    public int pCurrContentIndex { get; private set; }

    /// <summary>The message that tells the end of a load.</summary>
    public string? pCallback { get; private set; }

    public SceneObject? pTarget { get; private set; }

    public Data? pDataFile { get; private set; }

    /// <summary>Begins anew with the current lesson's list of files.</summary>
    public void InitCM(SceneObject? inTarget, string? contentCallback)
    {
        ForgetRound();
        mInRound = false;
        pTarget = inTarget;
        pCallback = contentCallback;
        ResourceManager.Load(CONTENT_FOLDER + ContentLessonData.pContentFile, ContentListDone);
    }

    /// <summary>Nobody is told any more of what is still loading.</summary>
    public void ForgetTarget() => pTarget = null;

    /// <summary>Loads the next file of the list, and after the last one the first again.</summary>
    public void LoadContentFile(string contentCallback)
    {
        pCallback = contentCallback;
        if (pContentFiles.Count == 0)
        {
            pDataFile = null;
            TellTarget();
            return;
        }
        string name = pContentFiles[pCurrContentIndex];
        pCurrContentIndex = (pCurrContentIndex + 1) % pContentFiles.Count;
        ResourceManager.Load(CONTENT_FOLDER + CAPTURES_FOLDER + name, ContentDataDone);
    }

    /// <summary>Makes questions of the loaded file; none without a file, or for an unknown parser.</summary>
    public T? GetContent<T>(int numItems, bool bUnique, string parserName, string[]? ActorName, string[]? ImgSize, ContentManager.ContentFilter parserData) where T : ContentBase
    {
        if (pDataFile is not { } file)
        {
            return null;
        }
        ContentBase? content = parserName switch
        {
            "MCContentTraditional" => ContentParsers.GetMCContentTraditional(file, parserData._NumDistract, numItems, ImgSize, ActorName),
            "MCContentOneToOne" => ContentParsers.GetMCContentOneToOne(file, numItems, ImgSize, ActorName),
            "MCContentMany" => ContentParsers.GetMCContentMany(file, parserData._NumCorrect, parserData._NumDistract, numItems, ImgSize, ActorName, parserData._UseDisplay, parserData._AllowDups),
            "SeqContent" => ContentParsers.GetSeqContent(file, parserData._MaxSeqLength, ImgSize, ActorName),
            "BasicContent" => ContentParsers.GetBasicContent(file, ImgSize, ActorName),
            _ => null,
        };
        return (T?)content;
    }

    public void ContentListDone(string inURL, ResourceLoadEvent inEvent, float inProgress, object? inObject, object? inUserData)
    {
        if (inEvent.IsFinal())
        {
            pContentFiles = inObject is string text ? ReadList(text) : [];
            pContentFiles.Shuffle();
            pCurrContentIndex = 0;
            TellTarget();
        }
    }

    public void ContentDataDone(string inURL, ResourceLoadEvent inEvent, float inProgress, object? inObject, object? inUserData)
    {
        if (inEvent.IsFinal())
        {
            pDataFile = inObject is byte[] bytes ? new Data(bytes, readOnly: true) : null;
            TellTarget();
        }
    }

    private static List<string> ReadList(string text)
    {
        var reader = new TableXMLReader();
        reader.TryLoadString(text);
        IEnumerable records = reader[ContentLessonData.pContentTableName ?? ""] ?? new Table();
        return [.. records.Cast<Table.Record>().Select(static record => record[FILE_NAME_FIELD]).OfType<string>().Where(static name => name.Length > 0)];
    }

    private void TellTarget()
    {
        if (pTarget != null && pCallback is not null)
        {
            pTarget.Send(pCallback);
        }
    }
}
