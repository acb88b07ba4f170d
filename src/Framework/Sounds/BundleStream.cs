namespace Veltrix.Sounds;

/// <summary>
/// Plays a long sound that is downloaded when it is needed. Content refers to it by a short placeholder clip with the same name,
/// which is replaced after the download.
/// </summary>
public class BundleStream
{
    private const string DATA_ROOT = "RS_SOUND/";

    private readonly AudioSource mSource;
    private readonly SoundChannel? mChannel;
    private bool mLoadComplete;
    private bool mPaused;
    private bool mStopped;

    public BundleStream(AudioSource source, SoundChannel? channel)
    {
        mSource = source;
        mChannel = channel;
        string name = source.Clip!.Name;
        ResourceManager.LoadAssetFromBundle(DATA_ROOT + name.ToLowerInvariant(), name, OnLoaded, typeof(AudioClip));
    }

    /// <summary>Whether the sound is playing or still being downloaded.</summary>
    public bool pPlaying => mSource != null && !mStopped && (!mLoadComplete || mSource.IsPlaying);

    public void Pause()
    {
        mPaused = true;
        if (mLoadComplete && mSource != null)
        {
            mSource.Pause();
        }
    }

    /// <summary>Resumes after a pause. Returns false while the clip is loading, because the play event is sent after the download.</summary>
    public bool Resume()
    {
        mPaused = false;
        if (mLoadComplete && mSource != null)
        {
            mSource.Play();
        }
        return mLoadComplete || mChannel == null;
    }

    public void Stop()
    {
        mStopped = true;
        if (mSource != null)
        {
            mSource.Stop();
        }
    }

    private void OnLoaded(string inURL, ResourceLoadEvent inEvent, float inProgress, object? inObject, object? inUserData)
    {
        if (!inEvent.IsFinal())
        {
            return;
        }
        mLoadComplete = true;
        if (inEvent == ResourceLoadEvent.ERROR)
        {
            EngineLog.Error("ERROR: AUDIO BUNDLE FAILED TO DOWNLOAD -- " + inURL);
            if (mChannel != null && !mStopped)
            {
                mChannel.Stop();
            }
        }
        else if (!mStopped && mSource != null && inObject is AudioClip clip && SoundChannel.ClipCompare(clip, mSource.Clip))
        {
            mSource.Clip = clip;
            if (mPaused)
            {
                return;
            }
            mSource.Play();
            if (mChannel != null)
            {
                mChannel.SendEvent(SoundEventType.PLAY, clip, mChannel.pEventTarget);
            }
        }
    }
}
