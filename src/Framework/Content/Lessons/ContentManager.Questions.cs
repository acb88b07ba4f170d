/*
 * Turns the lesson's parsed content, held in pContentBase, into the question and answer objects
 * that a game shows. GetQuestion moves pCurrentQuestionIndex on and chooses a builder by the type
 * of the content; the builders share the helpers that join texts and load images and voices from
 * mAssetBundle. Call Init and wait for its callback first, since pContentBase is null until the
 * lesson is loaded. If the lesson names no bundle, questions still have their texts, but no images
 * or clips.
 */
using System.Linq;

namespace Veltrix.Content;

// Creates questions with their images and voices from the lesson's content.
public partial class ContentManager
{
    /// <summary>Returns the next question. Null after the last one, and for lessons that consist of named values.</summary>
    public Question_Old? GetQuestion(string imageSize, string actorName)
    {
        // The index moves before the lookup, so the first call after Init goes from -1 to 0. It
        // also moves when null is returned, and Init sets it back.
        pCurrentQuestionIndex++;
        // ElementAtOrDefault gives null past the end instead of throwing, and the builders pass
        // that null on: with three questions, the fourth call looks up index 3 and returns null.
        return pContentBase switch
        {
            MCContent content => CreateChoiceQuestion(content.pQuestionList.ElementAtOrDefault(pCurrentQuestionIndex), imageSize, actorName),
            MCManyToMany content => CreateChoiceQuestion(content.pGroupList.ElementAtOrDefault(pCurrentQuestionIndex), imageSize, actorName),
            MCOneToOne content => CreatePairQuestion(content.pPairList.ElementAtOrDefault(pCurrentQuestionIndex), imageSize, actorName),
            SeqContent content => CreateSequenceQuestion(content.pSeqList.ElementAtOrDefault(pCurrentQuestionIndex), imageSize, actorName),
            _ => null,
        };
    }

    private Question_Old? CreateChoiceQuestion(QuestionItem? item, string imageSize, string actorName)
    {
        if (item is null)
        {
            return null;
        }
        var question = new Question_Old { _PromptVOs = GetClips(item.pPrompt.pAudio, actorName) };
        // The display area can be null, as GetMCContentMany leaves it without UseDisplay. The
        // question then has no text, no image and an empty list of display clips.
        SetContent(question, item.pDisplayArea, imageSize, actorName);
        foreach (AnswerItem? choice in item.pAnswerList)
        {
            // An empty position becomes an answer without content, so that the other answers keep their positions.
            var answer = new Answer_Old { _IsCorrect = choice is { pbCorrect: true }, _ContentRK = choice?.pRK };
            SetContent(answer, choice, imageSize, actorName);
            question._Answers.Add(answer);
        }
        return question;
    }

    private Question_Old? CreatePairQuestion(ContentPair? pair, string imageSize, string actorName)
    {
        if (pair is null)
        {
            return null;
        }
        // Question and partner are tied together by equal IDs, not by _IsCorrect, which is not set
        // here.
        var partner = new Answer_Old { _ContentRK = pair.pMatchContent.pRK, _ID = pair.pAnswer.pPairID };
        SetContent(partner, pair.pAnswer, imageSize, actorName);
        var question = new Question_Old { _PromptVOs = GetClips(pair.pPrompt.pAudio, actorName), _ID = pair.pMatchContent.pPairID, _Answers = [partner] };
        SetContent(question, pair.pMatchContent, imageSize, actorName);
        return question;
    }

    private Question_Old? CreateSequenceQuestion(Sequence? sequence, string imageSize, string actorName)
    {
        if (sequence is null)
        {
            return null;
        }
        // Only the first prompt clip is kept. The question itself gets no text or image; those are
        // in its answers, one for each slot in order.
        var question = new Question_Old { _PromptVOs = [.. GetClips(sequence.pPrompt.pAudio, actorName).Take(1)] };
        foreach (SeqItem slot in sequence.pSeq)
        {
            question._Answers.Add(new SequenceAnswer
            {
                _Text = Join(slot.pText),
                _Texture = GetTexture(slot.pImage, imageSize),
                _DisplayVOs = GetClips(slot.pVo, actorName),
                _DisplayType = slot.pDisplayType switch
                {
                    SeqItem.slotType.blank => SequenceAnswer.DisplayType.HIDE,
                    SeqItem.slotType.ghost => SequenceAnswer.DisplayType.HINT,
                    _ => SequenceAnswer.DisplayType.DISPLAY,
                },
                _ID = (int)slot.pContentItemID,
                _ContentRK = slot.pRK,
            });
        }
        return question;
    }

    private static string? Join(List<string>? text) => text is null ? null : string.Join(' ', text);

    private void SetContent(BaseContent target, DisplayArea? area, string imageSize, string actorName)
    {
        target._Text = Join(area?.pText);
        target._Texture = GetTexture(area?.pImage, imageSize);
        target._DisplayVOs = GetClips(area?.pVO, actorName);
    }

    private Texture? GetTexture(ImageList? images, string imageSize) =>
        mAssetBundle != null && images is not null && images.TryGetValue(imageSize, out string? file) && file.Length > 0
            ? mAssetBundle.Load<Texture>(file)
            : null;

    /// <summary>
    /// Files that don't load as a clip are dropped, so the list can be shorter than the speaker's
    /// file list, but it is never null.
    /// </summary>
    private List<AudioClip> GetClips(AudioList? voices, string actorName) =>
        mAssetBundle != null && voices is not null && voices.TryGetValue(actorName, out CmStringList? files)
            ? [.. files.Select(file => mAssetBundle.Load<AudioClip>(file)).OfType<AudioClip>()]
            : [];
}
