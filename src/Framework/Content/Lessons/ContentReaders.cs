using Veltrix.Content.Util;

namespace Veltrix.Content;

/// <summary>
/// Reads the parts of a lesson's records. The sizes of images and the names of speakers tell which files are wanted; none
/// means that no images or voices are.
/// </summary>
public static partial class ContentReaders
{
    /// <summary>Orders by chance: -1 or 1. No use for sorting, which needs answers that agree.</summary>
    public static int RandomCompare(object? p, object? q) => Runtime.Current.Random.Range(0, 2) == 0 ? -1 : 1;

    /// <summary>The base item of a question, as its display area.</summary>
    public static DisplayArea getBaseItem(Data content, int n, string[]? imgSize, string[]? ActorName, int daAssetType)
    {
        Data? item = content.GetNode("tsBase", n);
        var area = new DisplayArea { pRK = GetKey(content, n, item.GetUInt("ContentItemID")) };
        Show(area, (AssetType)daAssetType, GetTexts(item, 0), getImageList(item, 0, imgSize), getAudioList(item.GetNode("tsVO"), ActorName));
        return area;
    }

    /// <summary>A question's own prompt, as its display area.</summary>
    public static DisplayArea getDisplayPrompt(ContentPrompt Prompt, int daAssetType)
    {
        var area = new DisplayArea();
        VisualPrompt visual = Prompt.pVisual ?? new VisualPrompt();
        Show(area, (AssetType)daAssetType, visual.pText, visual.pImg, Prompt.pAudio);
        return area;
    }

    /// <summary>What a question shows. A correct answer that is shown is taken off the list.</summary>
    public static DisplayArea getDisplayArea(Data content, int n, List<AnswerItem> correctAnswers, ContentPrompt Prompt, string[]? imgSize, string[]? ActorName)
    {
        Data? parameters = content.GetNode("tsContentParams", n);
        int assetType = parameters.GetInt("CPDisplayAreaAssetType");
        DisplayArea? area = parameters.GetText("CPDisplayAreaType") switch
        {
            "MCCorrectAnswer" => getSingleAnswerItem(correctAnswers, assetType),
            "MCPrompt" => getDisplayPrompt(Prompt, assetType),
            _ => null,
        };
        area ??= getBaseItem(content, n, imgSize, ActorName, assetType);
        area.pRK ??= GetKey(content, n, content.GetNode("tsBase", n).GetUInt("ContentItemID"));
        return area;
    }

    /// <summary>The images of a record, one for each wanted size that it has.</summary>
    public static ImageList getImageList(Data? node, int record, string[]? imgSize)
    {
        ImageList files = [];
        Data? images = node.GetNode("tsImage", record);
        foreach (string size in imgSize ?? [])
        {
            int image = images.FindText("ImageAttributeName", size);
            if (image >= 0)
            {
                files[size] = images.GetText("ImageFilename", image) ?? "";
            }
        }
        return files;
    }

    /// <summary>The first file of each speaker.</summary>
    public static AudioList getAudioList(Data? tsVo, string[]? ActorName)
    {
        AudioList files = [];
        AddVoices(files, tsVo, ActorName);
        return files;
    }

    internal static ContentRK GetKey(Data content, int n, uint itemId) =>
        new(itemId, content.GetText("SkillAddress", n), content.GetUInt("SubLevelID", n), content.GetUInt("Level", n));

    internal static List<string> GetTexts(Data? node, int record) => node.GetText("Text", record) is { } text ? [text] : [];

    private static void AddVoices(AudioList files, Data? tsVo, string[]? actorNames)
    {
        foreach (string actor in actorNames ?? [])
        {
            files.TryAdd(actor, []);
            int voice = tsVo.FindText("ActorName", actor);
            if (voice >= 0 && tsVo.GetText("VOFilename", voice) is { } file)
            {
                files[actor].Add(file);
            }
        }
    }

    /// <summary>Gives an item its text or its images, never both.</summary>
    private static void Show(DisplayArea area, AssetType type, List<string> text, ImageList images, AudioList voices)
    {
        AssetType shown = type.Choose(text, images);
        area.pText = shown == AssetType.TEXT ? text : null;
        area.pImage = shown == AssetType.IMAGE ? images : null;
        area.pVO = type.Has(AssetType.VOICES) && voices.Count > 0 ? voices : null;
    }
}
