using Veltrix.Pet;
using Veltrix.Splines;
using Veltrix.Ui;

namespace Brindlemoor.Workbench;

/// <summary>
/// A fox that follows a person about a meadow, sits down where it waits, and looks at the pointer. Beside them is a cub with a
/// mind; the objects of its states are named after what it does there.
/// </summary>
public class FollowerPage : UI
{
    private const float TURN_RADIUS = 0.8f;
    private const float STROLL = 2f;

    public SceneObject _World;
    public UIWidget _Report;

    /// <summary>The fox stays where it is.</summary>
    public UIToggleButton _Stays;

    /// <summary>The cub does something else.</summary>
    public UIButton _BtnCub;

    private readonly Spline mWalk = new(0, looping: false, constSpeed: true, alignTangent: false, hasQ: false);
    private Stroller mPerson;
    private MeadowFox mFox;
    private Transform mFlag;
    private AIActor mCub;
    private Transform[] mWhims;
    private int mWhim;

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
        mWhims = [.. mCub._BehaviorsRoot!.Transform];
        mCub.SetState(mWhim);
    }

    protected override void OnDestroyed()
    {
        base.OnDestroyed();
        AvAvatar.pObject = null;
    }

    protected override void OnFrame()
    {
        base.OnFrame();
        string report = $"{mFox.Describe()}\nThe cub {mWhims[mWhim].Name}.";
        if (_Report.pText != report)
        {
            _Report.pText = report;
        }
    }

    protected override void OnClick(UIWidget widget, PointerEvent eventData)
    {
        if (widget == _BtnCub)
        {
            mWhim = (mWhim + 1) % mWhims.Length;
            mCub.SetState(mWhim);
        }
    }

    protected override void OnCheckedChanged(UIToggleButton toggleButton, bool isChecked) => mFox.SetFollowAvatar(!_Stays.pChecked);

    private void WalkTo(Vector3 place)
    {
        mFlag.Owner.IsActive = true;
        mFlag.Position = place;
        mWalk.GeneratePath(mPerson.transform, mFlag, TURN_RADIUS, 0f, endAlign: false, 0f);
        mWalk.GenerateTangents();
        mPerson.SetSpline(mWalk);
        mPerson.Speed = STROLL;
    }
}

/// <summary>A figure that goes along its path, and that pets can follow.</summary>
public class Stroller : SplineControl, IPetLeader
{
    private const float FADE = 0.25f;

    public ClipPlayer _Clips;
    public float _TopSpeed = 2f;

    private string mShown = "";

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
        if (clip != mShown)
        {
            mShown = clip;
            _Clips.CrossFade(clip, FADE);
        }
    }
}

/// <summary>Sits down when it gets bored, and looks at the pointer whenever it waits.</summary>
public class MeadowFox : PsPet
{
    /// <summary>How near to the camera the pointer is thought to be, as a share of the way from there to the fox.</summary>
    private const float POINTER_DEPTH = 0.7f;

    /// <summary>It turns round when the pointer is further aside than this, until it nearly faces it. In degrees.</summary>
    private const float BEHIND = 70f, TURNED = 15f;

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
        Vector3 place = ray.At(POINTER_DEPTH * Vector3.Distance(ray.Origin, transform.Position));
        SetLookAt(place, tween: true);
        Quaternion wanted = Rotations.Looking((place - transform.Position) with { Y = 0f }, Vector3.UnitY);
        mIsTurning = Rotations.Angle(transform.Rotation, wanted) > (mIsTurning ? TURNED : BEHIND);
        if (mIsTurning)
        {
            StandUp();
            transform.Rotation = Rotations.Towards(transform.Rotation, wanted, TURN_SPEED * Runtime.Current.Time.Delta);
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
