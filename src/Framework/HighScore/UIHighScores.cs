using Veltrix.Ui;

namespace Veltrix.HighScore;

/// <summary>The best of a game: of all players, or of the user's friends.</summary>
public class UIHighScores : UI
{
    public UiScrollMenu _List;
    public UIToggleButton _TabEveryone;
    public UIToggleButton _TabFriends;

    /// <summary>Says why there are no rows.</summary>
    public UIWidget _Report;

    public UIButton _BtnRetry;

    /// <summary>The value that is listed when the game has brought none.</summary>
    public string _Key = "highscore";

    /// <summary>How many places are listed.</summary>
    public int _Count = 100;

    public LocaleString _LoadingText = new("Looking up the best...");
    public LocaleString _EmptyText = new("Nobody is listed yet. You could be the first!");
    public LocaleString _FailedText = new("The list could not be fetched.");

    /// <summary>The latest question; answers to older ones are let go.</summary>
    private object? mQuestion;

    private bool mIsFriendsOnly;

    /// <summary>Begins with a list; called once, when the screen was made.</summary>
    public void LaunchInterface(eLaunchPage page)
    {
        SetExclusive();
        mIsFriendsOnly = page is eLaunchPage.BUDDYSCORE or eLaunchPage.FBBUDDYSCORE;
        // The tabs take it over when they start.
        (_TabEveryone._Checked, _TabFriends._Checked) = (!mIsFriendsOnly, mIsFriendsOnly);
        Ask();
    }

    /// <summary>The score with which the screen was opened is in the lists now.</summary>
    public void OnScoreSent() => Ask();

    /// <summary>Shows a list as the service gives it.</summary>
    public void Show(GameDataSummary? scores)
    {
        mQuestion = null;
        GameData[] rows = scores?.GameDataList ?? [];
        _List.pSource = rows;
        Report(scores is null ? _FailedText : rows.Length == 0 ? _EmptyText : null, canRetry: scores is null);
    }

    protected override void OnInitialize()
    {
        base.OnInitialize();
        _List.pInitializeEvent.Add(static row => ((HighScoreRow)row).Show((GameData)row.pData!));
    }

    protected override void OnClick(UIWidget widget, PointerEvent eventData)
    {
        if (widget == _BackButton)
        {
            Dismiss();
            HighScores.OnInterfaceClosed();
        }
        else if (widget == _BtnRetry)
        {
            Ask();
        }
        else if (widget == _TabEveryone || widget == _TabFriends)
        {
            mIsFriendsOnly = widget == _TabFriends;
            Ask();
        }
    }

    private void Ask()
    {
        object question = new();
        mQuestion = question;
        _List.Clear();
        Report(_LoadingText, canRetry: false);
        HighScores game = HighScores.pInstance;
        HighScoreService.GetGameDataByGame(
            UserInfo.pInstance?.UserID ?? "",
            game.GameID,
            game.IsMultiPlayer,
            game.Difficulty,
            game.Level,
            HighScores.GetGameData(0)?.Name ?? _Key,
            _Count,
            ascendingOrder: false,
            score: null,
            buddyFilter: mIsFriendsOnly,
            OnScores,
            question);
    }

    private void OnScores(string method, ServiceEvent serviceEvent, float progress, object? result, object? question)
    {
        if (serviceEvent.IsFinal() && question == mQuestion && this != null)
        {
            Show(result as GameDataSummary);
        }
    }

    private void Report(LocaleString? text, bool canRetry)
    {
        _Report.pVisible = text is not null;
        _Report.pText = text?.GetLocalizedString() ?? "";
        _BtnRetry.pVisible = canRetry;
    }
}
