namespace Veltrix.Pet;

// Animation clips, and the sounds that belong to them.
public abstract partial class Character
{
    private const int IDLE_LAYER = -1;

    /// <summary>The sounds of its clips.</summary>
    public SFXMap[] _SoundMapper = [];

    /// <summary>Seconds in which one clip fades into the next.</summary>
    public float _CrossFadeTime = 0.5f;

    /// <summary>Seconds between two fidgets of an idle creature.</summary>
    public float _FidgetTime = 10f;

    protected string mLastAnimName = "";
    protected string mIdleAnimName = "";

    /// <summary>How many more times the last clip is repeated; -1 for endless repetition.</summary>
    protected int mNumLoops;

    private readonly List<SFXMap> mLoadingSounds = [];
    private float mAnimLength = 1f;
    private float mFidgetTimer = 10f;
    private bool mFidgetOn = true;

    public string GetCurrentAnimation() => mLastAnimName;

    public void ResetFidgetTimer() => mFidgetTimer = _FidgetTime;

    public void SetFidgetOnOff(bool on)
    {
        mFidgetOn = on;
        ResetFidgetTimer();
    }

    public virtual void PlayAnim(string name) => PlayAnim(name, 0, 1f, 1);

    /// <param name="name">Name of the clip; ignored if the creature doesn't have it.</param>
    /// <param name="numLoops">Number of repetitions after the first time; -1 for endless repetition.</param>
    /// <param name="speed">Playback speed; 0 keeps the current one.</param>
    /// <param name="layer">Has no effect.</param>
    public virtual void PlayAnim(string name, int numLoops, float speed, int layer)
    {
        ClipPlayer? clips = animation;
        if (clips == null || name.Length == 0)
        {
            return;
        }
        if (clips[name] is not { } clip)
        {
            VlxDebug.LogWarning($"Anim [{name}] doesn't exist on {Name}");
            return;
        }
        if (clips[mLastAnimName] is { } last && last.Layer != clip.Layer)
        {
            clips.Blend(mLastAnimName, 0f, _CrossFadeTime);
        }
        if (clip.Time >= clip.Length)
        {
            // A finished clip starts again; a looping one keeps its position.
            clip.Time = clip.Wrap == ClipWrap.Loop ? clip.Time % clip.Length : 0f;
        }
        (mLastAnimName, mNumLoops, mAnimLength) = (name, numLoops, clip.Length);
        clip.Wrap = numLoops != 0 ? ClipWrap.Loop : ClipWrap.Hold;
        if (speed > 0.001f)
        {
            clip.Speed = speed;
        }
        clips.CrossFade(name, _CrossFadeTime);
        if (_SoundMapper.Length > 0)
        {
            PlayAnimSFX(name, numLoops != 0);
        }
    }

    /// <summary>Counts down the repetitions of the last clip; after the last one it stops at its end.</summary>
    public void CheckAnimLoop()
    {
        if (mNumLoops < 1 || mAnimLength <= 0f || FindClip(mLastAnimName) is not { } clip || clip.Time <= mAnimLength)
        {
            return;
        }
        float time = clip.Time;
        while (time > mAnimLength && mNumLoops > 0)
        {
            time -= mAnimLength;
            mNumLoops--;
        }
        if (mNumLoops == 0)
        {
            clip.Wrap = ClipWrap.Hold;
        }
        clip.Time = time;
    }

    /// <summary>Whether a clip is playing and has not reached its end.</summary>
    public bool IsAnimationPlaying(string name) =>
        FindClip(name) is { IsPlaying: true } clip && (clip.Wrap is ClipWrap.Loop or ClipWrap.PingPong || clip.NormalizedTime <= 1f);

    /// <summary>Stops a looping clip when it reaches its end.</summary>
    public void StopAnimAtLoopEnd(string name)
    {
        if (FindClip(name) is { IsPlaying: true, Wrap: ClipWrap.Loop, Length: > 0f } clip)
        {
            float time = clip.Time % clip.Length;
            clip.Wrap = ClipWrap.Hold;
            clip.Time = time;
        }
    }

    /// <summary>Puts the idle clips on a layer below all others.</summary>
    public virtual void SetupAnimLayers()
    {
        if (animation is var clips && clips != null)
        {
            foreach (PlayedClip clip in clips.States)
            {
                clip.Layer = IsAnimIdle(clip.Name, out _) ? IDLE_LAYER : clip.Layer;
            }
        }
    }

    public virtual string GetFlutterAnim() => "Flutter02";

    public virtual string GetFlyAnim() => "Fly";

    public virtual void PlayFlyAnimation(Character_FlyStage stage)
    {
        switch (stage)
        {
            case Character_FlyStage.jump:
                PlayAnim("Jump", 0, 1f, 0);
                break;
            case Character_FlyStage.fly:
                PlayAnim(GetFlyAnim(), -1, 1f, 0);
                break;
            default:
                PlayAnim(GetFlutterAnim(), -1, 1f, 0);
                break;
        }
    }

    public virtual void PlayMoveAnimation() => PlayAnim(mMoveSpeed >= _RunSpeed ? "Run" : "Walk", -1, 1f, 0);

    public virtual string GetIdleAnimationName() => "Idle";

    public virtual string GetHoverIdleAnimationName() => GetFlutterAnim();

    public virtual bool IsAnimIdle(string name, out bool lookAtCamera)
    {
        lookAtCamera = true;
        return name == "Idle";
    }

    public virtual void PlayIdleAnimation()
    {
        mIdleAnimName = _CanFly && _Hover ? GetHoverIdleAnimationName() : GetIdleAnimationName();
        PlayAnim(mIdleAnimName, -1, 1f, 0);
    }

    public virtual void DoFidget()
    {
    }

    /// <summary>Continues idling: looks at the camera and fidgets, or returns to the idle clip when another one has ended.</summary>
    public virtual void RepeatIdle()
    {
        if (!IsAnimIdle(mLastAnimName, out bool lookAtCamera))
        {
            CheckAnimLoop();
            if (!IsAnimationPlaying(mLastAnimName))
            {
                string previous = mLastAnimName;
                mLastAnimName = mIdleAnimName;
                ReturnToIdle(previous);
            }
            return;
        }
        if (lookAtCamera && mCamera != null)
        {
            SetLookAtObject(mCamera.Transform, true, Vector3.Zero);
        }
        if (mFidgetOn && (mFidgetTimer -= Runtime.Current.Time.Delta) <= 0f)
        {
            ResetFidgetTimer();
            DoFidget();
        }
    }

    public virtual void ReturnToIdle(string previousName) => PlayIdleAnimation();

    public virtual void PlayAnimSFX(string name, bool looping) => PlayAnimSFX(_SoundMapper, name, looping);

    /// <summary>Plays the sound of a clip, or stops the current sound if the clip has none. Returns whether a sound was started.</summary>
    public bool PlayAnimSFX(SFXMap[] map, string name, bool looping)
    {
        AudioSource? source = audio;
        if (source == null)
        {
            return false;
        }
        int index = 0;
        while (index < map.Length && map[index]._AnimName != name)
        {
            index++;
        }
        if (index == map.Length || !LoadSound(map[index]))
        {
            source.Stop();
            return false;
        }
        SFXMap entry = map[index];
        (source.Clip, source.Loops, source.SpatialBlend) = (entry._ClipRes, looping, entry._SpatialBlend);
        source.Play();
        return true;
    }

    public void OnSFXResLoadingEvent(string inURL, ResourceLoadEvent inEvent, float inProgress, object? inObject, object? inUserData)
    {
        var entry = (SFXMap)inUserData!;
        if (inEvent == ResourceLoadEvent.ERROR)
        {
            // The entry stays in mLoadingSounds; otherwise a sleeping creature would request the sound again in every frame.
            VlxDebug.LogError("SFX load failed : " + inURL);
        }
        else if (inEvent == ResourceLoadEvent.COMPLETE && this == null)
        {
            ResourceManager.Unload(inURL);
        }
        else if (inEvent == ResourceLoadEvent.COMPLETE)
        {
            mLoadingSounds.Remove(entry);
            BundleReference.Add(gameObject, inURL);
            entry._ClipRes = inObject as AudioClip;
        }
    }

    /// <summary>Whether a sound is loaded. If not, starts loading it for the next time.</summary>
    protected bool LoadSound(SFXMap entry)
    {
        if (entry._ClipRes == null && entry._ClipResName.AsSpan().Count('/') == 2 && !mLoadingSounds.Contains(entry))
        {
            mLoadingSounds.Add(entry);
            ResourceManager.LoadAssetFromBundle(entry._ClipResName, OnSFXResLoadingEvent, typeof(AudioClip), inUserData: entry);
        }
        return entry._ClipRes != null;
    }

    /// <summary>Returns the playback state of a clip; null if the creature doesn't have it.</summary>
    protected PlayedClip? FindClip(string name) => animation is var clips && clips != null ? clips[name] : null;

    private protected void PlayFlyOrMoveAnimation()
    {
        if (mIsFlying)
        {
            PlayFlyAnimation(mFlyStage);
        }
        else
        {
            PlayMoveAnimation();
        }
    }
}
