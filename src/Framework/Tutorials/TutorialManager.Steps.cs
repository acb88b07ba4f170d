using Veltrix.Sounds;
using Veltrix.Ui;

namespace Veltrix.Tutorials;

public partial class TutorialManager
{
    private int mCurrentTutIndex;
    private TutorialStepHandler? mTutorialStepHandler;

    /// <summary>The present step; none before the first and after the last one.</summary>
    protected TutorialStep? pStep => mCurrentTutIndex >= 0 && mCurrentTutIndex < _TutSteps.Length ? _TutSteps[mCurrentTutIndex] : null;

    protected int pStepIndex => mCurrentTutIndex;

    public string? GetStepName() => pStep?._Name;

    /// <summary>Begins the present step, also when it is running already.</summary>
    public virtual void StartTutorialStep()
    {
        if (mIsTutorialPaused)
        {
            return;
        }
        mIdleRepeatTimer = _IdleRepeatInterval;
        mCurrentTutIndex = Math.Max(0, mCurrentTutIndex);
        mCurrentTutDBIndex = mCurrentTutIndex;
        SoundChannel.StopPool(VOICES);
        if (pStep is null)
        {
            UICursorManager.SetCursor(ARROW, showHideSystemCursor: true);
            return;
        }
        mHasBegun = true;
        SetupTutorialStep();
        _StepStartedEvent?.Invoke(mCurrentTutIndex, GetStepName());
    }

    /// <summary>Leaves the present step for the next one; after the last one the lesson is done.</summary>
    public virtual void StartNextTutorial()
    {
        if (mCurrentTutIndex >= _TutSteps.Length)
        {
            return;
        }
        _StepEndedEvent?.Invoke(mCurrentTutIndex, GetStepName(), tutQuit: false);
        mCurrentTutDBIndex = ++mCurrentTutIndex;
        RemoveQuestion();
        FreeBoard();
        if (pStep is not null)
        {
            StartTutorialStep();
            return;
        }
        mCompletedTutorial = true;
        if (mTutorialDB != null)
        {
            mTutorialDB.Exit();
        }
        else
        {
            Exit();
        }
    }

    /// <summary>Leaves the present step for one of a name, be it later or earlier; the present one begins anew.</summary>
    public void StartStep(string name)
    {
        int index = Array.FindIndex(_TutSteps, step => step._Name == name);
        if (index < 0)
        {
            VlxDebug.LogWarning($"{_TutIndexKeyName} has no step {name}.");
        }
        else if (index == mCurrentTutIndex + 1)
        {
            StartNextTutorial();
        }
        else
        {
            _StepEndedEvent?.Invoke(mCurrentTutIndex, GetStepName(), tutQuit: false);
            mCurrentTutDBIndex = mCurrentTutIndex = index;
            RemoveQuestion();
            FreeBoard();
            StartTutorialStep();
        }
    }

    /// <summary>Goes on when the player has done what a step asks, unless another one is running.</summary>
    public virtual void OnUserEventDone(int tutorialStep)
    {
        if (tutorialStep == mCurrentTutIndex)
        {
            StartNextTutorial();
        }
    }

    /// <summary>Goes on if the present step waits for this message.</summary>
    public virtual void TutorialManagerAsyncMessage(string message) => (mTutorialStepHandler as TutorialStepHandlerAsync)?.AsyncMessageRecieved(message);

    /// <summary>Scene objects that send their clicks here tell the present step.</summary>
    public void OnClick(SceneObject clicked) => (mTutorialStepHandler as TutorialStepHandlerObjectClick)?.ObjectClicked(clicked);

    public virtual void DisableOrEnableAllItems(UI? ui, bool flag)
    {
        if (ui != null)
        {
            ui.pChildWidgets.ForEach(widget => widget.pState = flag ? WidgetState.DISABLED : WidgetState.INTERACTIVE);
        }
    }

    /// <summary>Frees all screens that the lesson's steps have had to do with.</summary>
    public virtual void EnableAllItems()
    {
        foreach (TutorialStep step in _TutSteps)
        {
            foreach (TutorialInterface entry in step._Interfaces)
            {
                UI? screen = TutorialStepHandler.ResolveInterface(entry._Interface);
                if (screen != null)
                {
                    DisableOrEnableAllItems(screen, flag: false);
                    screen.pState = WidgetState.INTERACTIVE;
                }
            }
        }
    }

    protected virtual void SetupTutorialStep()
    {
        TutorialStep step = pStep!;
        FinishStep(isLeft: step != mTutorialStepHandler?.pTutStep);
        Save();
        mTutorialMsg = FormatText(step);
        PlayHelpVO();
        if (mTutorialDBObj != null)
        {
            ShowTutorialDB();
        }
        else
        {
            UICursorManager.SetCursor(ARROW, showHideSystemCursor: true);
        }
        mTutorialStepHandler = TutorialStepHandler.InitTutorialStepHandler(step);
        mTutorialStepHandler._StepProgressCallback += StepProgressCallback;
        mTutorialStepHandler.SetupTutorialStep();
        SpecificTutorialActions();
    }

    /// <summary>What a lesson of its own kind adds when a step begins.</summary>
    protected virtual void SpecificTutorialActions()
    {
    }

    /// <summary>Undoes what the present step has set up. One that begins anew is not left: it brings no reward yet.</summary>
    protected void FinishStep(bool isLeft) => mTutorialStepHandler?.Finish(isLeft);

    private void UpdateStep()
    {
        if (mTutorialStepHandler is { pIsFinished: false })
        {
            mTutorialStepHandler.StepUpdate();
        }
    }

    private void StepProgressCallback(float completed, float max)
    {
        if (completed >= max)
        {
            mTutorialStepHandler!._StepProgressCallback -= StepProgressCallback;
            StartNextTutorial();
        }
    }
}
