namespace Veltrix.Splines;

/// <summary>A zone that slows down whoever enters it on a spline, halts him, and sends him on.</summary>
public class SplineControlModifier : VlxBehaviour, ITriggerHandler
{
    /// <summary>Who has been sent on is left alone for a while, so that he gets out of the zone.</summary>
    private const float RELEASE_SECONDS = 2f;

    /// <summary>The only one who is stopped; none for everybody.</summary>
    public SceneObject? _Object;

    public SplineControlData _Slowdown = new();
    public SplineControlData _Halt = new();
    public SplineControlData _Accelerate = new();

    private SplineControl? mHitSplineControl;
    private SplineControlStates mState;

    /// <summary>What is left of the present phase.</summary>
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
    /// Ends a phase that waits for it. One that still lasts will not wait at its end any more, or is ended at once where
    /// <paramref name="isForceResume"/> says so.
    /// </summary>
    public void ResumeStep(bool isForceResume)
    {
        if (mState == SplineControlStates.NONE)
        {
            return;
        }
        SplineControlData phase = PhaseOf(mState);
        if (isForceResume || !phase._PauseStep || mTimer <= 0f)
        {
            BeginNext();
        }
        else
        {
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
            AwaitRelease(delta);
            return;
        }
        Turn(delta);
        if (mTimer <= 0f)
        {
            return;
        }
        mTimer = Math.Max(mTimer - delta, 0f);
        SplineControlData phase = PhaseOf(mState);
        if (mState != SplineControlStates.SLOW)
        {
            // Turns take half their time here; zones are laid out by that.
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

    private SplineControlData PhaseOf(SplineControlStates state) => state switch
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
        SplineControlData phase = PhaseOf(state);
        if (phase._Duration <= 0f)
        {
            PassOver(state, phase);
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

    private void PassOver(SplineControlStates state, SplineControlData phase)
    {
        if (state == SplineControlStates.ACCELERATE)
        {
            End();
        }
        else if (!phase._PauseStep)
        {
            Begin(state + 1);
        }
    }

    private void End()
    {
        mAvoidReCollisionTimer = RELEASE_SECONDS;
        mState = SplineControlStates.NONE;
    }

    private void AwaitRelease(float delta)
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
            float share = (mRotationTweenDuration - mRotationTweenTimer) / mRotationTweenDuration;
            mHitSplineControl!.transform.Rotation = Quaternion.Slerp(mPrevRotation, mDesiredRotation, share);
        }
    }
}
