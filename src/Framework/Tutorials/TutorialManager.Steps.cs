using Veltrix.Sounds;
using Veltrix.Ui;

namespace Veltrix.Tutorials;

public partial class TutorialManager
{
    private int mCurrentTutIndex;
    private TutorialStepHandler? mTutorialStepHandler;

    /// <summary>The current step; null before the first and after the last one.</summary>
    protected TutorialStep? pStep => mCurrentTutIndex >= 0 && mCurrentTutIndex < _TutSteps.Length ? _TutSteps[mCurrentTutIndex] : null;

    protected int pStepIndex => mCurrentTutIndex;

    public string? GetStepName() => pStep?._Name;

    /// <summary>Starts the current step, or restarts it if it is running.</summary>
    public virtual void StartTutorialStep()
    {
        if (mIsTutorialPaused)
        {
            return;
        }
        mIdleRepeatTimer = _IdleRepeatInterval;
        mCurrentTutIndex = Math.Max(0, mCurrentTutIndex);
        mCurrentTutDBIndex = mCurrentTutIndex;
        SoundChannel.StopPool(VOICE_POOL);
        if (pStep is null)
        {
            UICursorManager.SetCursor(ARROW, showHideSystemCursor: true);
            return;
        }
        mHasBegun = true;
        SetupTutorialStep();
        _StepStartedEvent?.Invoke(mCurrentTutIndex, GetStepName());
    }

    /// <summary>Ends the current step and starts the next one. After the last step the tutorial is complete.</summary>
    public virtual void StartNextTutorial()
    {
        if (mCurrentTutIndex >= _TutSteps.Length)
        {
            return;
        }
        _StepEndedEvent?.Invoke(mCurrentTutIndex, GetStepName(), tutQuit: false);
        mCurrentTutDBIndex = ++mCurrentTutIndex;
        CloseSkipDialog();
        MakeBoardNonModal();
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

    /// <summary>Starts the step with the given name, which can be an earlier one, a later one or the current one again.</summary>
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
            CloseSkipDialog();
            MakeBoardNonModal();
            StartTutorialStep();
        }
    }

    /// <summary>Starts the next step when the player has done what a step asks for. Does nothing if another step is running.</summary>
    public virtual void OnUserEventDone(int tutorialStep)
    {
        if (tutorialStep == mCurrentTutIndex)
        {
            StartNextTutorial();
        }
    }

    /// <summary>Starts the next step if the current one waits for this message.</summary>
    public virtual void TutorialManagerAsyncMessage(string message) => (mTutorialStepHandler as TutorialStepHandlerAsync)?.AsyncMessageRecieved(message);

    /// <summary>Called by a message when a scene object is clicked; passes the click on to the current step.</summary>
    public void OnClick(SceneObject clicked) => (mTutorialStepHandler as TutorialStepHandlerObjectClick)?.ObjectClicked(clicked);

    /// <summary>Disables all widgets of a screen if <paramref name="flag"/> is set, otherwise makes them interactive.</summary>
    public virtual void DisableOrEnableAllItems(UI? ui, bool flag)
    {
        if (ui != null)
        {
            ui.pChildWidgets.ForEach(widget => widget.pState = flag ? WidgetState.DISABLED : WidgetState.INTERACTIVE);
        }
    }

    /// <summary>Makes all screens that appear in the tutorial's steps interactive again.</summary>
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

    /// <summary>Called when a step starts; derived tutorials add their own actions here.</summary>
    protected virtual void SpecificTutorialActions()
    {
    }

    /// <summary>Ends the current step. <paramref name="isLeft"/> is false if it is only restarted; it gives no rewards then.</summary>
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
