using Veltrix.Inputs;
using Veltrix.Tutorials;
using Veltrix.Ui;

namespace Veltrix.Pet;

// Tutorials about riding and about a pet's meters.
public partial class SanctuaryManager
{
    /// <summary>Starts the riding tutorial if the pet is a teen; removes it if it isn't, or if the player has already completed it.</summary>
    public void PlayMountTutorial()
    {
        if (_MountTutorial == null)
        {
            return;
        }
        if (mCurPetData?.pStage != RaisedPetStage.TEEN || _MountTutorial.TutorialComplete())
        {
            Destroy(_MountTutorial);
            _MountTutorial = null;
            return;
        }
        PauseAvatar();
        _MountTutorial._StepStartedEvent += OnMountStepStarted;
        _MountTutorial._WaitEnd += OnMountTutorialEnded;
        _MountTutorial.ShowTutorial();
    }

    /// <summary>Creates the riding tutorial that was loaded, and starts it.</summary>
    public void OnMountTutorialReady(string inURL, ResourceLoadEvent inEvent, float inProgress, object? inObject, object? inUserData)
    {
        if (inEvent != ResourceLoadEvent.COMPLETE || inObject is not SceneObject template || this == null)
        {
            return;
        }
        UICursorManager.SetCursor(DEFAULT_CURSOR, true);
        SceneObject tutorial = Instantiate(template);
        tutorial.Name = inURL.Split('/')[^1];
        _MountTutorial = tutorial.Get<TutorialManager>();
        if (pInstance != null)
        {
            pInstance._MountTutorial = _MountTutorial;
        }
        PlayMountTutorial();
    }

    /// <summary>Explains the pet display when the current task is one that needs it.</summary>
    public void PlayNeedMeterTutorial(TutorialManager? mTutorial, int[] mTaskList, int mTaskID)
    {
        if (mTutorial == null || mTutorial.TutorialComplete() || !mTaskList.Contains(mTaskID))
        {
            return;
        }
        PauseAvatar();
        if (pPetMeter != null)
        {
            pPetMeter.DetachFromToolbar();
        }
        mTutorial._WaitEnd += OnMeterTutorialEnded;
        mTutorial.ShowTutorial();
    }

    private void OnMountStepStarted(int stepIdx, string? stepName)
    {
        if (IsLastStep(_MountTutorial, stepIdx))
        {
            _MountTutorial!._StepStartedEvent -= OnMountStepStarted;
            VlxInput.pInstance.EnableInputType(MOUNT, InputType.ALL, true);
            VlxInput.pInstance.EnableInputType(JUMP, InputType.ALL, false);
        }
    }

    /// <summary>Enables jumping and walking again, even if the player leaves the tutorial early.</summary>
    private void OnMountTutorialEnded()
    {
        VlxInput.pInstance.EnableInputType(JUMP, InputType.ALL, true);
        EnableAvatar();
    }

    private void OnMeterTutorialEnded()
    {
        EnableAvatar();
        if (pPetMeter != null)
        {
            pPetMeter.AttachToToolbar();
        }
    }

    private static bool IsLastStep(TutorialManager? tutorial, int step) => tutorial != null && step == tutorial._TutSteps.Length - 1;
}

/// <summary>Tutorial about the pet's health; the avatar can't move until it has been shown.</summary>
public class PetWeaponTutorial : TutorialManager
{
    private const string HEALTH = "ShowHealth", POINTING = "Play";

    /// <summary>Arrow that points at what is explained.</summary>
    [RunTime]
    public UIWidget? mPointerArrow;

    public override void ShowTutorial()
    {
        _StepStartedEvent -= OnStepStart;
        _StepEndedEvent -= OnStepEnd;
        _StepStartedEvent += OnStepStart;
        _StepEndedEvent += OnStepEnd;
        _WaitEnd -= OnTutorialEnded;
        _WaitEnd += OnTutorialEnded;
        AvAvatar.pInputEnabled = false;
        base.ShowTutorial();
    }

    public void OnStepStart(int stepIdx, string? stepName)
    {
        if (mPointerArrow != null)
        {
            mPointerArrow.pVisible = true;
            if (mPointerArrow.pAnim2D != null)
            {
                mPointerArrow.pAnim2D.Play(POINTING);
            }
        }
    }

    public void OnStepEnd(int stepIdx, string? stepName, bool tutQuit)
    {
        UIBase.SetVisible(mPointerArrow, false);
        AvAvatar.pInputEnabled |= tutQuit || stepName == HEALTH;
    }

    protected override void OnDestroyed()
    {
        base.OnDestroyed();
        if (IsShowingTutorial())
        {
            OnTutorialEnded();
        }
    }

    /// <summary>Lets the avatar move again, in case the tutorial has ended before the health was shown.</summary>
    private static void OnTutorialEnded() => AvAvatar.pInputEnabled = true;
}
