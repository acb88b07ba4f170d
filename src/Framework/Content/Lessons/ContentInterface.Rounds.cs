using System.Linq;

namespace Veltrix.Content;

// Rounds of questions, and what the services hear of them.
public partial class ContentInterface
{
    private const int STATUS_WRONG = 0;
    private const int STATUS_RIGHT = 1;

    private readonly OrderedDictionary<ContentRK, int> mSuccess = [];
    private readonly OrderedDictionary<ContentRK, int> mFailure = [];
    private bool mInRound;
    private double mNumCorrect;
    private double mNumAttempts;
    private bool mMasteredLesson;

    /// <summary>Whether the round only showed the lesson.</summary>
    private bool mSetExposed;

    public void BeginRound()
    {
        ForgetRound();
        mInRound = true;
    }

    /// <summary>Ends the round and reports it, unless the player left before its end; true when the lesson is mastered.</summary>
    public bool EndRound(bool completed)
    {
        if (!completed)
        {
            return false;
        }
        mInRound = false;
        mMasteredLesson = mSetExposed || (mNumAttempts > 0 && mNumCorrect / mNumAttempts * 100 >= ContentLessonData.pTargetMasteryPercentage);
        ContentLessonData.pCurMastered = mMasteredLesson;
        if (!mSetExposed)
        {
            LessonDataLesson[] results = [.. mFailure.Select(static entry => MakeResult(entry, STATUS_WRONG)), .. mSuccess.Select(static entry => MakeResult(entry, STATUS_RIGHT))];
            UserService.SetLessonData(new LessonData { Lesson = results }, null, null);
        }
        return mMasteredLesson;
    }

    public void SetResultSuccess(ContentRK? rk) => mNumCorrect += Count(mSuccess, rk);

    public void SetResultFailure(ContentRK? rk) => Count(mFailure, rk);

    /// <summary>Marks the round as one that only shows the lesson: it masters it, and nothing is reported.</summary>
    public void SetResultExposed(ContentRK? rk) => mSetExposed = true;

    public int GetMinQuestionsPerRound() => ContentLessonData.pMinQuestionsPerRound;

    public bool GetLessonEverCompleted() => ContentLessonData.pPrevMastered;

    public bool GetLessonCompleted() => mMasteredLesson;

    public bool GetCurrRoundAchievedMasteryPct() => mMasteredLesson;

    /// <summary>The services take the two levels the other way round.</summary>
    private static LessonDataLesson MakeResult(KeyValuePair<ContentRK, int> answers, int status) => new()
    {
        ActivityId = ContentLessonData.pActivityID,
        LessonId = ContentLessonData.pLessonID,
        SkillAddress = answers.Key.pSkillAddress,
        Level = (int)answers.Key.pSubLevelID,
        SubLevelId = (int)answers.Key.pLevel,
        NumQuestions = answers.Value,
        Status = status,
    };

    /// <summary>Counts an answer within a round. One without a key belongs to no skill.</summary>
    private int Count(OrderedDictionary<ContentRK, int> results, ContentRK? rk)
    {
        if (!mInRound || rk is null)
        {
            return 0;
        }
        results[rk] = results.GetValueOrDefault(rk) + 1;
        mNumAttempts++;
        return 1;
    }

    private void ForgetRound()
    {
        mMasteredLesson = false;
        mSetExposed = false;
        mNumCorrect = 0;
        mNumAttempts = 0;
        mSuccess.Clear();
        mFailure.Clear();
    }
}
