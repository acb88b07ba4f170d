using System.Globalization;
using Veltrix.Ui;

namespace Veltrix.Tutorials;

// The tutorial's texts are shown on a board, a kind of dialog. The player can page back to earlier texts, and is asked before the
// tutorial is skipped.
public partial class TutorialManager
{
    private const string COIN_REWARD = "{{CoinReward}}";
    private const string SKIP_DIALOG = "PfUIGenericDBSm";

    private static readonly Color Transparent = Color.White.WithAlpha(0f);

    private SceneObject? mTutorialDBObj;
    private UITutorialMessageDB? mTutorialDB;
    private UIGenericDB? mUiGenericDBObj;
    private bool mDownloadError;
    private string mTutorialMsg = "";

    /// <summary>Index of the step whose text is shown; lower than the current step while the player pages back.</summary>
    private int mCurrentTutDBIndex;

    /// <summary>The board, or null while there is no text to show.</summary>
    protected UITutorialMessageDB? pBoard => mTutorialDB;

    /// <summary>Gets the board's prefab from a bundle that has been loaded.</summary>
    public void OnTutorialDBReady(string inURL, ResourceLoadEvent inEvent, float inProgress, object? inObject)
    {
        if (inEvent == ResourceLoadEvent.ERROR)
        {
            mDownloadError = true;
        }
        else if (inEvent == ResourceLoadEvent.COMPLETE)
        {
            SetBoardTemplate(ResourceManager.LoadAssetFromBundle(_TutorialDBRes, typeof(SceneObject)) as SceneObject);
        }
    }

    public void SetTutorialBoardVisible(bool isVisible)
    {
        if (mTutorialDB != null)
        {
            mTutorialDB.Show(isVisible);
        }
    }

    public void SetTutorialBoardInteractive(bool isInteractive)
    {
        if (mTutorialDB != null)
        {
            mTutorialDB.pState = isInteractive ? WidgetState.INTERACTIVE : WidgetState.NOT_INTERACTIVE;
        }
    }

    /// <summary>Called by the board's button: pages forward through earlier texts, then starts the next step.</summary>
    public void OnNextButtonClicked()
    {
        if (mCurrentTutDBIndex == mCurrentTutIndex)
        {
            StartNextTutorial();
        }
        else
        {
            TurnPage(1);
        }
    }

    public void OnBackButtonClicked() => TurnPage(-1);

    /// <summary>Called when the board has closed; ends the tutorial.</summary>
    public virtual void OnGenericInfoBoxExit()
    {
        if (pStep is not null)
        {
            _StepEndedEvent?.Invoke(mCurrentTutIndex, GetStepName(), tutQuit: false);
        }
        mCurrentTutDBIndex = ++mCurrentTutIndex;
        Exit();
    }

    /// <summary>Called when the player wants to close the board; asks whether to skip the tutorial.</summary>
    public virtual void OnGenericInfoBoxExitInit()
    {
        if (TutorialComplete())
        {
            mTutorialDB!.Exit();
            return;
        }
        if (ResourceManager.LoadAssetFromResources(SKIP_DIALOG, typeof(SceneObject)) is not SceneObject template)
        {
            return;
        }
        SetTutorialBoardVisible(false);
        mUiGenericDBObj = Instantiate(template).Get<UIGenericDB>()!;
        mUiGenericDBObj.SetMessage(Owner, nameof(OnShowDialogYes), nameof(OnShowDialogNo), "", "");
        mUiGenericDBObj.SetButtonVisibility(yes: true, no: true, ok: false, close: false);
        mUiGenericDBObj.SetTextByID(_CloseMessage._ID, _CloseMessage._Text, interactive: false);
        mUiGenericDBObj.SetExclusive(Transparent);
    }

    public void OnShowDialogYes()
    {
        mCompletedTutorial = true;
        CloseSkipDialog();
        _StepEndedEvent?.Invoke(mCurrentTutIndex, GetStepName(), tutQuit: false);
        Exit();
        // A derived tutorial can override Exit and keep the board.
        MakeBoardNonModal();
    }

    public void OnShowDialogNo()
    {
        CloseSkipDialog();
        ShowTutorialDB();
    }

    protected virtual string? GetFormattedStepText(LocaleString text) => text.GetLocalizedString();

    /// <summary>Whether the player can page back to the text of an earlier step.</summary>
    protected virtual bool CanPageBackTo(TutorialStep step) => step._StepText.GetLocalizedString().Length > 0;

    /// <summary>Sets the board's buttons and the animation of its guide.</summary>
    protected virtual void SetTutDBButtonStates(UITutorialMessageDB board)
    {
        TutorialStep shownStep = _TutSteps[mCurrentTutDBIndex];
        bool hasButtons = !pStep!._DisableBoardButtons;
        bool hasNext = mCurrentTutDBIndex < _TutSteps.Length - 1;
        bool hasBack = Array.Exists(_TutSteps[..mCurrentTutDBIndex], CanPageBackTo);
        board.SetButtonsActive(
            hasButtons && hasNext, hasButtons && hasBack, inBtnYes: false, inBtnNo: false, hasButtons && !hasNext, shownStep._CanSkipStep, shownStep._IconName);
        board.SetInteractiveNextBackBtns(hasButtons, !hasButtons || hasNext, !hasButtons || hasBack);
    }

    private void SetBoardTemplate(SceneObject? template)
    {
        mTutorialDBObj = template;
        if (template == null)
        {
            VlxDebug.LogError("The tutorial's text box could not be loaded: " + _TutorialDBRes);
        }
        else
        {
            CanPlayTutorial();
        }
    }

    private string FormatText(TutorialStep step)
    {
        int coins = step._StepRewards.Length > 0 ? step._StepRewards[0]._Count : 0;
        return GetFormattedStepText(step._StepText)?.Replace(COIN_REWARD, coins.ToString(CultureInfo.InvariantCulture), StringComparison.Ordinal) ?? "";
    }

    private void ShowTutorialDB()
    {
        UICursorManager.SetCursor(ARROW, showHideSystemCursor: true);
        OnTutorialDialogShowEvent?.Invoke(true);
        bool isNew = mTutorialDB == null;
        if (isNew)
        {
            if (mTutorialMsg.Length == 0)
            {
                // No board is created without a text, because SetText also sets the object that is notified when the board closes.
                return;
            }
            SceneObject boardObject = Instantiate(mTutorialDBObj!);
            boardObject.Name = mTutorialDBObj!.Name;
            mTutorialDB = boardObject.Get<UITutorialMessageDB>()!;
        }
        UITutorialMessageDB board = mTutorialDB!;
        if (mTutorialMsg.Length == 0)
        {
            board.Show(false);
            MakeBoardNonModal();
            return;
        }
        board.SetText(Owner, _TutorialDBHeader.GetLocalizedString(), mTutorialMsg);
        Rect boardPosition = _TutSteps[mCurrentTutDBIndex]._BoardPosition;
        if (boardPosition.X != 0f || boardPosition.Y != 0f)
        {
            board.SetPosition(boardPosition.X, boardPosition.Y, isNew ? 1 : 0);
        }
        else
        {
            board.SetPosition(_TutorialBoardPos.X, _TutorialBoardPos.Y, 0);
        }
        board.pInitMessageBeforeExit = true;
        SetTutDBButtonStates(board);
        board.Show(true);
        if (mCurrentTutDBIndex == mCurrentTutIndex && pStep!.pIsInteractive)
        {
            board.SetInteractiveNextBackBtns(false);
            MakeBoardNonModal();
        }
        else
        {
            board.SetExclusive(Transparent);
        }
    }

    /// <summary>Shows the nearest text before (-1) or after (1) the shown one, but none after that of the current step.</summary>
    private void TurnPage(int direction)
    {
        int index = mCurrentTutDBIndex;
        string text = "";
        while (text.Length == 0 && index + direction >= 0 && index + direction <= mCurrentTutIndex)
        {
            index += direction;
            text = index == mCurrentTutIndex || CanPageBackTo(_TutSteps[index]) ? FormatText(_TutSteps[index]) : "";
        }
        if (text.Length > 0)
        {
            mCurrentTutDBIndex = index;
            mTutorialMsg = text;
            ShowTutorialDB();
        }
    }

    /// <summary>Lets the player use the screens below the board.</summary>
    private void MakeBoardNonModal()
    {
        if (mTutorialDB != null && mTutorialDB.Get<ImageElement>() != null)
        {
            mTutorialDB.RemoveExclusive();
        }
    }

    private void RemoveBoard()
    {
        CloseSkipDialog();
        if (mTutorialDB != null)
        {
            mTutorialDB.Dismiss();
        }
        mTutorialDB = null;
        mTutorialMsg = "";
    }

    private void CloseSkipDialog()
    {
        if (mUiGenericDBObj != null)
        {
            mUiGenericDBObj.Dismiss();
            mUiGenericDBObj = null;
        }
    }
}
