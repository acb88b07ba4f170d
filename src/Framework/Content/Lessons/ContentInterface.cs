using System.Linq;
using Veltrix.Content.Util;

namespace Veltrix.Content;

/// <summary>Loads the files of a lesson and counts the player's answers. After each load the target gets one message, even if the load has failed.</summary>
public partial class ContentInterface
{
    private const string CONTENT_FOLDER = "RS_CONTENT/";
    private const string CAPTURES_FOLDER = "captures/";
    private const string FILE_NAME_FIELD = "tfFileName";

    /// <summary>The lesson's files, in the order in which they are played.</summary>
    public List<string> pContentFiles { get; private set; } = [];

    /// <summary>Index of the file to load next.</summary>
    public int pCurrContentIndex { get; private set; }

    /// <summary>Name of the message that is sent after a load.</summary>
    public string? pCallback { get; private set; }

    public SceneObject? pTarget { get; private set; }

    public Data? pDataFile { get; private set; }

    /// <summary>Starts again with the current lesson's list of files.</summary>
    public void InitCM(SceneObject? inTarget, string? contentCallback)
    {
        ClearRound();
        mInRound = false;
        pTarget = inTarget;
        pCallback = contentCallback;
        ResourceManager.Load(CONTENT_FOLDER + ContentLessonData.pContentFile, ContentListDone);
    }

    /// <summary>Stops sending messages about loads that are still running.</summary>
    public void ForgetTarget() => pTarget = null;

    /// <summary>Loads the next file of the list. After the last one, it starts again with the first.</summary>
    public void LoadContentFile(string contentCallback)
    {
        pCallback = contentCallback;
        if (pContentFiles.Count == 0)
        {
            pDataFile = null;
            NotifyTarget();
            return;
        }
        string name = pContentFiles[pCurrContentIndex];
        pCurrContentIndex = (pCurrContentIndex + 1) % pContentFiles.Count;
        ResourceManager.Load(CONTENT_FOLDER + CAPTURES_FOLDER + name, ContentDataDone);
    }

    /// <summary>Creates questions from the loaded file. Returns null if there is no file, or if the parser is unknown.</summary>
    public T? GetContent<T>(
        int numItems, bool bUnique, string parserName, string[]? ActorName, string[]? ImgSize, ContentManager.ContentFilter parserData) where T : ContentBase
    {
        if (pDataFile is not { } file)
        {
            return null;
        }
        ContentBase? content = parserName switch
        {
            "MCContentTraditional" => ContentParsers.GetMCContentTraditional(file, parserData._NumDistract, numItems, ImgSize, ActorName),
            "MCContentOneToOne" => ContentParsers.GetMCContentOneToOne(file, numItems, ImgSize, ActorName),
            "MCContentMany" => ContentParsers.GetMCContentMany(
                file, parserData._NumCorrect, parserData._NumDistract, numItems, ImgSize, ActorName, parserData._UseDisplay, parserData._AllowDups),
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
            NotifyTarget();
        }
    }

    public void ContentDataDone(string inURL, ResourceLoadEvent inEvent, float inProgress, object? inObject, object? inUserData)
    {
        if (inEvent.IsFinal())
        {
            pDataFile = inObject is byte[] bytes ? new Data(bytes, readOnly: true) : null;
            NotifyTarget();
        }
    }

    private static List<string> ReadList(string text)
    {
        var reader = new TableXMLReader();
        reader.TryLoadString(text);
        IEnumerable records = reader[ContentLessonData.pContentTableName ?? ""] ?? new Table();
        return [.. records.Cast<Table.Record>().Select(static record => record[FILE_NAME_FIELD]).OfType<string>().Where(static name => name.Length > 0)];
    }

    private void NotifyTarget()
    {
        if (pTarget != null && pCallback is not null)
        {
            pTarget.Send(pCallback);
        }
    }
}
