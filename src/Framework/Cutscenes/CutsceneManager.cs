using Veltrix.Ui;

namespace Veltrix.Cutscenes;

/// <summary>
/// Plays cutscenes, one at a time: scenes in motion and films. The callbacks follow also when one can't be had. They are called
/// once, and are forgotten then.
/// </summary>
[Requires(typeof(FilmPlayer), typeof(AudioSource))]
public partial class CutsceneManager : VlxBehaviour
{
    public CutsceneUI? _CutsceneUI;
    public UIWidget? _SkipButton;

    private bool mIsCutSceneActive;
    private SceneObject? mMainCamera;
    private FilmPlayer mVideoPlayer;
    private AudioSource mAudioSource;

    /// <summary>Whether a cutscene plays. A scene in motion begins when its bundle is there, a film at once.</summary>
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

    /// <summary>Seconds since the cutscene's beginning.</summary>
    public float pElapsedTime
    {
        get => mPlayingTimeline ? Math.Min(mPlayableDirector!.Time, mPlayableDirector.Length) : mVideoPlayer.Time;
        set
        {
        }
    }

    /// <summary>Called when the cutscene has ended.</summary>
    public Action? pOnCutscenePlaybackComplete { get; set; }

    /// <summary>Plays a scene in motion: an object with a <see cref="ClipPlayer"/> on it or below.</summary>
    public void Play(SceneObject timelineGameobject, Action? OnPlaybackComplete)
    {
        if (Begin(OnPlaybackComplete))
        {
            StartRoutine(PlayTimeline(timelineGameobject));
        }
    }

    /// <summary>Plays a film of the content.</summary>
    public void Play(Film clip, Action? OnPlaybackComplete)
    {
        if (Begin(OnPlaybackComplete))
        {
            PlayVideo(clip, "");
        }
    }

    /// <summary>Plays a scene in motion out of a bundle ("RS_DATA/bundle/asset"), or else the film at an address.</summary>
    public void Play(string cutsceneUrl, Action? OnPlaybackComplete)
    {
        if (!Begin(OnPlaybackComplete))
        {
            return;
        }
        if (cutsceneUrl.StartsWith("RS_DATA", StringComparison.Ordinal))
        {
            mAwaited = new object();
            ResourceManager.LoadAssetFromBundle(cutsceneUrl, OnBundleLoaded, typeof(SceneObject), inUserData: mAwaited);
        }
        else
        {
            PlayVideo(null, AddressOf(cutsceneUrl));
        }
    }

    /// <summary>Goes to the end of the cutscene.</summary>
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

    /// <summary>Whoever switches the manager off breaks the cutscene off; then there is nobody left to call.</summary>
    protected override void OnDisabled()
    {
        base.OnDisabled();
        pOnCutscenePlaybackComplete = null;
        mAwaited = null;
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

    private bool Begin(Action? callback)
    {
        if (mIsCutSceneActive || !IsGone(mAwaited))
        {
            return false;
        }
        pOnCutscenePlaybackComplete += callback;
        return true;
    }

    private void CallBack()
    {
        Action? callbacks = pOnCutscenePlaybackComplete;
        pOnCutscenePlaybackComplete = null;
        callbacks?.Invoke();
    }
}
