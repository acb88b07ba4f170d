namespace Veltrix.FirstUse;

/// <summary>
/// Guides new users through steps, each of which is shown once. The object outlives scene changes and is destroyed when all steps are
/// done. A second manager that is created meanwhile is destroyed.
/// </summary>
public partial class FUEManager : VlxBehaviour
{
    public FUEStep[] _FUESteps = [];

    private static FUEManager? mInstance;

    private int mCurrentStepIndex;
    private int mCurrentSubStepIndex;
    private bool mInitialized;
    private bool mStepStarted;

    public static FUEManager? pInstance => mInstance == null ? null : mInstance;

    /// <summary>Whether all steps are done.</summary>
    public static bool pIsComplete { get; private set; }

    /// <summary>Whether it is known which steps are already done.</summary>
    public static bool pReady { get; private set; }

    /// <summary>Called when all steps are done.</summary>
    public Action? pOnFUEComplete { get; set; }

    public FUEStep pCurrentStep => _FUESteps[mCurrentStepIndex];

    public FUESubStep pCurrentSubStep => pCurrentStep._SubStep[mCurrentSubStepIndex];

    /// <summary>Completes the current part of a step; returns false if no step is shown.</summary>
    public static bool OnStepComplete()
    {
        if (mInstance == null || !mInstance.mStepStarted)
        {
            return false;
        }
        mInstance.CompleteSubStep();
        return true;
    }

    /// <summary>Begins the next step that is not done yet.</summary>
    public void StartStep()
    {
        mStepStarted = true;
        int nextIndex = Array.FindIndex(_FUESteps, mCurrentStepIndex, static step => !IsDone(step));
        if (nextIndex >= 0)
        {
            mCurrentSubStepIndex = nextIndex == mCurrentStepIndex ? mCurrentSubStepIndex : 0;
            mCurrentStepIndex = nextIndex;
            RunSubStep();
        }
        else
        {
            End();
        }
    }

    /// <summary>Returns whether the user's tutorial progress is loaded. The first time it is, also ends the introduction if all steps are done.</summary>
    public virtual bool CheckReady()
    {
        if (!UserState.pIsReady)
        {
            return false;
        }
        if (!mInitialized)
        {
            mInitialized = true;
            pIsComplete = Array.TrueForAll(_FUESteps, IsDone);
            if (pIsComplete)
            {
                End();
            }
        }
        return true;
    }

    protected override void OnCreated()
    {
        base.OnCreated();
        if (mInstance != null)
        {
            Destroy(Owner);
            return;
        }
        mInstance = this;
        Runtime.Current.Scenes.KeepOnSceneChange(Owner);
        pIsComplete = false;
        pReady = false;
    }

    protected override void OnFrame()
    {
        base.OnFrame();
        if (!pReady)
        {
            pReady = CheckReady();
        }
        else if (!pIsComplete && !mStepStarted)
        {
            StartStep();
        }
    }

    protected override void OnDestroyed()
    {
        base.OnDestroyed();
        if (ReferenceEquals(mInstance, this))
        {
            mInstance = null;
        }
    }

    /// <summary>A step without an id can't be stored as done, so it never is.</summary>
    private static bool IsDone(FUEStep step) => step._Id.Length > 0 && UserState.TutorialComplete(step._Id);

    private void CompleteSubStep()
    {
        if (mCurrentSubStepIndex + 1 < pCurrentStep._SubStep.Length)
        {
            mCurrentSubStepIndex++;
            RunSubStep();
            return;
        }
        if (pCurrentStep._Id.Length > 0)
        {
            UserState.AddTutorial(pCurrentStep._Id);
        }
        if (mCurrentStepIndex + 1 == _FUESteps.Length)
        {
            End();
            return;
        }
        mCurrentStepIndex++;
        mCurrentSubStepIndex = 0;
        StartStep();
    }

    private void End()
    {
        mRunNumber++;
        Action? callbacks = pOnFUEComplete;
        pOnFUEComplete = null;
        mStepStarted = false;
        callbacks?.Invoke();
        pIsComplete = true;
        Destroy(Owner);
    }
}
