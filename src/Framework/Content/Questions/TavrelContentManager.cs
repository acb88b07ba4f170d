namespace Veltrix.Web;

/// <summary>Runs a question game: fetches its content, hands out the questions round by round and keeps the answers.</summary>
public partial class TavrelContentManager : Component
{
    /// <summary>Fills up each question's answers with repetitions to the numbers that the game asks for.</summary>
    public bool _AllowDuplicates;

    private UserQuestionResponse? mQuestionResponse;
    private Action<UserQuestionResponse?>? mOnContentLoaded;
    private bool mPreDownloadAssets = true;

    /// <summary>The game whose content is fetched.</summary>
    public static string pSelectedGameID { get; set; } = "";

    public Action? pOnRoundComplete { get; set; }

    public Action? pOnGameComplete { get; set; }

    /// <summary>The current question of the round; -1 before its first.</summary>
    public int pQuestionIndex { get; set; } = -1;

    public int pRoundIndex { get; set; }

    /// <summary>Whether the last question ended a round, as the game counts them.</summary>
    public bool IsRoundComplete => pQuestionIndex >= 0 && mQuestionResponse?.GameSetup is { QuestionsPerRound: not 0 } setup && (pQuestionIndex + 1) % setup.QuestionsPerRound == 0;

    /// <summary>Fetches the selected game's content; with all its pictures and sounds, if wanted, before it is reported.</summary>
    public void Init(Action<UserQuestionResponse?> onContentLoaded, bool preDownloadAssets)
    {
        mOnContentLoaded = onContentLoaded;
        mPreDownloadAssets = preDownloadAssets;
        pQuestionIndex = -1;
        pRoundIndex = 0;
        ContentService.GetUserQuestions(new UserQuestionRequest { GameID = pSelectedGameID }, ServiceEventHandler, null);
    }

    public bool IsRoundValid(int roundIndex) => FindRound(roundIndex) is not null;

    /// <summary>The next question of the round; none at its end, where the next round begins.</summary>
    public Question? GetQuestion()
    {
        if (FindRound(pRoundIndex) is not { } round)
        {
            return null;
        }
        pQuestionIndex++;
        if (pQuestionIndex < (round.Questions?.Count ?? 0))
        {
            return round.Questions![pQuestionIndex];
        }
        OnRoundComplete();
        return null;
    }

    public void OnRoundComplete()
    {
        pQuestionIndex = -1;
        pRoundIndex++;
        pOnRoundComplete?.Invoke();
        if (!IsRoundValid(pRoundIndex))
        {
            pOnGameComplete?.Invoke();
        }
    }

    public void ServiceEventHandler(string serviceType, ServiceEvent serviceEvent, float progress, object? result, object? userData)
    {
        if (!serviceEvent.IsFinal())
        {
            return;
        }
        if (serviceType == ContentService.GET_USER_QUESTION)
        {
            OnQuestions(serviceEvent, result as UserQuestionResponse);
        }
        else if (serviceType == ContentService.SET_USER_ANSWERS)
        {
            if (result is not UserQuestionAnswerResponse)
            {
                EngineLog.Info("Set Answers Failed");
            }
            if (userData is ServiceRequest caller)
            {
                caller._EventDelegate?.Invoke(serviceType, serviceEvent, progress, result, caller._UserData);
            }
        }
    }

    private Round? FindRound(int index) => index >= 0 && index < (mQuestionResponse?.Rounds?.Count ?? 0) ? mQuestionResponse!.Rounds![index] : null;

    private void OnQuestions(ServiceEvent serviceEvent, UserQuestionResponse? content)
    {
        if (serviceEvent == ServiceEvent.ERROR)
        {
            EngineLog.Info("Get Questions Failed");
            return;
        }
        mQuestionResponse = content;
        if (content is null)
        {
            VlxDebug.Log("UserQuestionResponse is Null!", 1);
        }
        else if (mPreDownloadAssets)
        {
            LoadAssets(CollectAllAssets(content), null);
        }
        else
        {
            ReportContent();
        }
    }

    private void ReportContent()
    {
        Action<UserQuestionResponse?>? onContentLoaded = mOnContentLoaded;
        mOnContentLoaded = null;
        onContentLoaded?.Invoke(mQuestionResponse);
    }
}
