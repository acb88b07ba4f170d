using System.Linq;

namespace Veltrix.Content;

// Counts the answers of a round and reports the results to the server.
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
        ClearRound();
        mInRound = true;
    }

    /// <summary>Ends the round, reports the results and returns whether the lesson is mastered. Does nothing if the player left early.</summary>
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
            LessonDataLesson[] results =
            [
                .. mFailure.Select(static entry => MakeResult(entry, STATUS_WRONG)),
                .. mSuccess.Select(static entry => MakeResult(entry, STATUS_RIGHT)),
            ];
            UserService.SetLessonData(new LessonData { Lesson = results }, null, null);
        }
        return mMasteredLesson;
    }

    public void SetResultSuccess(ContentRK? rk) => mNumCorrect += CountAnswer(mSuccess, rk);

    public void SetResultFailure(ContentRK? rk) => CountAnswer(mFailure, rk);

    /// <summary>Marks the round as one that only shows the lesson. The lesson then counts as mastered, and no results are reported.</summary>
    public void SetResultExposed(ContentRK? rk) => mSetExposed = true;

    public int GetMinQuestionsPerRound() => ContentLessonData.pMinQuestionsPerRound;

    public bool GetLessonEverCompleted() => ContentLessonData.pPrevMastered;

    public bool GetLessonCompleted() => mMasteredLesson;

    public bool GetCurrRoundAchievedMasteryPct() => mMasteredLesson;

    /// <summary>Creates the result for a skill. The server expects the values of Level and SubLevelId swapped.</summary>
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

    /// <summary>Counts an answer and returns 1. Returns 0 outside a round, and for an answer without a key, which belongs to no skill.</summary>
    private int CountAnswer(OrderedDictionary<ContentRK, int> results, ContentRK? rk)
    {
        if (!mInRound || rk is null)
        {
            return 0;
        }
        results[rk] = results.GetValueOrDefault(rk) + 1;
        mNumAttempts++;
        return 1;
    }

    private void ClearRound()
    {
        mMasteredLesson = false;
        mSetExposed = false;
        mNumCorrect = 0;
        mNumAttempts = 0;
        mSuccess.Clear();
        mFailure.Clear();
    }
}
