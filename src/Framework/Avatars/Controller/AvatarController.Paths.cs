using Veltrix.Inputs;
using Veltrix.Scenery;
using Veltrix.Splines;

namespace Veltrix.Avatars;

// Walks to a clicked position, and moves along a spline.
public partial class AvatarController
{
    private const string LEFT_MOUSE_BUTTON = "MouseLeft";

    /// <summary>Distance at which the figure has reached its target.</summary>
    private const float ARRIVAL_DISTANCE = 0.2f;

    /// <summary>A longer path is marked with an arrow at its end.</summary>
    private const float MIN_ARROW_DISTANCE = 10f;

    /// <summary>How many times faster than its path speed the figure may move to catch up after a delay.</summary>
    private const float MAX_CATCH_UP_FACTOR = 2f;

    private const float SPLINE_STEP_HEIGHT = 0.65f;

    /// <summary>Upward speed of a figure that leaves a spline, low enough to stay on the ground.</summary>
    private const float SPLINE_EXIT_UPWARD_SPEED = 0.1f;

    private readonly List<SceneObject> mPathMarkers = [];

    /// <summary>The object to which the figure walks, to activate it.</summary>
    private SceneObject? mActivateObject;

    /// <summary>Sends the figure to a position that the player has clicked, and moves it along its path. In the air, clicks are ignored.</summary>
    public void MouseUpdate()
    {
        CheckIsCurrentPlayer(nameof(MouseUpdate));
        if (!IsFlyingOrGliding()
            && mState != AvatarState.FALLING
            && VlxInput.GetButtonUp(LEFT_MOUSE_BUTTON)
            && IsClick()
            && FindClickedPosition(out Vector3 position)
            && (!TryGet(out IAvatarNavigator? navigator) || navigator.FindWalkablePosition(ref position)))
        {
            MoveTo(position);
        }
        if (mSpline is null)
        {
            return;
        }
        base.OnFrame();
        if (mEndReached)
        {
            SceneObject? target = mActivateObject;
            ClearSpline();
            Activate(target);
        }
    }

    public void MoveTo(Vector3 targetPos)
    {
        if (TryGet(out IAvatarNavigator? navigator))
        {
            navigator.pMessageObject = pEndSplineMessageObject;
            navigator.pTargetPos = targetPos;
            ((Component)navigator).Enabled = true;
        }
        else
        {
            FindPath(transform.Position, targetPos);
            mActivateObject = null;
            MarkDestination(targetPos);
        }
        pState = AvatarState.IDLE;
    }

    /// <summary>Message handler: sends the figure to a clicked object. An object within range reacts by itself.</summary>
    public void OnClick(SceneObject go)
    {
        if (_ControlMode is not (AvatarControlMode.MOUSE or AvatarControlMode.BOTH)
            || !AvAvatar.pInputEnabled
            || IsFlyingOrGliding()
            || !go.TryGet(out ObjectClickable? clicked))
        {
            return;
        }
        Vector3 position = go.Transform.Position;
        if (clicked._Range == 0f || Vector3.Distance(transform.Position, position) <= clicked._Range)
        {
            return;
        }
        position += go.Transform.TransformDirection(clicked._Offset);
        if (GetHorizontalDistance(position) < ARRIVAL_DISTANCE)
        {
            Activate(go);
            return;
        }
        // The figure may be walking to another target.
        EndWalk();
        FindPath(transform.Position, position);
        pState = AvatarState.IDLE;
        mActivateObject = go;
    }

    /// <summary>Stops a walk that was started by a click.</summary>
    public void EndWalk()
    {
        if (TryGet(out IAvatarNavigator? navigator))
        {
            ((Component)navigator).Enabled = false;
        }
        ClearSpline();
    }

    /// <summary>Sends the figure in a straight line from one position to another.</summary>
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
        ResetRootRotation();
        pRotation = (pCurrentStateData?._RotSpeed ?? 0f) * inDir * Runtime.Current.Time.Delta;
        Rotate(pRotation);
    }

    public override void SetSpline(Spline? sp)
    {
        base.SetSpline(sp);
        mPathMarkers.ForEach(static marker => Destroy(marker));
        mPathMarkers.Clear();
        pController.SlopeLimit = sp is null ? mSlopeLimit : 90f;
        pController.StepHeight = sp is null ? mStepOffset : SPLINE_STEP_HEIGHT;
        if (sp is null)
        {
            pVelocity = new Vector3(0f, pGravity == 0f ? 0f : SPLINE_EXIT_UPWARD_SPEED, 0f);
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
        mSpline.GetPosQuatByDist(p, out Vector3 position, out Quaternion rotation);
        if (mState == AvatarState.ZIPLINE)
        {
            carrier!.Position = position;
            carrier.Rotation = rotation;
        }
        else
        {
            WalkTowards(position, Runtime.Current.Time.Delta);
        }
    }

    private static void Activate(SceneObject? target)
    {
        if (target != null)
        {
            target.Send("OnActivate");
        }
    }

    /// <summary>Gets the clicked position in the scene. Only clicks higher on the screen than the figure count.</summary>
    private static bool FindClickedPosition(out Vector3 position)
    {
        position = default;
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
        position = hit.Point;
        return true;
    }

    /// <summary>Whether the press that has ended was a click, and did not turn the camera or move the joystick.</summary>
    private static bool IsClick() => AvAvatar.pAvatarCam == null || !AvAvatar.pAvatarCam.TryGet(out AvatarCamera? camera) || camera.pIsClick;

    private float GetHorizontalDistance(Vector3 position) => ((position - transform.Position) with { Y = 0f }).Length();

    /// <summary>Sets the velocity instead of the position, so that the figure collides with obstacles.</summary>
    private void WalkTowards(Vector3 position, float seconds)
    {
        Vector3 movement = (position - transform.Position) with { Y = 0f };
        float length = movement.Length();
        if (length < 1e-4f || seconds <= 0f)
        {
            return;
        }
        transform.Rotation = Rotations.FromDirection(movement, Vector3.UnitY);
        movement *= Math.Min(1f / seconds, Speed * MAX_CATCH_UP_FACTOR / length);
        pVelocity = movement with { Y = pVelocity.Y };
    }

    private void MarkDestination(Vector3 position)
    {
        float ground = Utilities.GetGroundHeight(position + new Vector3(0f, 100f, 0f), 200f);
        position.Y = float.IsFinite(ground) ? ground + 0.01f : position.Y;
        AddPathMarker(pProperties == null ? null : pProperties._NavTarget, position);
        if (GetHorizontalDistance(position) > MIN_ARROW_DISTANCE && pProperties != null && pProperties._NavArrow != null)
        {
            AddPathMarker(pProperties._NavArrow, position + pProperties._NavArrow.Transform.Position);
        }
    }

    private void AddPathMarker(SceneObject? template, Vector3 position)
    {
        if (template == null)
        {
            return;
        }
        SceneObject marker = Instantiate(template);
        marker.Name = template.Name;
        marker.Transform.Position = position;
        mPathMarkers.Add(marker);
    }
}
