using Veltrix.Splines;
using Veltrix.Ui;

namespace Brindlemoor.Workbench;

/// <summary>A pet that walks round a path and waits at its gate, and a person who walks to where the player taps.</summary>
public class PathsPage : UI
{
    private const float STONE_GAP = 0.55f;
    private const float TURN_RADIUS = 1.2f;
    private const float WALKING_SPEED = 2.4f;

    public SceneObject _World;

    /// <summary>Prefab that marks the paths.</summary>
    public SceneObject _Stone;

    public UIWidget _Report;
    public UIButton _BtnSendOn;

    /// <summary>Checked if the person has to turn in the flag's direction at the end of the path.</summary>
    public UIToggleButton _Facing;

    private readonly Spline mWalk = new(0, looping: false, constSpeed: true, alignTangent: false, hasQ: false);
    private readonly List<SceneObject> mWalkStones = [];
    private SceneObject mWorld;
    private SplineControl mPerson;
    private SplineControlModifier mGate;
    private Transform mFlag;

    protected override void OnStarted()
    {
        base.OnStarted();
        mWorld = Instantiate(_World);
        mPerson = mWorld.Transform.Find("Person")!.Get<SplineControl>()!;
        mFlag = mWorld.Transform.Find("Flag")!;
        mGate = mWorld.GetBelow<SplineControlModifier>()!;
        mGate._Halt._MessageObject = Owner;
        mWorld.GetBelow<PathGround>()!.OnTapped += WalkTo;
        SplineControl pet = mWorld.Transform.Find("Pet")!.Get<SplineControl>()!;
        pet.ResetSpline();
        LayStones(pet.mSpline!, []);
        _Report.pText = "The pet is on its way.";
    }

    protected override void OnFrame()
    {
        base.OnFrame();
        if (mPerson.mEndReached)
        {
            mPerson.Speed = 0f;
        }
    }

    protected override void OnClick(UIWidget widget, PointerEvent eventData)
    {
        if (widget == _BtnSendOn)
        {
            _BtnSendOn.pState = WidgetState.DISABLED;
            mGate.ResumeStep(isForceResume: true);
            _Report.pText = "The pet is on its way.";
        }
    }

    /// <summary>Called by the gate when it has stopped the pet.</summary>
    private void OnHalted()
    {
        _BtnSendOn.pState = WidgetState.INTERACTIVE;
        _Report.pText = "The pet waits at the gate and looks at you.";
    }

    private void WalkTo(Vector3 position)
    {
        mFlag.Owner.IsActive = true;
        mFlag.Position = position;
        mWalk.GeneratePath(mPerson.transform, mFlag, TURN_RADIUS, 0f, _Facing.pChecked, 0f);
        mWalk.GenerateTangents();
        mPerson.SetSpline(mWalk);
        mPerson.Speed = WALKING_SPEED;
        LayStones(mWalk, mWalkStones);
    }

    /// <summary>Marks a path on the ground with stones, which replace the old ones.</summary>
    private void LayStones(Spline path, List<SceneObject> stones)
    {
        stones.ForEach(static stone => Destroy(stone));
        stones.Clear();
        int count = (int)(path.mLinearLength / STONE_GAP) + 1;
        for (int i = 0; i < count; i++)
        {
            path.GetPosQuatByTime((float)i / count, out Vector3 position, out _);
            float height = Utilities.GetGroundHeight(position + (Vector3.UnitY * 5f), 10f);
            SceneObject stone = Instantiate(_Stone, mWorld.Transform);
            stone.Transform.Position = float.IsFinite(height) ? position with { Y = height } : position;
            stones.Add(stone);
        }
    }
}

/// <summary>Raises an event with the point at which the ground is tapped.</summary>
public class PathGround : Component, IClickHandler
{
    public event Action<Vector3>? OnTapped;

    public void OnPointerClick(PointerEvent pointer) => OnTapped?.Invoke(pointer.Hit.WorldPosition);
}
