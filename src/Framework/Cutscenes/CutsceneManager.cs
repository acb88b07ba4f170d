using Veltrix.Ui;

namespace Veltrix.Cutscenes;

/// <summary>Plays cutscenes, one at a time: animated scenes and videos. The callbacks are called once, even if the cutscene can't be loaded.</summary>
[Requires(typeof(FilmPlayer), typeof(AudioSource))]
public partial class CutsceneManager : VlxBehaviour
{
    public CutsceneUI? _CutsceneUI;
    public UIWidget? _SkipButton;

    private bool mIsCutSceneActive;
    private SceneObject? mMainCamera;
    private FilmPlayer mVideoPlayer;
    private AudioSource mAudioSource;

    /// <summary>Whether a cutscene is playing. An animated scene counts once its bundle is loaded, a video from the call on.</summary>
    public bool pIsCutSceneActive
    {
        get => mIsCutSceneActive;
        private set
        {
            mIsCutSceneActive = value;
            if (_CutsceneUI != null)
            {
                _CutsceneUI!.pVisible = value;
            }
        }
    }

    /// <summary>Seconds since the start of the cutscene; setting it has no effect.</summary>
    public float pElapsedTime
    {
        get => mPlayingTimeline ? Math.Min(mPlayableDirector!.Time, mPlayableDirector.Length) : mVideoPlayer.Time;
        set
        {
        }
    }

    /// <summary>Called once when the cutscene has ended.</summary>
    public Action? pOnCutscenePlaybackComplete { get; set; }

    /// <summary>Plays an animated scene: an object with a <see cref="ClipPlayer"/> on itself or below it.</summary>
    public void Play(SceneObject timelineGameobject, Action? OnPlaybackComplete)
    {
        if (TryBegin(OnPlaybackComplete))
        {
            StartRoutine(PlayTimeline(timelineGameobject));
        }
    }

    /// <summary>Plays a video from the content.</summary>
    public void Play(Film clip, Action? OnPlaybackComplete)
    {
        if (TryBegin(OnPlaybackComplete))
        {
            PlayVideo(clip, "");
        }
    }

    /// <summary>Plays an animated scene from a bundle ("RS_DATA/bundle/asset"), or else the video at this address.</summary>
    public void Play(string cutsceneUrl, Action? OnPlaybackComplete)
    {
        if (!TryBegin(OnPlaybackComplete))
        {
            return;
        }
        if (cutsceneUrl.StartsWith("RS_DATA", StringComparison.Ordinal))
        {
            mPendingBundle = new object();
            ResourceManager.LoadAssetFromBundle(cutsceneUrl, OnBundleLoaded, typeof(SceneObject), inUserData: mPendingBundle);
        }
        else
        {
            PlayVideo(null, GetVideoAddress(cutsceneUrl));
        }
    }

    /// <summary>Jumps to the end of the cutscene.</summary>
    public void Skip()
    {
        if (mPlayableDirector is not null)
        {
            mPlayableDirector.Time = mPlayableDirector.Length;
        }
        else if (mVideoPlayer.IsPrepared)
        {
            mVideoPlayer.Frame = mVideoPlayer.FrameCount;
        }
        else if (pIsCutSceneActive)
        {
            OnVideoEnded();
        }
    }

    protected override void OnCreated()
    {
        base.OnCreated();
        mVideoPlayer = Get<FilmPlayer>()!;
        mAudioSource = Get<AudioSource>()!;
        mVideoPlayer.Prepared += OnVideoPrepared;
        mVideoPlayer.Ended += OnVideoEnded;
        mVideoPlayer.Failed += OnVideoFailed;
        mMainCamera = Camera.Main == null ? null : Camera.Main!.Owner;
        if (_CutsceneUI != null)
        {
            _CutsceneUI!.OnSkip += Skip;
        }
    }

    protected override void OnStarted()
    {
        base.OnStarted();
        if (!mIsCutSceneActive)
        {
            pIsCutSceneActive = false;
            ShowBackground(false);
        }
    }

    /// <summary>Disabling the manager stops the cutscene without calling the callbacks.</summary>
    protected override void OnDisabled()
    {
        base.OnDisabled();
        pOnCutscenePlaybackComplete = null;
        mPendingBundle = null;
        if (mPlayingTimeline)
        {
            EndTimeline();
        }
        else if (mIsCutSceneActive)
        {
            EndWaiting();
            mVideoPlayer.Stop();
            pIsCutSceneActive = false;
        }
    }

    /// <summary>Adds the callback. Returns false and ignores it if another cutscene is playing or loading.</summary>
    private bool TryBegin(Action? callback)
    {
        if (mIsCutSceneActive || !IsNullOrDestroyed(mPendingBundle))
        {
            return false;
        }
        pOnCutscenePlaybackComplete += callback;
        return true;
    }

    private void InvokeCallback()
    {
        Action? callbacks = pOnCutscenePlaybackComplete;
        pOnCutscenePlaybackComplete = null;
        callbacks?.Invoke();
    }
}
