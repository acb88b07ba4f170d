using Veltrix.Sounds;

namespace Veltrix.Tutorials;

public partial class TutorialManager
{
    private const string VOICE_POOL = "VO_Pool";

    /// <summary>Whether the player is skipping the voice-over, so that its stop ends the step.</summary>
    private bool mSkipTutorial;

    /// <summary>Plays the voice-over of the current step. Returns false if the tutorial is over.</summary>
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
            OnVoiceMissing(step, "Sound file path name is not complete!!!");
        }
        return true;
    }

    /// <summary>Called by a message from the channel that plays the voice-over. A step without buttons ends with its voice-over.</summary>
    public void OnSnEvent(SoundEvent inEvent)
    {
        bool hasEnded = inEvent.mType == SoundEventType.END || (inEvent.mType == SoundEventType.STOP && mSkipTutorial);
        if (!hasEnded || pStep is not { _DisableBoardButtons: true, pIsInteractive: false } step || !SoundChannel.ClipCompare(inEvent.mClip, step._VO))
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
            SoundChannel.Play(clip, VOICE_POOL, 0, inForce: true, Owner);
        }
    }

    private void SkipVoice()
    {
        if (!pStep!._WaitForUserEvent)
        {
            mSkipTutorial = true;
            SoundChannel.StopPool(VOICE_POOL);
            mSkipTutorial = false;
        }
    }

    /// <summary>If the step would have ended with its missing voice-over, shows buttons instead, because it could never end otherwise.</summary>
    private void OnVoiceMissing(TutorialStep step, string problem)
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
            OnVoiceMissing(step, "Error downloading the tutorial sound file!!!");
        }
        else if (inObject is not AudioClip clip)
        {
            OnVoiceMissing(step, "Sound file missing!!!");
        }
        else
        {
            // The player may have reached another step by now.
            step._VO = clip;
            step.mIsVoiceLoaded = true;
            BundleReference.Add(Owner, inURL);
            if (step == pStep && !mIsTutorialPaused)
            {
                PlayVoice(clip);
            }
        }
    }
}
