using System.Linq;
using Veltrix.Content.Util;

namespace Veltrix.Content;

// The answers of multiple choice.
public static partial class ContentReaders
{
    /// <summary>After so many tries a draw takes what it gets.</summary>
    private const int MAX_DRAWS = 101;

    /// <summary>The places of answers that keep their order.</summary>
    private const int FIXED_SLOTS = 4;

    /// <summary>The correct or the wrong answers of a question, each with its text and its images.</summary>
    public static List<AnswerItem> getAnswerItems(Data content, bool bCorrect, string[]? imgSize, string[]? ActorName, int n)
    {
        Data? answers = content.GetNode("tsAnswers", n);
        ContentRK key = GetKey(content, n, (uint)n);
        return [.. Enumerable.Range(0, answers.CountRecords()).Where(answer => IsCorrect(answers, answer) == bCorrect).Select(answer => new AnswerItem
        {
            pID = answers.GetUInt("ContentItemID", answer),
            pRK = key,
            pbCorrect = bCorrect,
            pText = GetTexts(answers, answer),
            pImage = imgSize is { Length: > 0 } ? getImageList(answers, answer, imgSize) : null,
            pVO = ActorName is { Length: > 0 } ? getAudioList(answers.GetNode("tsVO", answer), ActorName) : null,
        })];
    }

    /// <summary>Draws the choices of a question, correct and wrong ones mixed. Correct ones are taken off the list.</summary>
    public static List<AnswerItem?> getManyAnswers(
        Data content, int n, List<AnswerItem> correctAnswers, int numCorrect, int numDistract, string[]? imgSize, string[]? ActorName, int answerAssetType, bool bAllowDups, out bool bWasDuped)
    {
        List<AnswerItem> wrongAnswers = getAnswerItems(content, false, imgSize, ActorName, n);
        bWasDuped = bAllowDups && (Repeat(correctAnswers, numCorrect) | Repeat(wrongAnswers, numDistract));
        List<AnswerItem?> choices = [.. Draw(correctAnswers, numCorrect, answerAssetType), .. Draw(wrongAnswers, numDistract, answerAssetType)];
        choices.Shuffle();
        return choices;
    }

    /// <summary>Draws an answer that can be shown in this way and takes it off the list; none when the list is empty.</summary>
    public static AnswerItem? getSingleAnswerItem(List<AnswerItem> answerList, int daAssetType)
    {
        var type = (AssetType)daAssetType;
        for (int draw = 1; answerList.Count > 0; draw++)
        {
            AnswerItem drawn = answerList[Runtime.Current.Random.Range(0, answerList.Count)];
            AssetType? shown = ChooseDrawn(drawn, type);
            if (shown is null && draw < MAX_DRAWS)
            {
                continue;
            }
            if (shown is null)
            {
                EngineLog.Error("Had to take text, which is: " + drawn.pText?.FirstOrDefault());
            }
            answerList.Remove(drawn);
            return new AnswerItem
            {
                pRK = drawn.pRK,
                pbCorrect = drawn.pbCorrect,
                pVO = type.Has(AssetType.VOICES) ? drawn.pVO : null,
                pText = (shown ?? AssetType.TEXT) == AssetType.TEXT ? drawn.pText : null,
                pImage = shown == AssetType.IMAGE ? drawn.pImage : null,
            };
        }
        return null;
    }

    public static AnswerItem getAnswerItemByIndex(Data? tsAnswers, int index, string[]? imgSize, string[]? ActorName, int answerAssetType)
    {
        var answer = new AnswerItem { pID = tsAnswers.GetUInt("ContentItemID", index), pbCorrect = IsCorrect(tsAnswers, index) };
        Show(answer, (AssetType)answerAssetType, GetTexts(tsAnswers, index), getImageList(tsAnswers, index, imgSize), getAudioList(tsAnswers.GetNode("tsVO", index), ActorName));
        return answer;
    }

    /// <summary>The answers of a question that gives each its place. Places without an answer stay empty.</summary>
    public static List<AnswerItem?> getMCContentTraditionalSeq(Data content, int n, string[]? imgSize, string[]? ActorName, int answerAssetType)
    {
        var slots = new AnswerItem?[FIXED_SLOTS];
        Data? answers = content.GetNode("tsAnswers", n);
        if (answers.CountRecords() == 0)
        {
            EngineLog.Info("No answer available...PROBLEM!!!");
        }
        for (int answer = 0; answer < answers.CountRecords(); answer++)
        {
            int slot = answers.GetInt("SequenceNum", answer) - 1;
            if (slot is >= 0 and < FIXED_SLOTS)
            {
                slots[slot] = getAnswerItemByIndex(answers, answer, imgSize, ActorName, answerAssetType);
                slots[slot]!.pRK = GetKey(content, n, content.GetUInt("BasicContentID", n));
            }
        }
        return [.. slots];
    }

    private static bool IsCorrect(Data? answers, int index) => answers.GetNumber("CorrectAnswer", index) != 0;

    /// <summary>How a drawn answer is shown; none when it lacks what it would have to show.</summary>
    private static AssetType? ChooseDrawn(AnswerItem answer, AssetType type)
    {
        bool hasText = answer.pText is { Count: > 0 };
        bool hasImages = answer.pImage is { Count: > 0 };
        bool hasImage = AssetTypes.HasImage(answer.pImage);
        AssetType shown = default;
        if (type.Has(AssetType.TEXT_IF_ANY) || (type.Has(AssetType.IMAGE_IF_ANY) && !hasImages))
        {
            if (!hasText && !hasImages)
            {
                return null;
            }
            shown = hasText ? AssetType.TEXT : AssetType.IMAGE;
        }
        if (type.Has(AssetType.IMAGE_IF_ANY) && hasImages)
        {
            shown = hasImage ? AssetType.IMAGE : AssetType.TEXT;
        }
        AssetType drawn = type.Draw();
        if ((drawn.Has(AssetType.TEXT) && !hasText) || (drawn.Has(AssetType.IMAGE) && !hasImage))
        {
            return null;
        }
        return drawn.Has(AssetType.IMAGE) ? AssetType.IMAGE : drawn.Has(AssetType.TEXT) ? AssetType.TEXT : shown;
    }

    /// <summary>Lengthens a list with its own answers, each as often as the others; true when that was needed and could be done.</summary>
    private static bool Repeat(List<AnswerItem> answers, int count)
    {
        int own = answers.Count;
        if (own == 0 || own >= count)
        {
            return false;
        }
        answers.Shuffle();
        while (answers.Count < count)
        {
            answers.Add(answers[answers.Count - own]);
        }
        return true;
    }

    private static IEnumerable<AnswerItem?> Draw(List<AnswerItem> answers, int count, int assetType)
    {
        for (int left = Math.Min(count, answers.Count); left > 0; left--)
        {
            yield return getSingleAnswerItem(answers, assetType);
        }
    }
}
