using System.Linq;
using Veltrix.Content.Util;

namespace Veltrix.Content;

// Reads prompts, and the spoken feedback to correct and wrong answers.
public static partial class ContentReaders
{
    public static ContentPrompt getPromptData(Data content, int n, string[]? imgSize, string[]? ActorName) => new()
    {
        pVisual = getVisualPrompt(content, n, imgSize),
        pAudio = getMainAudioPrompt(content, n, ActorName),
        pPosFeedback = getFeedbackPrompt(content, n, ActorName, "tsPositiveFeedback"),
        pNegFeedback = getFeedbackPrompt(content, n, ActorName, "tsNegativeFeedback"),
    };

    /// <summary>Returns the texts of all prompt items, and the last image of each requested size; empty if there is no image.</summary>
    public static VisualPrompt getVisualPrompt(Data content, int n, string[]? imgSize)
    {
        var prompt = new VisualPrompt();
        foreach (string size in imgSize ?? [])
        {
            prompt.pImg[size] = "";
        }
        Data? items = content.GetNode("tsContentPrompts", n).GetNode("tsVisualPrompt").GetNode("tsPromptItem");
        for (int item = 0; item < items.CountRecords(); item++)
        {
            prompt.pText.AddRange(GetTexts(items, item));
            foreach ((string size, string file) in getImageList(items, item, imgSize))
            {
                prompt.pImg[size] = file;
            }
        }
        return prompt;
    }

    public static AudioList getMainAudioPrompt(Data content, int n, string[]? ActorName) => getAudioPrompt(content, 0, ActorName, n, "tsAudioPrompt");

    /// <summary>Returns the voice files for each variant of a feedback.</summary>
    public static AudioList[] getFeedbackPrompt(Data content, int n, string[]? ActorName, string feedbackTable)
    {
        int variants = content.GetNode("tsContentPrompts", n).GetNode(feedbackTable).CountRecords();
        return [.. Enumerable.Range(0, variants).Select(variant => getAudioPrompt(content, variant, ActorName, n, feedbackTable))];
    }

    /// <summary>
    /// Returns the voice files of one variant of a prompt: for each speaker, one file per item. <paramref name="promptIndex"/> is the
    /// index of the record, <paramref name="n"/> that of the variant.
    /// </summary>
    public static AudioList getAudioPrompt(Data content, int n, string[]? ActorName, int promptIndex, string tableName)
    {
        AudioList files = getAudioList(null, ActorName);
        Data? items = content.GetNode("tsContentPrompts", promptIndex).GetNode(tableName).GetNode("tsPromptItem", n);
        for (int item = 0; item < items.CountRecords(); item++)
        {
            AddVoices(files, items.GetNode("tsVO", item), ActorName);
        }
        return files;
    }
}
