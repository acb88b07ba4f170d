using Veltrix.Ui;

namespace Veltrix.HighScore;

/// <summary>The high score screen, with the scores of all players or of the user's friends.</summary>
public class UIHighScores : UI
{
    public UiScrollMenu _List;
    public UIToggleButton _TabEveryone;
    public UIToggleButton _TabFriends;

    /// <summary>Shows why there are no rows: loading, empty or failed.</summary>
    public UIWidget _Report;

    public UIButton _BtnRetry;

    /// <summary>The value that is listed if the game has added none.</summary>
    public string _Key = "highscore";

    /// <summary>Maximum number of rows.</summary>
    public int _Count = 100;

    public LocaleString _LoadingText = new("Looking up the best...");
    public LocaleString _EmptyText = new("Nobody is listed yet. You could be the first!");
    public LocaleString _FailedText = new("The list couldn't be fetched.");

    /// <summary>Identifies the latest request; responses to older ones are ignored.</summary>
    private object? mLatestRequest;

    private bool mIsFriendsOnly;

    /// <summary>Called once when the screen was created; opens it with this list.</summary>
    public void LaunchInterface(eLaunchPage page)
    {
        SetExclusive();
        mIsFriendsOnly = page is eLaunchPage.BUDDYSCORE or eLaunchPage.FBBUDDYSCORE;
        // The tabs use these values when they start.
        (_TabEveryone._Checked, _TabFriends._Checked) = (!mIsFriendsOnly, mIsFriendsOnly);
        LoadScores();
    }

    /// <summary>Called when the new score is saved; reloads the list.</summary>
    public void OnScoreSent() => LoadScores();

    /// <summary>Shows a list from the web service; null means that loading failed.</summary>
    public void Show(GameDataSummary? scores)
    {
        mLatestRequest = null;
        GameData[] rows = scores?.GameDataList ?? [];
        _List.pSource = rows;
        ShowStatus(scores is null ? _FailedText : rows.Length == 0 ? _EmptyText : null, canRetry: scores is null);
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
            LoadScores();
        }
        else if (widget == _TabEveryone || widget == _TabFriends)
        {
            mIsFriendsOnly = widget == _TabFriends;
            LoadScores();
        }
    }

    private void LoadScores()
    {
        object request = new();
        mLatestRequest = request;
        _List.Clear();
        ShowStatus(_LoadingText, canRetry: false);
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
            request);
    }

    private void OnScores(string method, ServiceEvent serviceEvent, float progress, object? result, object? request)
    {
        if (serviceEvent.IsFinal() && request == mLatestRequest && this != null)
        {
            Show(result as GameDataSummary);
        }
    }

    private void ShowStatus(LocaleString? text, bool canRetry)
    {
        _Report.pVisible = text is not null;
        _Report.pText = text?.GetLocalizedString() ?? "";
        _BtnRetry.pVisible = canRetry;
    }
}
