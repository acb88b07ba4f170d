using System.Linq;
using Veltrix.Content.Util;

namespace Veltrix.Content;

// Reads the answers of multiple-choice questions.
public static partial class ContentReaders
{
    /// <summary>Number of random picks after which an answer is accepted even if it can't be shown in the requested way.</summary>
    private const int MAX_ATTEMPTS = 101;

    /// <summary>Number of positions in questions whose answers keep their order.</summary>
    private const int FIXED_SLOTS = 4;

    /// <summary>Returns the correct or the wrong answers of a question, each with its text and images.</summary>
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

    /// <summary>
    /// Picks the choices of a question at random, with correct and wrong ones mixed. The picked ones are removed from
    /// <paramref name="correctAnswers"/>.
    /// </summary>
    public static List<AnswerItem?> getManyAnswers(
        Data content,
        int n,
        List<AnswerItem> correctAnswers,
        int numCorrect,
        int numDistract,
        string[]? imgSize,
        string[]? ActorName,
        int answerAssetType,
        bool bAllowDups,
        out bool bWasDuped)
    {
        List<AnswerItem> wrongAnswers = getAnswerItems(content, false, imgSize, ActorName, n);
        bWasDuped = bAllowDups && (Repeat(correctAnswers, numCorrect) | Repeat(wrongAnswers, numDistract));
        List<AnswerItem?> choices = [.. PickAnswers(correctAnswers, numCorrect, answerAssetType), .. PickAnswers(wrongAnswers, numDistract, answerAssetType)];
        choices.Shuffle();
        return choices;
    }

    /// <summary>Picks a random answer that can be shown in the given way, and removes it from the list. Returns null if the list is empty.</summary>
    public static AnswerItem? getSingleAnswerItem(List<AnswerItem> answerList, int daAssetType)
    {
        var type = (AssetType)daAssetType;
        for (int attempt = 1; answerList.Count > 0; attempt++)
        {
            AnswerItem picked = answerList[Runtime.Current.Random.Range(0, answerList.Count)];
            AssetType? displayType = ChooseDisplayType(picked, type);
            if (displayType is null && attempt < MAX_ATTEMPTS)
            {
                continue;
            }
            if (displayType is null)
            {
                EngineLog.Error("Had to take text, which is: " + picked.pText?.FirstOrDefault());
            }
            answerList.Remove(picked);
            return new AnswerItem
            {
                pRK = picked.pRK,
                pbCorrect = picked.pbCorrect,
                pVO = type.Has(AssetType.VOICES) ? picked.pVO : null,
                pText = (displayType ?? AssetType.TEXT) == AssetType.TEXT ? picked.pText : null,
                pImage = displayType == AssetType.IMAGE ? picked.pImage : null,
            };
        }
        return null;
    }

    public static AnswerItem getAnswerItemByIndex(Data? tsAnswers, int index, string[]? imgSize, string[]? ActorName, int answerAssetType)
    {
        var answer = new AnswerItem { pID = tsAnswers.GetUInt("ContentItemID", index), pbCorrect = IsCorrect(tsAnswers, index) };
        SetContent(
            answer,
            (AssetType)answerAssetType,
            GetTexts(tsAnswers, index),
            getImageList(tsAnswers, index, imgSize),
            getAudioList(tsAnswers.GetNode("tsVO", index), ActorName));
        return answer;
    }

    /// <summary>Returns the answers of a question in which each has its position. Positions without an answer are null.</summary>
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

    /// <summary>Returns how an answer is shown, or null if it lacks the needed text or image.</summary>
    private static AssetType? ChooseDisplayType(AnswerItem answer, AssetType type)
    {
        bool hasText = answer.pText is { Count: > 0 };
        bool hasImages = answer.pImage is { Count: > 0 };
        bool hasImage = AssetTypes.HasImage(answer.pImage);
        AssetType displayType = default;
        if (type.Has(AssetType.TEXT_IF_ANY) || (type.Has(AssetType.IMAGE_IF_ANY) && !hasImages))
        {
            if (!hasText && !hasImages)
            {
                return null;
            }
            displayType = hasText ? AssetType.TEXT : AssetType.IMAGE;
        }
        if (type.Has(AssetType.IMAGE_IF_ANY) && hasImages)
        {
            displayType = hasImage ? AssetType.IMAGE : AssetType.TEXT;
        }
        AssetType picked = type.ResolveEither();
        if ((picked.Has(AssetType.TEXT) && !hasText) || (picked.Has(AssetType.IMAGE) && !hasImage))
        {
            return null;
        }
        return picked.Has(AssetType.IMAGE) ? AssetType.IMAGE : picked.Has(AssetType.TEXT) ? AssetType.TEXT : displayType;
    }

    /// <summary>Extends a list by repeating its answers evenly. Returns whether that was necessary and possible.</summary>
    private static bool Repeat(List<AnswerItem> answers, int count)
    {
        int originalCount = answers.Count;
        if (originalCount == 0 || originalCount >= count)
        {
            return false;
        }
        answers.Shuffle();
        while (answers.Count < count)
        {
            answers.Add(answers[answers.Count - originalCount]);
        }
        return true;
    }

    private static IEnumerable<AnswerItem?> PickAnswers(List<AnswerItem> answers, int count, int assetType)
    {
        for (int remaining = Math.Min(count, answers.Count); remaining > 0; remaining--)
        {
            yield return getSingleAnswerItem(answers, assetType);
        }
    }
}
