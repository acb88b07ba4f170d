namespace Veltrix.Web;

/// <summary>Runs a question game: loads its content, returns the questions round by round and collects the answers.</summary>
public partial class TavrelContentManager : Component
{
    /// <summary>Whether answers are repeated until each question has as many as the game requires.</summary>
    public bool _AllowDuplicates;

    private UserQuestionResponse? mQuestionResponse;
    private Action<UserQuestionResponse?>? mOnContentLoaded;
    private bool mPreDownloadAssets = true;

    /// <summary>ID of the game whose content is loaded.</summary>
    public static string pSelectedGameID { get; set; } = "";

    public Action? pOnRoundComplete { get; set; }

    public Action? pOnGameComplete { get; set; }

    /// <summary>Index of the current question in the round; -1 before the first one.</summary>
    public int pQuestionIndex { get; set; } = -1;

    public int pRoundIndex { get; set; }

    /// <summary>Whether the last question ended a round, according to the game's settings.</summary>
    public bool IsRoundComplete =>
        pQuestionIndex >= 0 && mQuestionResponse?.GameSetup is { QuestionsPerRound: not 0 } setup && (pQuestionIndex + 1) % setup.QuestionsPerRound == 0;

    /// <summary>
    /// Loads the selected game's content. With <paramref name="preDownloadAssets"/>, all images and sounds are loaded before the
    /// callback is called. If there is no content or the request fails, the callback is not called.
    /// </summary>
    public void Init(Action<UserQuestionResponse?> onContentLoaded, bool preDownloadAssets)
    {
        mOnContentLoaded = onContentLoaded;
        mPreDownloadAssets = preDownloadAssets;
        pQuestionIndex = -1;
        pRoundIndex = 0;
        ContentService.GetUserQuestions(new UserQuestionRequest { GameID = pSelectedGameID }, ServiceEventHandler, null);
    }

    public bool IsRoundValid(int roundIndex) => FindRound(roundIndex) is not null;

    /// <summary>Returns the next question of the round. At the end of the round, starts the next one and returns null.</summary>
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
