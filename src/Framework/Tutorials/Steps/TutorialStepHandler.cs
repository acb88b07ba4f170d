using System.Linq;

namespace Veltrix.Tutorials;

/// <summary>
/// Belongs to a step while it runs: does to screens and objects what the step says, and watches for its end. This one
/// watches for nothing: its step ends when the player or a screen leads on.
/// </summary>
public partial class TutorialStepHandler
{
    /// <summary>Told how far the step is.</summary>
    public OnTutorialStepProgress? _StepProgressCallback;

    private readonly HashSet<string> mMissing = [];
    private TutorialStep mTutStep = new();
    private bool mIsLeft;

    public TutorialStep pTutStep => mTutStep;

    /// <summary>The step has ended for this handler.</summary>
    internal bool pIsFinished { get; private set; }

    /// <summary>The handler for a step. A kind that is not known here asks for nothing.</summary>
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

    /// <summary>Runs every frame. What the step does to screens also holds for those that have come or changed since.</summary>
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

    /// <summary>Pays what the step brings: once, and not before it is left.</summary>
    public virtual void ProcessStepRewards()
    {
        if (!mIsLeft || mTutStep.mIsPaid)
        {
            return;
        }
        mTutStep.mIsPaid = true;
        foreach (TutorialReward reward in mTutStep._StepRewards.Where(static reward => reward._Type == TutorialRewardTypes.GAME_CURRENCY))
        {
            Money.AddMoney(reward._Count, bForceUpdate: true);
        }
    }

    /// <summary>Nothing in the game obeys these actions.</summary>
    public virtual void ProcessPlayer(TutorialPlayerActions[] actions)
    {
    }

    /// <summary>Ends the step, once. One that is not left begins anew.</summary>
    internal void Finish(bool isLeft)
    {
        if (!pIsFinished)
        {
            Release();
            mIsLeft = isLeft;
            FinishTutorialStep();
        }
    }

    /// <summary>Lets go of all that the handler listens to.</summary>
    internal void Release()
    {
        pIsFinished = true;
        _StepProgressCallback = null;
        SwitchBlinking(false);
        mBlinkUI.Clear();
        mStarted.Clear();
        StopWatching();
    }

    protected virtual void StopWatching()
    {
    }

    protected void Report(float completed = 0f, float total = 0f) => _StepProgressCallback?.Invoke(completed, total);

    /// <summary>An object by its name. One that isn't there is told of once.</summary>
    protected SceneObject? FindObject(string name)
    {
        SceneObject? found = Finder.ByName(name);
        if (found == null && mMissing.Add(name))
        {
            VlxDebug.LogWarning($"Tutorial step {mTutStep._Name}: there is no object {name}.");
        }
        return found;
    }
}
