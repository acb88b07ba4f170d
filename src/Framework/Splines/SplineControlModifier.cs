namespace Veltrix.Splines;

/// <summary>A trigger zone that slows down an object on a spline, halts it and accelerates it again.</summary>
public class SplineControlModifier : VlxBehaviour, ITriggerHandler
{
    /// <summary>Seconds after the last phase in which the zone ignores the object, so that it can leave.</summary>
    private const float RELEASE_SECONDS = 2f;

    /// <summary>The only object that the zone affects; null for all.</summary>
    public SceneObject? _Object;

    public SplineControlData _Slowdown = new();
    public SplineControlData _Halt = new();
    public SplineControlData _Accelerate = new();

    private SplineControl? mHitSplineControl;
    private SplineControlStates mState;

    /// <summary>Seconds left in the current phase.</summary>
    private float mTimer;

    private float mPrevSpeed;
    private float mRotationTweenTimer;
    private float mRotationTweenDuration;
    private float mAvoidReCollisionTimer;
    private Quaternion mPrevRotation = Quaternion.Identity;
    private Quaternion mDesiredRotation = Quaternion.Identity;

    public void OnTriggerEntered(Collider other)
    {
        if (!other.Owner.TryGet(out SplineControl? control) || (_Object != null && other.Owner != _Object))
        {
            return;
        }
        if (control == mHitSplineControl)
        {
            VlxDebug.LogError("Error !!! Same trigger being invoked again");
            return;
        }
        mHitSplineControl = control;
        Begin(SplineControlStates.SLOW);
    }

    /// <summary>
    /// Ends the current phase. If it waits for this call but its time is not over yet, it ends when the time is over, or at once with
    /// <paramref name="isForceResume"/>.
    /// </summary>
    public void ResumeStep(bool isForceResume)
    {
        if (mState == SplineControlStates.NONE)
        {
            return;
        }
        SplineControlData phase = GetPhase(mState);
        if (isForceResume || !phase._PauseStep || mTimer <= 0f)
        {
            BeginNext();
        }
        else
        {
            // From now on, this phase does not wait for later objects either.
            phase._PauseStep = false;
        }
    }

    protected override void OnFrame()
    {
        if (mHitSplineControl == null)
        {
            return;
        }
        float delta = Runtime.Current.Time.Delta;
        if (mState == SplineControlStates.NONE)
        {
            UpdateReleaseTimer(delta);
            return;
        }
        Turn(delta);
        if (mTimer <= 0f)
        {
            return;
        }
        mTimer = Math.Max(mTimer - delta, 0f);
        SplineControlData phase = GetPhase(mState);
        if (mState != SplineControlStates.SLOW)
        {
            // The timer also runs in Turn, so a rotation takes half the time that is set. Existing zones rely on this.
            mRotationTweenTimer -= delta;
        }
        if (mState == SplineControlStates.SLOW || (mState == SplineControlStates.ACCELERATE && !phase._PauseStep))
        {
            mHitSplineControl.Speed = float.Lerp(mPrevSpeed, phase._Speed, (phase._Duration - mTimer) / phase._Duration);
        }
        if (mTimer == 0f && !phase._PauseStep)
        {
            BeginNext();
        }
    }

    private SplineControlData GetPhase(SplineControlStates state) => state switch
    {
        SplineControlStates.SLOW => _Slowdown,
        SplineControlStates.HALT => _Halt,
        _ => _Accelerate,
    };

    private void BeginNext()
    {
        if (mState != SplineControlStates.ACCELERATE)
        {
            Begin(mState + 1);
        }
        else if (mHitSplineControl != null)
        {
            mHitSplineControl.Speed = _Accelerate._Speed;
            End();
        }
    }

    private void Begin(SplineControlStates state)
    {
        if (mHitSplineControl == null)
        {
            return;
        }
        SplineControlData phase = GetPhase(state);
        if (phase._Duration <= 0f)
        {
            SkipPhase(state, phase);
            return;
        }
        mState = state;
        mTimer = phase._Duration;
        mPrevSpeed = mHitSplineControl.Speed;
        if (state == SplineControlStates.HALT)
        {
            mHitSplineControl.Speed = 0f;
        }
        mPrevRotation = mHitSplineControl.transform.Rotation;
        mDesiredRotation = phase._LookAtMarker != null ? phase._LookAtMarker.Transform.Rotation : mDesiredRotation;
        mRotationTweenTimer = mRotationTweenDuration = Math.Min(phase._LookAtTweenDuration, phase._Duration);
        if (phase._Sound._AudioClip != null)
        {
            phase._Sound.Play();
        }
        if (phase._MessageObject != null)
        {
            phase._MessageObject.Send(phase._MessageFunctionName, this);
        }
    }

    private void SkipPhase(SplineControlStates state, SplineControlData phase)
    {
        if (state == SplineControlStates.ACCELERATE)
        {
            End();
        }
        else if (phase._PauseStep)
        {
            // Waits for ResumeStep without affecting the object.
            mState = state;
            mTimer = 0f;
        }
        else
        {
            Begin(state + 1);
        }
    }

    private void End()
    {
        mAvoidReCollisionTimer = RELEASE_SECONDS;
        mState = SplineControlStates.NONE;
    }

    private void UpdateReleaseTimer(float delta)
    {
        if (mAvoidReCollisionTimer > 0f)
        {
            mAvoidReCollisionTimer -= delta;
            if (mAvoidReCollisionTimer <= 0f)
            {
                mHitSplineControl = null;
            }
        }
    }

    private void Turn(float delta)
    {
        if (mRotationTweenTimer > 0f)
        {
            mRotationTweenTimer = Math.Max(mRotationTweenTimer - delta, 0f);
            float progress = (mRotationTweenDuration - mRotationTweenTimer) / mRotationTweenDuration;
            mHitSplineControl!.transform.Rotation = Quaternion.Slerp(mPrevRotation, mDesiredRotation, progress);
        }
    }
}
