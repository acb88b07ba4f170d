using Veltrix.Pet;
using Veltrix.Splines;
using Veltrix.Ui;

namespace Brindlemoor.Workbench;

/// <summary>
/// A fox that follows a person on a meadow, sits down while it waits, and looks at the pointer. Beside them is a cub with its own AI;
/// the objects of its states are named after what it does in them.
/// </summary>
public class FollowerPage : UI
{
    private const float TURN_RADIUS = 0.8f;
    private const float WALKING_SPEED = 2f;

    public SceneObject _World;
    public UIWidget _Report;

    /// <summary>Checked if the fox has to stay where it is.</summary>
    public UIToggleButton _Stays;

    /// <summary>Makes the cub do something else.</summary>
    public UIButton _BtnCub;

    private readonly Spline mWalk = new(0, looping: false, constSpeed: true, alignTangent: false, hasQ: false);
    private Stroller mPerson;
    private MeadowFox mFox;
    private Transform mFlag;
    private AIActor mCub;
    private Transform[] mBehaviors;
    private int mBehaviorIndex;

    protected override void OnStarted()
    {
        base.OnStarted();
        SceneObject world = Instantiate(_World);
        mPerson = world.GetBelow<Stroller>()!;
        mFox = world.GetBelow<MeadowFox>()!;
        mFlag = world.Transform.Find("Flag")!;
        world.GetBelow<PathGround>()!.OnTapped += WalkTo;
        AvAvatar.pObject = mPerson.Owner;
        mFox.SetAvatar(mPerson.transform, false, false);
        mCub = world.GetBelow<AIActor>()!;
        mBehaviors = [.. mCub._BehaviorsRoot!.Transform];
        mCub.SetState(mBehaviorIndex);
    }

    protected override void OnDestroyed()
    {
        base.OnDestroyed();
        AvAvatar.pObject = null;
    }

    protected override void OnFrame()
    {
        base.OnFrame();
        string report = $"{mFox.Describe()}\nThe cub {mBehaviors[mBehaviorIndex].Name}.";
        if (_Report.pText != report)
        {
            _Report.pText = report;
        }
    }

    protected override void OnClick(UIWidget widget, PointerEvent eventData)
    {
        if (widget == _BtnCub)
        {
            mBehaviorIndex = (mBehaviorIndex + 1) % mBehaviors.Length;
            mCub.SetState(mBehaviorIndex);
        }
    }

    protected override void OnCheckedChanged(UIToggleButton toggleButton, bool isChecked) => mFox.SetFollowAvatar(!_Stays.pChecked);

    private void WalkTo(Vector3 position)
    {
        mFlag.Owner.IsActive = true;
        mFlag.Position = position;
        mWalk.GeneratePath(mPerson.transform, mFlag, TURN_RADIUS, 0f, endAlign: false, 0f);
        mWalk.GenerateTangents();
        mPerson.SetSpline(mWalk);
        mPerson.Speed = WALKING_SPEED;
    }
}

/// <summary>A figure that walks along its path and that pets can follow.</summary>
public class Stroller : SplineControl, IPetLeader
{
    private const float FADE_SECONDS = 0.25f;

    public ClipPlayer _Clips;
    public float _TopSpeed = 2f;

    private string mCurrentClip = "";

    public float pTopSpeed => _TopSpeed;

    public bool pCanBeJoined => true;

    public void SetPet(PsPet? pet)
    {
    }

    public bool CheckCollision(Collider my, Collider other) => false;

    protected override void OnFrame()
    {
        base.OnFrame();
        if (mEndReached)
        {
            Speed = 0f;
        }
        string clip = Speed > 0f ? "Walk" : "Idle";
        if (clip != mCurrentClip)
        {
            mCurrentClip = clip;
            _Clips.CrossFade(clip, FADE_SECONDS);
        }
    }
}

/// <summary>A fox that sits down when it gets bored, and looks at the pointer while it waits.</summary>
public class MeadowFox : PsPet
{
    /// <summary>Assumed distance of the pointer from the camera, as a fraction of the fox's distance.</summary>
    private const float POINTER_DEPTH = 0.7f;

    /// <summary>Angles to the pointer, in degrees, at which the fox starts and stops turning round.</summary>
    private const float TURN_START_ANGLE = 70f, TURN_STOP_ANGLE = 15f;

    private const float TURN_SPEED = 150f;

    public Camera _View;
    public string _SitAnim = "Sit";
    public string _HeadBone = "Head";

    private bool mIsTurning;

    private bool pIsSitting => _IdleAnimName == _SitAnim;

    public string Describe() =>
        mState == Character_State.move ? (mMoveSpeed >= _RunSpeed ? "It runs after you." : "It follows you.")
        : !IsAnimIdle(GetCurrentAnimation(), out _) ? "What a trick!"
        : pIsSitting ? "It sits, and looks at what you point at."
        : "It waits for you. Tap it for a trick.";

    public override void SetState(Character_State state)
    {
        if (state == Character_State.move || mState == Character_State.move)
        {
            _IdleAnimName = _AnimNameIdle;
        }
        base.SetState(state);
    }

    public override void DoFidget()
    {
        if (!pIsSitting)
        {
            _IdleAnimName = _SitAnim;
            PlayIdleAnimation();
        }
    }

    public override void UpdateAI()
    {
        base.UpdateAI();
        if (mState != Character_State.idle || !IsAnimIdle(GetCurrentAnimation(), out _))
        {
            return;
        }
        Ray ray = _View.ScreenToRay(Runtime.Current.Input.MousePosition);
        Vector3 position = ray.At(POINTER_DEPTH * Vector3.Distance(ray.Origin, transform.Position));
        SetLookAt(position, tween: true);
        Quaternion targetRotation = Rotations.FromDirection((position - transform.Position) with { Y = 0f }, Vector3.UnitY);
        mIsTurning = Rotations.GetAngle(transform.Rotation, targetRotation) > (mIsTurning ? TURN_STOP_ANGLE : TURN_START_ANGLE);
        if (mIsTurning)
        {
            StandUp();
            transform.Rotation = Rotations.RotateTowards(transform.Rotation, targetRotation, TURN_SPEED * Runtime.Current.Time.Delta);
        }
    }

    protected override void OnStarted()
    {
        base.OnStarted();
        SetCamera(_View);
        SetHeadBoneFind(_HeadBone);
    }

    private void StandUp()
    {
        ResetFidgetTimer();
        if (pIsSitting)
        {
            _IdleAnimName = _AnimNameIdle;
            PlayIdleAnimation();
        }
    }
}
