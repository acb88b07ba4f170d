using System.Globalization;
using Veltrix.Ui;

namespace Veltrix.Tutorials;

// What is said stands on a board. The player can page back to what was said before, and be asked whether to skip the lesson.
public partial class TutorialManager
{
    private const string COIN_REWARD = "{{CoinReward}}";
    private const string QUESTION = "PfUIGenericDBSm";

    private static readonly Color Unseen = Color.White.WithAlpha(0f);

    private SceneObject? mTutorialDBObj;
    private UITutorialMessageDB? mTutorialDB;
    private UIGenericDB? mUiGenericDBObj;
    private bool mDownloadError;
    private string mTutorialMsg = "";

    /// <summary>The step whose text the board shows: an earlier one while the player pages back.</summary>
    private int mCurrentTutDBIndex;

    /// <summary>The board, as long as there is something to say.</summary>
    protected UITutorialMessageDB? pBoard => mTutorialDB;

    /// <summary>Takes the board from a bundle that has arrived.</summary>
    public void OnTutorialDBReady(string inURL, ResourceLoadEvent inEvent, float inProgress, object? inObject)
    {
        if (inEvent == ResourceLoadEvent.ERROR)
        {
            mDownloadError = true;
        }
        else if (inEvent == ResourceLoadEvent.COMPLETE)
        {
            TakeBoard(ResourceManager.LoadAssetFromBundle(_TutorialDBRes, typeof(SceneObject)) as SceneObject);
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

    /// <summary>The board's button that leads on: through what was said before, and then to the next step.</summary>
    public void OnNextButtonClicked()
    {
        if (mCurrentTutDBIndex == mCurrentTutIndex)
        {
            StartNextTutorial();
        }
        else
        {
            Page(1);
        }
    }

    public void OnBackButtonClicked() => Page(-1);

    /// <summary>The board has closed, and the lesson with it.</summary>
    public virtual void OnGenericInfoBoxExit()
    {
        if (pStep is not null)
        {
            _StepEndedEvent?.Invoke(mCurrentTutIndex, GetStepName(), tutQuit: false);
        }
        mCurrentTutDBIndex = ++mCurrentTutIndex;
        Exit();
    }

    /// <summary>The player wants to close the board: asks whether to skip the lesson.</summary>
    public virtual void OnGenericInfoBoxExitInit()
    {
        if (TutorialComplete())
        {
            mTutorialDB!.Exit();
            return;
        }
        if (ResourceManager.LoadAssetFromResources(QUESTION, typeof(SceneObject)) is not SceneObject template)
        {
            return;
        }
        SetTutorialBoardVisible(false);
        mUiGenericDBObj = Instantiate(template).Get<UIGenericDB>()!;
        mUiGenericDBObj.SetMessage(Owner, nameof(OnShowDialogYes), nameof(OnShowDialogNo), "", "");
        mUiGenericDBObj.SetButtonVisibility(yes: true, no: true, ok: false, close: false);
        mUiGenericDBObj.SetTextByID(_CloseMessage._ID, _CloseMessage._Text, interactive: false);
        mUiGenericDBObj.SetExclusive(Unseen);
    }

    public void OnShowDialogYes()
    {
        mCompletedTutorial = true;
        RemoveQuestion();
        _StepEndedEvent?.Invoke(mCurrentTutIndex, GetStepName(), tutQuit: false);
        Exit();
        FreeBoard();
    }

    public void OnShowDialogNo()
    {
        RemoveQuestion();
        ShowTutorialDB();
    }

    protected virtual string? GetFormattedStepText(LocaleString text) => text.GetLocalizedString();

    /// <summary>Whether the player can page back to what was said in an earlier step.</summary>
    protected virtual bool CanReadAgain(TutorialStep step) => step._StepText.GetLocalizedString().Length > 0;

    /// <summary>Chooses the board's buttons and the guide's mood.</summary>
    protected virtual void SetTutDBButtonStates(UITutorialMessageDB board)
    {
        TutorialStep shown = _TutSteps[mCurrentTutDBIndex];
        bool hasButtons = !pStep!._DisableBoardButtons;
        bool hasNext = mCurrentTutDBIndex < _TutSteps.Length - 1;
        bool hasBack = Array.Exists(_TutSteps[..mCurrentTutDBIndex], CanReadAgain);
        board.SetButtonsActive(hasButtons && hasNext, hasButtons && hasBack, inBtnYes: false, inBtnNo: false, hasButtons && !hasNext, shown._CanSkipStep, shown._IconName);
        board.SetInteractiveNextBackBtns(hasButtons, !hasButtons || hasNext, !hasButtons || hasBack);
    }

    private void TakeBoard(SceneObject? template)
    {
        mTutorialDBObj = template;
        if (template == null)
        {
            VlxDebug.LogError("The board of the tutorial is missing: " + _TutorialDBRes);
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
                // A board that has never spoken has nobody to tell when it closes.
                return;
            }
            SceneObject made = Instantiate(mTutorialDBObj!);
            made.Name = mTutorialDBObj!.Name;
            mTutorialDB = made.Get<UITutorialMessageDB>()!;
        }
        UITutorialMessageDB board = mTutorialDB!;
        if (mTutorialMsg.Length == 0)
        {
            board.Show(false);
            FreeBoard();
            return;
        }
        board.SetText(Owner, _TutorialDBHeader.GetLocalizedString(), mTutorialMsg);
        Rect place = _TutSteps[mCurrentTutDBIndex]._BoardPosition;
        if (place.X != 0f || place.Y != 0f)
        {
            board.SetPosition(place.X, place.Y, isNew ? 1 : 0);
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
            FreeBoard();
        }
        else
        {
            board.SetExclusive(Unseen);
        }
    }

    /// <summary>Shows the nearest text in a direction, no further than the present step.</summary>
    private void Page(int direction)
    {
        int index = mCurrentTutDBIndex;
        string text = "";
        while (text.Length == 0 && index + direction >= 0 && index + direction <= mCurrentTutIndex)
        {
            index += direction;
            text = index == mCurrentTutIndex || CanReadAgain(_TutSteps[index]) ? FormatText(_TutSteps[index]) : "";
        }
        if (text.Length > 0)
        {
            mCurrentTutDBIndex = index;
            mTutorialMsg = text;
            ShowTutorialDB();
        }
    }

    /// <summary>Lets the player use the screens below the board.</summary>
    private void FreeBoard()
    {
        if (mTutorialDB != null && mTutorialDB.Get<ImageElement>() != null)
        {
            mTutorialDB.RemoveExclusive();
        }
    }

    private void RemoveBoard()
    {
        RemoveQuestion();
        if (mTutorialDB != null)
        {
            mTutorialDB.Dismiss();
        }
        mTutorialDB = null;
        mTutorialMsg = "";
    }

    private void RemoveQuestion()
    {
        if (mUiGenericDBObj != null)
        {
            mUiGenericDBObj.Dismiss();
            mUiGenericDBObj = null;
        }
    }
}
