using Veltrix.Inputs;
using Veltrix.Scenery;
using Veltrix.Splines;

namespace Veltrix.Avatars;

// Walks to a place that was clicked, and how the figure follows a spline.
public partial class AvatarController
{
    private const string CLICK = "MouseLeft";

    /// <summary>Nearer than this the figure is there.</summary>
    private const float ARRIVED = 0.2f;

    /// <summary>A longer way has an arrow at its end.</summary>
    private const float LONG_WAY = 10f;

    /// <summary>How much faster than its path a figure may be that was held up.</summary>
    private const float CATCHING_UP = 2f;

    private const float STEP_ON_SPLINE = 0.65f;

    /// <summary>How fast a figure goes up that leaves a spline; on the ground it stays there.</summary>
    private const float END_OF_PATH_LIFT = 0.1f;

    private readonly List<SceneObject> mPathMarkers = [];

    /// <summary>What the figure goes to, to switch it on.</summary>
    private SceneObject? mActivateObject;

    /// <summary>Sends the figure where the player has clicked, and on along its way there. Whoever is in the air has to land first.</summary>
    public void MouseUpdate()
    {
        DemandPlayers(nameof(MouseUpdate));
        if (!IsFlyingOrGliding() && mState != AvatarState.FALLING && VlxInput.GetButtonUp(CLICK) && IsClick() && FindClickedPlace(out Vector3 place)
            && (!TryGet(out IAvatarGuide? guide) || guide.FindGround(ref place)))
        {
            MoveTo(place);
        }
        if (mSpline is null)
        {
            return;
        }
        base.OnFrame();
        if (mEndReached)
        {
            SceneObject? goal = mActivateObject;
            ClearSpline();
            Activate(goal);
        }
    }

    public void MoveTo(Vector3 targetPos)
    {
        if (TryGet(out IAvatarGuide? guide))
        {
            guide.pMessageObject = pEndSplineMessageObject;
            guide.pTargetPos = targetPos;
            ((Component)guide).Enabled = true;
        }
        else
        {
            FindPath(transform.Position, targetPos);
            mActivateObject = null;
            MarkEnd(targetPos);
        }
        pState = AvatarState.IDLE;
    }

    /// <summary>The message that something was clicked that the figure shall go to. What is near enough answers by itself.</summary>
    public void OnClick(SceneObject go)
    {
        if (_ControlMode is not (AvatarControlMode.MOUSE or AvatarControlMode.BOTH) || !AvAvatar.pInputEnabled || IsFlyingOrGliding() || !go.TryGet(out ObjectClickable? clicked))
        {
            return;
        }
        Vector3 place = go.Transform.Position;
        if (clicked._Range == 0f || Vector3.Distance(transform.Position, place) <= clicked._Range)
        {
            return;
        }
        place += go.Transform.TransformDirection(clicked._Offset);
        if (FlatDistance(place) < ARRIVED)
        {
            Activate(go);
            return;
        }
        // It may be on its way to somewhere else.
        EndWalk();
        FindPath(transform.Position, place);
        pState = AvatarState.IDLE;
        mActivateObject = go;
    }

    /// <summary>Lets the figure stand where it is, wherever a click has sent it.</summary>
    public void EndWalk()
    {
        if (TryGet(out IAvatarGuide? guide))
        {
            ((Component)guide).Enabled = false;
        }
        ClearSpline();
    }

    /// <summary>Sends the figure straight from one place to another.</summary>
    public bool FindPath(Vector3 start, Vector3 end)
    {
        var path = new Spline([start, end], [], [0f, 0f], looping: false, constSpeed: true, alignTangent: true);
        SetSpline(path);
        Speed = pMaxForwardSpeed;
        mCurSpeed = 0f;
        VlxInput.ResetInputAxes();
        return true;
    }

    public void OnRotate(float inDir)
    {
        ClearSpline();
        Straighten();
        pRotation = (pCurrentStateData?._RotSpeed ?? 0f) * inDir * Runtime.Current.Time.Delta;
        Rotate(pRotation);
    }

    public override void SetSpline(Spline? sp)
    {
        base.SetSpline(sp);
        mPathMarkers.ForEach(static marker => Destroy(marker));
        mPathMarkers.Clear();
        pController.SlopeLimit = sp is null ? mSlopeLimit : 90f;
        pController.StepHeight = sp is null ? mStepOffset : STEP_ON_SPLINE;
        if (sp is null)
        {
            pVelocity = new Vector3(0f, pGravity == 0f ? 0f : END_OF_PATH_LIFT, 0f);
            mActivateObject = null;
        }
    }

    public override void SetPosOnSpline(float p)
    {
        Transform? carrier = transform.Parent;
        if (mSpline is null || (IsOnSpline(mState) && !(mState == AvatarState.ZIPLINE && carrier != null)))
        {
            base.SetPosOnSpline(p);
            return;
        }
        CurrentPos = p;
        mSpline.GetPosQuatByDist(p, out Vector3 place, out Quaternion turn);
        if (mState == AvatarState.ZIPLINE)
        {
            carrier!.Position = place;
            carrier.Rotation = turn;
        }
        else
        {
            WalkTowards(place, Runtime.Current.Time.Delta);
        }
    }

    private static void Activate(SceneObject? goal)
    {
        if (goal != null)
        {
            goal.Send("OnActivate");
        }
    }

    /// <summary>Only places count that lie farther away on the screen than the figure.</summary>
    private static bool FindClickedPlace(out Vector3 place)
    {
        place = default;
        Vector3 pointer = VlxInput.mousePosition;
        var point = new Vector2(pointer.X, pointer.Y);
        Vector2 screen = Runtime.Current.Screen.Size;
        if (point.X < 0f || point.Y < 0f || point.X > screen.X || point.Y > screen.Y
            || AvAvatar.pAvatarCam == null || !AvAvatar.pAvatarCam.TryGet(out Camera? camera)
            || camera.WorldToScreen(AvAvatar.position).Y >= point.Y
            || Runtime.Current.Pointer.CastTop(point).Caster is CanvasRaycaster)
        {
            return false;
        }
        int layers = camera.LayerMask & ~Utilities.GetLayerMask("Avatar", "Ignore Raycast", "IgnoreGroundRay");
        if (!Runtime.Current.Colliders.Cast(camera.ScreenToRay(point), out RayHit hit, layers: layers) || hit.Collider.Owner.Has(typeof(ObjectClickable)))
        {
            return false;
        }
        place = hit.Point;
        return true;
    }

    /// <summary>Whether the press that has ended was more than a turn of the camera or a pull at the stick.</summary>
    private static bool IsClick() => AvAvatar.pAvatarCam == null || !AvAvatar.pAvatarCam.TryGet(out AvatarCamera? camera) || camera.pIsClick;

    private float FlatDistance(Vector3 place) => ((place - transform.Position) with { Y = 0f }).Length();

    /// <summary>The figure goes on its own feet, so that it meets what is in its way.</summary>
    private void WalkTowards(Vector3 place, float seconds)
    {
        Vector3 way = (place - transform.Position) with { Y = 0f };
        float length = way.Length();
        if (length < 1e-4f || seconds <= 0f)
        {
            return;
        }
        transform.Rotation = Rotations.Looking(way, Vector3.UnitY);
        way *= Math.Min(1f / seconds, Speed * CATCHING_UP / length);
        pVelocity = way with { Y = pVelocity.Y };
    }

    private void MarkEnd(Vector3 place)
    {
        float ground = Utilities.GetGroundHeight(place + new Vector3(0f, 100f, 0f), 200f);
        place.Y = float.IsFinite(ground) ? ground + 0.01f : place.Y;
        Mark(pProperties == null ? null : pProperties._NavTarget, place);
        if (FlatDistance(place) > LONG_WAY && pProperties != null && pProperties._NavArrow != null)
        {
            Mark(pProperties._NavArrow, place + pProperties._NavArrow.Transform.Position);
        }
    }

    private void Mark(SceneObject? template, Vector3 place)
    {
        if (template == null)
        {
            return;
        }
        SceneObject marker = Instantiate(template);
        marker.Name = template.Name;
        marker.Transform.Position = place;
        mPathMarkers.Add(marker);
    }
}
