using Veltrix.Sounds;

namespace Veltrix.Tutorials;

public partial class TutorialManager
{
    private const string VOICES = "VO_Pool";

    private bool mSkipTutorial;

    /// <summary>Speaks what there is to say of the present step; false when the lesson is over.</summary>
    public virtual bool PlayHelpVO()
    {
        TutorialStep? step = pStep;
        if (step is null)
        {
            return false;
        }
        if (step._VO_URL.Length == 0 || step.mIsVoiceLoaded)
        {
            PlayVoice(step._VO);
            return true;
        }
        string[] parts = step._VO_URL.Split('/');
        if (parts.Length == 3)
        {
            ResourceManager.LoadAssetFromBundle(parts[0] + "/" + parts[1], parts[2], OnVoiceLoaded, typeof(AudioClip), inUserData: step);
        }
        else
        {
            MissVoice(step, "Sound file path name is not complete!!!");
        }
        return true;
    }

    /// <summary>Hears from the channel that speaks. A step without buttons ends with its voice.</summary>
    public void OnSnEvent(SoundEvent inEvent)
    {
        bool isOver = inEvent.mType == SoundEventType.END || (inEvent.mType == SoundEventType.STOP && mSkipTutorial);
        if (!isOver || pStep is not { _DisableBoardButtons: true, pIsInteractive: false } step || !SoundChannel.ClipCompare(inEvent.mClip, step._VO))
        {
            return;
        }
        if (step._WaitForUserEvent)
        {
            FinishStep(isLeft: true);
        }
        else
        {
            StartNextTutorial();
        }
    }

    private void PlayVoice(AudioClip? clip)
    {
        if (clip != null)
        {
            SoundChannel.Play(clip, VOICES, 0, inForce: true, Owner);
        }
    }

    private void SkipVoice()
    {
        if (!pStep!._WaitForUserEvent)
        {
            mSkipTutorial = true;
            SoundChannel.StopPool(VOICES);
            mSkipTutorial = false;
        }
    }

    /// <summary>A step that would end with its voice gets buttons instead, or it would never end.</summary>
    private void MissVoice(TutorialStep step, string problem)
    {
        VlxDebug.LogError(problem);
        if (step is not { _DisableBoardButtons: true, pIsInteractive: false, _WaitForUserEvent: false })
        {
            return;
        }
        step._DisableBoardButtons = false;
        if (step == pStep && mTutorialDB != null)
        {
            SetTutDBButtonStates(mTutorialDB);
        }
    }

    private void OnVoiceLoaded(string inURL, ResourceLoadEvent inEvent, float inProgress, object? inObject, object? inUserData)
    {
        if (!inEvent.IsFinal())
        {
            return;
        }
        if (this == null)
        {
            ResourceManager.Unload(inURL);
            return;
        }
        var step = (TutorialStep)inUserData!;
        if (inEvent == ResourceLoadEvent.ERROR)
        {
            MissVoice(step, "Error downloading the tutorial sound file!!!");
        }
        else if (inObject is not AudioClip clip)
        {
            MissVoice(step, "Sound file missing!!!");
        }
        else
        {
            // The player may have gone on meanwhile.
            step._VO = clip;
            step.mIsVoiceLoaded = true;
            BundleUser.Add(Owner, inURL);
            if (step == pStep && !mIsTutorialPaused)
            {
                PlayVoice(clip);
            }
        }
    }
}
