namespace Veltrix.Pet;

// Animations for the pet's movements and moods.
public partial class SanctuaryPet
{
    private const string WALK = "Walk", JUMP = "Jump01", FLY_IDLE = "FlyIdle";
    private const float FADE_SECONDS = 0.2f;

    /// <summary>Rotation per frame, in radians, above which it walks on the spot.</summary>
    private const float MIN_TURN_ANGLE = 0.0017453283f;

    private const int GROUND_LAYER = 0, FLIGHT_LAYER = 1;

    public string _MountIdleAnim = "IdleStand";
    public string _MountRunAnim = "Run";

    // Both are played on top of the other clips.
    public string _AttackAnim = "Attack01";
    public string _FlyAttackAnim = "FlyAttackAdd";

    private string mSwimIdleAnim = "";
    private Vector3 mPrevPosition;
    private Vector3 mPrevFacing = Vector3.UnitZ;

    /// <summary>Speed in this frame, whether it moves by itself or with its rider.</summary>
    private float mSpeed;

    private bool mIsAccelerating;
    private bool mIsRising;

    /// <summary>Rotation in this frame, in radians.</summary>
    private float mTurnAngle;

    private AnimationMode mPrevAnimState;
    private PlayedClip? mSpeedCorrectedClip;
    private float mAnimationOldSpeed;
    private float mAnimationSpeedCorrectionTimeLeft;

    private enum AnimationMode
    {
        None,
        Flight,
        Ground,
    }

    /// <summary>Whether it chooses its animations by itself.</summary>
    public bool pEnablePetAnim { get; set; } = true;

    /// <summary>Clip that is played instead of the one that it would choose; empty for none.</summary>
    public string pAnimToPlay { get; set; } = "";

    /// <summary>Whether its AI plays the clips.</summary>
    private bool pIsAnimatedByAI =>
        AIActor != null && AIActor._State is not (AISanctuaryPetFSM.MOUNTED or AISanctuaryPetFSM.SCIENCE_LAB or AISanctuaryPetFSM.IDLE);

    /// <summary>Chooses the animation for this frame.</summary>
    public void PetAnimUpdate()
    {
        if (pIsAnimatedByAI)
        {
            if (mLookAt)
            {
                StopLookAtObject();
            }
            return;
        }
        AvatarController? rider = pIsMounted ? pAvatarController : null;
        if (pAnimToPlay.Length > 0 && FindClip(pAnimToPlay) is { } forced)
        {
            if (mPrevAnimState == AnimationMode.Flight)
            {
                FadeOutLayer(FLIGHT_LAYER);
                mPrevAnimState = AnimationMode.None;
                FadeTo(forced);
            }
            else if (!forced.IsPlaying)
            {
                FadeTo(forced);
            }
        }
        else if (pCurrentSkillType == PetSpecialSkillType.FLY && rider != null && mSpeed > float.Epsilon)
        {
            BlendFlight(rider);
        }
        else
        {
            PlayGroundClip(rider);
        }
        if (rider != null && IsSwimming() && rider.pSubState != AvatarSubState.SWIMMING)
        {
            pWaterObject = null;
            ApplySwim(false);
        }
    }

    public override string GetIdleAnimationName()
    {
        Character_Mood mood =
            HasMood(Character_Mood.happy) ? Character_Mood.happy : HasMood(Character_Mood.angry) ? Character_Mood.angry : Character_Mood.nothing;
        return pIsMounted ? _MountIdleAnim : GetMoodIdleName(mood, _IdleAnimName);
    }

    /// <summary>Returns the idle animation for a mood.</summary>
    public string GetAnimationName(Character_Mood mood) => GetMoodIdleName(mood, _IdleAnimName == _MountIdleAnim ? "Idle" : _IdleAnimName);

    public override bool IsAnimIdle(string name, out bool lookAtCamera)
    {
        lookAtCamera = false;
        return name is "SitIdle" or "SitSad" or "SitAngry" or "Idle" or "IdleSad" or "IdleAngry";
    }

    public override string GetFlutterAnim() => mFlySkillLevel < 2 ? "Flutter01" : "Flutter02";

    public override string GetFlyAnim() => FLY_IDLE;

    // The clips are played by the AI and by PetAnimUpdate, not by the base class.
    public override void PlayAnim(string name)
    {
    }

    public override void PlayAnim(string name, int numLoops, float speed, int layer)
    {
    }

    public override void PlayMoveAnimation()
    {
    }

    public override void DoFidget()
    {
    }

    // The AI moves the pet, so the base class neither looks for a path nor ends a move.
    public override void MoveToDone(Transform? target)
    {
    }

    public override void GenerateMoveToPath() => VlxDebug.LogWarning("Pet Path not found");

    /// <summary>Plays a clip. If it is played at another speed, the old speed is restored after the time that a run takes at the old speed.</summary>
    /// <param name="name">The clip.</param>
    /// <param name="wrap">What the clip does when it reaches its end.</param>
    /// <param name="speed">1 for normal speed.</param>
    /// <param name="crossFadeTime">In seconds; 0 to start at once.</param>
    public void PlayAnimation(string name, ClipWrap wrap, float speed, float crossFadeTime)
    {
        if (FindClip(name) is not { } clip)
        {
            VlxDebug.LogError("Animation failed to play :" + name);
            return;
        }
        if (clip.Speed != speed)
        {
            if (mSpeedCorrectedClip is { } correctedClip)
            {
                correctedClip.Speed = mAnimationOldSpeed;
                if (correctedClip != clip)
                {
                    animation!.Stop(correctedClip.Name);
                }
            }
            (mSpeedCorrectedClip, mAnimationOldSpeed) = (clip, clip.Speed);
            mAnimationSpeedCorrectionTimeLeft = clip.Speed > 0f ? clip.Length / clip.Speed : clip.Length;
        }
        (clip.Wrap, clip.Speed) = (wrap, speed);
        animation!.CrossFade(name, Math.Max(0f, crossFadeTime));
        if (_SoundMapper.Length > 0)
        {
            PlayAnimSFX(name, wrap == ClipWrap.Loop);
        }
    }

    public void PlayAnimLoop(string name) => PlayAnimation(name, ClipWrap.Loop, 1f, FADE_SECONDS);

    public void PlayAnimOnce(string name) => PlayAnimation(name, ClipWrap.Once, 1f, FADE_SECONDS);

    /// <summary>Returns the name of the clip that is playing; empty if there is none.</summary>
    public string GetCurrentPlayingAnimation()
    {
        foreach (PlayedClip clip in animation is var clips && clips != null ? clips.States : [])
        {
            if (clip is { Enabled: true, Weight: > 0f })
            {
                return clip.Name;
            }
        }
        return "";
    }

    /// <summary>Makes a clip additive, so that it is played on top of others, and resets it to its start.</summary>
    public void UpdateAnimStateToAdditive(string name)
    {
        if (FindClip(name) is { } clip)
        {
            (clip.IsAdditive, clip.Wrap, clip.Layer, clip.Time) = (true, ClipWrap.Once, FLIGHT_LAYER, 0f);
        }
    }

    public void PlayAdditiveAnimation(string name)
    {
        UpdateAnimStateToAdditive(name);
        if (FindClip(name) is { } clip)
        {
            (clip.Enabled, clip.Weight) = (true, 1f);
        }
    }

    /// <summary>Loads the sounds of a clip in advance.</summary>
    public void LoadAnimSfx(string name)
    {
        foreach (SFXMap entry in _SoundMapper)
        {
            if (entry._AnimName == name)
            {
                LoadSound(entry);
            }
        }
    }

    private IEnumerator UpdateAttackAnimState()
    {
        for (int i = 0; i < 3; i++)
        {
            yield return null;
        }
        UpdateAnimStateToAdditive(_AttackAnim);
        UpdateAnimStateToAdditive(_FlyAttackAnim);
    }

    /// <summary>Returns the idle animation for a mood. The best mood is firedup; a pet that is only happy already looks a little sad.</summary>
    private static string GetMoodIdleName(Character_Mood mood, string baseName) => (baseName, mood) switch
    {
        ("SitIdle", Character_Mood.happy) => "SitSad",
        ("SitIdle", Character_Mood.angry) => "SitAngry",
        ("Idle", Character_Mood.happy) => "IdleSad",
        ("Idle", Character_Mood.angry) => "IdleAngry",
        _ => baseName,
    };

    private void ResetMotion()
    {
        Transform root = transform.Root;
        (mPrevPosition, mPrevFacing, mSpeed, mIsAccelerating) = (root.Position, root.Forward, 0f, false);
    }

    private void MeasureMotion()
    {
        float seconds = Runtime.Current.Time.Delta;
        if (seconds <= 0f)
        {
            return;
        }
        Transform root = transform.Root;
        (Vector3 position, Vector3 facing) = (root.Position, root.Forward);
        float speed = Vector3.Distance(position, mPrevPosition) / seconds;
        mIsAccelerating = speed > mSpeed;
        mIsRising = position.Y > mPrevPosition.Y;
        float cosine = Vector3.Dot(facing, mPrevFacing);
        mTurnAngle = cosine >= 1f ? 0f : MathF.Acos(Math.Max(cosine, -1f));
        (mPrevPosition, mPrevFacing, mSpeed) = (position, facing, speed);
    }

    private void PlayGroundClip(AvatarController? rider)
    {
        string idle = GetIdleAnimationName();
        string name;
        if (IsSwimming())
        {
            name = mSpeed > 0.1f ? _AnimNameSwim : mSwimIdleAnim;
        }
        else if (rider != null && (pCurrentSkillType == PetSpecialSkillType.FLY || rider.pState == AvatarState.FALLING))
        {
            name = mIsRising ? JUMP : FLY_IDLE;
        }
        else
        {
            (float minRunSpeed, float minWalkSpeed) = rider != null ? (3f, 0.1f) : (4f, 0.025f);
            name = mSpeed > minRunSpeed ? _MountRunAnim : mSpeed > minWalkSpeed || mTurnAngle > MIN_TURN_ANGLE ? WALK : idle;
        }
        bool hasModeChanged = mPrevAnimState != AnimationMode.Ground;
        if (hasModeChanged)
        {
            FadeOutLayer(FLIGHT_LAYER);
        }
        if (FindClip(name) is { } clip && (hasModeChanged || !clip.IsPlaying))
        {
            clip.Wrap = ClipWrap.Loop;
            FadeTo(clip);
        }
        mPrevAnimState = AnimationMode.Ground;
    }

    private void FadeTo(PlayedClip clip)
    {
        animation!.CrossFade(clip.Name, _CrossFadeTime);
        PlayClipSound(clip);
    }

    private void FadeOutLayer(int layer)
    {
        ClipPlayer? clips = animation;
        if (clips == null)
        {
            return;
        }
        for (int i = 0; i < clips.States.Count; i++)
        {
            if (clips.States[i] is { Enabled: true } clip && clip.Layer == layer)
            {
                clips.Blend(clip.Name, 0f, _CrossFadeTime);
            }
        }
    }

    private void RestoreClipSpeed()
    {
        if (mSpeedCorrectedClip is { } clip && (mAnimationSpeedCorrectionTimeLeft -= Runtime.Current.Time.Delta) <= 0f)
        {
            clip.Speed = mAnimationOldSpeed;
            mSpeedCorrectedClip = null;
        }
    }
}
