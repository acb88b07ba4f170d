using System.Linq;

namespace Veltrix.Tutorials;

/// <summary>
/// Runs a tutorial step: applies its actions to screens and objects, and detects when it is done. This base class detects nothing;
/// its step ends when the player or a screen starts the next one.
/// </summary>
public partial class TutorialStepHandler
{
    /// <summary>Receives the progress of the step.</summary>
    public OnTutorialStepProgress? _StepProgressCallback;

    private readonly HashSet<string> mLoggedMissingNames = [];
    private TutorialStep mTutStep = new();
    private bool mIsStepCompleted;

    public TutorialStep pTutStep => mTutStep;

    /// <summary>Whether the step has ended for this handler.</summary>
    internal bool pIsFinished { get; private set; }

    /// <summary>Creates the handler for a step. For an unknown type, the handler waits for nothing.</summary>
    public static TutorialStepHandler InitTutorialStepHandler(TutorialStep step)
    {
        TutorialStepHandler handler = step._StepDetails._StepType switch
        {
            TutorialStepTypes.STEP_TYPE_UI_CLICK => new TutorialStepHandlerUiClick(),
            TutorialStepTypes.STEP_TYPE_GAMEOBJECT_CLICK => new TutorialStepHandlerObjectClick(),
            TutorialStepTypes.STEP_TYPE_PROXIMITY_CHECK => new TutorialStepHandlerProximity(),
            TutorialStepTypes.STEP_TYPE_TIMED_STEP => new TutorialStepHandlerTimed(),
            TutorialStepTypes.STEP_TYPE_ASYNC => new TutorialStepHandlerAsync(),
            TutorialStepTypes.STEP_TYPE_CUSTOM => new TutorialStepHandlerCustom(),
            _ => new TutorialStepHandler(),
        };
        handler.mTutStep = step;
        handler.SwitchBlinking(true);
        return handler;
    }

    public virtual void SetupTutorialStep()
    {
        ProcessInterface(mTutStep._Interfaces);
        ProcessPlayer(mTutStep._PlayerControls);
        ProcessGameObject(mTutStep._GameObjectControls);
    }

    /// <summary>Runs every frame. Applies the screen actions again, for screens that have opened or changed since.</summary>
    public virtual void StepUpdate() => ProcessInterface(mTutStep._Interfaces);

    public virtual void StepLateUpdate()
    {
    }

    public virtual void FinishTutorialStep()
    {
        ProcessInterface(mTutStep._StepEndInterfaces);
        ProcessPlayer(mTutStep._StepEndPlayerControls);
        ProcessGameObject(mTutStep._StepEndGameObjectControls);
        ProcessStepRewards();
    }

    /// <summary>Gives the player the rewards of the step: only once, and only when the step is left.</summary>
    public virtual void ProcessStepRewards()
    {
        if (!mIsStepCompleted || mTutStep.mIsRewarded)
        {
            return;
        }
        mTutStep.mIsRewarded = true;
        foreach (TutorialReward reward in mTutStep._StepRewards.Where(static reward => reward._Type == TutorialRewardTypes.GAME_CURRENCY))
        {
            Money.AddMoney(reward._Count, bForceUpdate: true);
        }
    }

    /// <summary>Does nothing: the game ignores these actions.</summary>
    public virtual void ProcessPlayer(TutorialPlayerActions[] actions)
    {
    }

    /// <summary>Ends the step, once. <paramref name="isLeft"/> is false if the step is only restarted.</summary>
    internal void Finish(bool isLeft)
    {
        if (!pIsFinished)
        {
            Release();
            mIsStepCompleted = isLeft;
            FinishTutorialStep();
        }
    }

    /// <summary>Removes all event handlers and callbacks.</summary>
    internal void Release()
    {
        pIsFinished = true;
        _StepProgressCallback = null;
        SwitchBlinking(false);
        mBlinkUI.Clear();
        mStartedActions.Clear();
        StopWatching();
    }

    protected virtual void StopWatching()
    {
    }

    /// <summary>Reports the progress of the step; without arguments, that it is done.</summary>
    protected void ReportProgress(float completed = 0f, float total = 0f) => _StepProgressCallback?.Invoke(completed, total);

    /// <summary>Finds an object by its name; a missing one is logged only once.</summary>
    protected SceneObject? FindObject(string name)
    {
        SceneObject? found = Finder.ByName(name);
        if (found == null && mLoggedMissingNames.Add(name))
        {
            VlxDebug.LogWarning($"Tutorial step {mTutStep._Name}: object {name} not found.");
        }
        return found;
    }
}
