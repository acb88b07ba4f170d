using Veltrix.Content.Util;

namespace Veltrix.Content;

/// <summary>Reads the parts of a lesson's records. Only images of the given sizes and voices of the given speakers are returned; with null, none are.</summary>
public static partial class ContentReaders
{
    /// <summary>Returns -1 or 1 at random. Not suitable for sorting, which needs consistent results.</summary>
    public static int RandomCompare(object? p, object? q) => Runtime.Current.Random.Range(0, 2) == 0 ? -1 : 1;

    /// <summary>Returns the base item of a question as its display area.</summary>
    public static DisplayArea getBaseItem(Data content, int n, string[]? imgSize, string[]? ActorName, int daAssetType)
    {
        Data? item = content.GetNode("tsBase", n);
        var area = new DisplayArea { pRK = GetKey(content, n, item.GetUInt("ContentItemID")) };
        SetContent(area, (AssetType)daAssetType, GetTexts(item, 0), getImageList(item, 0, imgSize), getAudioList(item.GetNode("tsVO"), ActorName));
        return area;
    }

    /// <summary>Returns the prompt of a question as its display area.</summary>
    public static DisplayArea getDisplayPrompt(ContentPrompt Prompt, int daAssetType)
    {
        var area = new DisplayArea();
        VisualPrompt visual = Prompt.pVisual ?? new VisualPrompt();
        SetContent(area, (AssetType)daAssetType, visual.pText, visual.pImg, Prompt.pAudio);
        return area;
    }

    /// <summary>Returns what a question shows. If that is a correct answer, it is removed from the list.</summary>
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

    /// <summary>Returns the images of a record, one for each requested size that it has.</summary>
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

    /// <summary>Returns the first voice file of each speaker.</summary>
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

    /// <summary>Sets either the text or the images of an item, never both.</summary>
    private static void SetContent(DisplayArea area, AssetType type, List<string> text, ImageList images, AudioList voices)
    {
        AssetType displayType = type.ChooseTextOrImage(text, images);
        area.pText = displayType == AssetType.TEXT ? text : null;
        area.pImage = displayType == AssetType.IMAGE ? images : null;
        area.pVO = type.Has(AssetType.VOICES) && voices.Count > 0 ? voices : null;
    }
}
