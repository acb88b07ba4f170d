using System.Linq;
using Veltrix.Inputs;
using Veltrix.Tutorials;
using Veltrix.Ui;

namespace Veltrix.Pet;

// The lessons on riding and on the meters of a pet.
public partial class SanctuaryManager
{
    /// <summary>Teaches how to ride, once the pet is old enough.</summary>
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
        _MountTutorial._WaitEnd += OnMountLessonOver;
        _MountTutorial.ShowTutorial();
    }

    /// <summary>Takes a lesson on riding that was loaded, and begins it.</summary>
    public void OnMountTutorialReady(string inURL, ResourceLoadEvent inEvent, float inProgress, object? inObject, object? inUserData)
    {
        if (inEvent != ResourceLoadEvent.COMPLETE || inObject is not SceneObject template || this == null)
        {
            return;
        }
        UICursorManager.SetCursor(FREE, true);
        SceneObject lesson = Instantiate(template);
        lesson.Name = inURL.Split('/')[^1];
        _MountTutorial = lesson.Get<TutorialManager>();
        if (pInstance != null)
        {
            pInstance._MountTutorial = _MountTutorial;
        }
        PlayMountTutorial();
    }

    /// <summary>Explains the display in the corner when a task is due that needs it.</summary>
    public void PlayNeedMeterTutorial(TutorialManager? mTutorial, int[] mTaskList, int mTaskID)
    {
        if (mTutorial == null || mTutorial.TutorialComplete())
        {
            return;
        }
        foreach (int _ in mTaskList.Where(task => task == mTaskID))
        {
            PauseAvatar();
            if (pPetMeter != null)
            {
                pPetMeter.DetachFromToolbar();
            }
            mTutorial._WaitEnd += OnMeterLessonOver;
            mTutorial.ShowTutorial();
        }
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

    /// <summary>Also who leaves the lesson early can jump and walk again.</summary>
    private void OnMountLessonOver()
    {
        VlxInput.pInstance.EnableInputType(JUMP, InputType.ALL, true);
        EnableAvatar();
    }

    private void OnMeterLessonOver()
    {
        EnableAvatar();
        if (pPetMeter != null)
        {
            pPetMeter.AttachToToolbar();
        }
    }

    private static bool IsLastStep(TutorialManager? lesson, int step) => lesson != null && step == lesson._TutSteps.Length - 1;
}

/// <summary>Shows the pet's health; the figure stands still until it has been seen.</summary>
public class PetWeaponTutorial : TutorialManager
{
    private const string HEALTH = "ShowHealth", POINTING = "Play";

    /// <summary>Points at what is explained.</summary>
    [RunTime]
    public UIWidget? mPointerArrow;

    public override void ShowTutorial()
    {
        _StepStartedEvent -= OnStepStart;
        _StepEndedEvent -= OnStepEnd;
        _StepStartedEvent += OnStepStart;
        _StepEndedEvent += OnStepEnd;
        _WaitEnd -= OnOver;
        _WaitEnd += OnOver;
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
            OnOver();
        }
    }

    /// <summary>It may have been left before the health was shown.</summary>
    private static void OnOver() => AvAvatar.pInputEnabled = true;
}
