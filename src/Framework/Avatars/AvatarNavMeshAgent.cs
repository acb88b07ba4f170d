using Veltrix.Inputs;

namespace Veltrix.Avatars;

/// <summary>
/// Walks a figure to a position without the player's control. Enabling the component starts the walk; it disables itself at the end.
/// In a prefab it must be disabled.
/// </summary>
[Requires(typeof(NavAgent))]
public class AvatarNavMeshAgent : Component, IAvatarNavigator
{
    /// <summary>Maximum distance between a requested position and the ground found for it.</summary>
    private const float MAX_GROUND_DISTANCE = 2f;

    /// <summary>Tolerance for rounding errors in the remaining distance.</summary>
    private const float DISTANCE_TOLERANCE = 0.01f;

    private Vector3 mTargetPos;
    private SceneObject? mMessageObject;
    private NavAgent mNavMeshAgent = null!;
    private AvatarController? mAvatarController;
    private AvatarAnim? mAvatarAnim;
    private GraphPlayer? mAvatarAnimator;

    /// <summary>Target of the walk. If it changes during a walk, the figure takes the new path at once.</summary>
    public Vector3 pTargetPos
    {
        set
        {
            mTargetPos = value;
            if (IsActiveAndEnabled)
            {
                Begin();
            }
        }
    }

    /// <summary>Receives "OnPathEndReached", with the figure, at the end of the walk.</summary>
    public SceneObject? pMessageObject
    {
        set => mMessageObject = value;
    }

    public bool FindWalkablePosition(ref Vector3 position)
    {
        if (!NavGround.TryFindNearest(position, MAX_GROUND_DISTANCE, mNavMeshAgent.Areas, out Vector3 ground))
        {
            return false;
        }
        position = ground;
        bool isWalking = mNavMeshAgent.Enabled;
        mNavMeshAgent.Enabled = true;
        mNavMeshAgent.Destination = ground;
        bool isFree = mNavMeshAgent.Status == PathStatus.Complete;
        mNavMeshAgent.Enabled = isWalking;
        if (isWalking)
        {
            mNavMeshAgent.Destination = mTargetPos;
        }
        return isFree;
    }

    protected override void OnCreated()
    {
        mNavMeshAgent = Get<NavAgent>()!;
        mAvatarController = Get<AvatarController>();
        mAvatarAnim = GetBelow<AvatarAnim>(includeInactive: true);
        mAvatarAnimator = mAvatarAnim == null ? null : mAvatarAnim.Get<GraphPlayer>();
    }

    protected override void OnEnabled() => Begin();

    protected override void OnFrame()
    {
        if (mNavMeshAgent.RemainingDistance <= mNavMeshAgent.StoppingDistance + DISTANCE_TOLERANCE
            || IsSteered()
            || (mAvatarAnim != null && mAvatarAnim.pIsCannedAnimPlaying))
        {
            Enabled = false;
        }
        else if (AvAvatar.IsCurrentPlayer(Owner)
            && AvAvatar.pAcceptsInput
            && mAvatarController != null
            && mAvatarController._ControlMode is AvatarControlMode.MOUSE or AvatarControlMode.BOTH)
        {
            // The controller is disabled, but the player may click on another target.
            mAvatarController.MouseUpdate();
        }
    }

    protected override void OnLateFrame()
    {
        if (mAvatarAnimator != null && mNavMeshAgent.RemainingDistance > 0f)
        {
            mAvatarAnimator.SetFloat("fSpeed", 1f);
        }
    }

    protected override void OnDisabled()
    {
        // Must come first: the receiver of the message may start the next walk.
        mNavMeshAgent.Enabled = false;
        EnableAvatarControlling(true);
        if (mMessageObject != null)
        {
            mMessageObject.Send("OnPathEndReached", Owner, needsReceiver: true);
        }
    }

    /// <summary>Whether the player steers the figure; this ends the walk.</summary>
    private bool IsSteered() =>
        AvAvatar.IsCurrentPlayer(Owner) && AvAvatar.pAcceptsInput && (VlxInput.GetAxis("Horizontal") != 0f || VlxInput.GetAxis("Vertical") != 0f);

    private void Begin()
    {
        if (AvAvatar.IsCurrentPlayer(Owner) && Transform.Parent != null)
        {
            // Otherwise the platform on which the figure stands would move it during the walk.
            AvAvatar.SetParentTransform(null);
        }
        mNavMeshAgent.Enabled = true;
        mNavMeshAgent.Destination = mTargetPos;
        if (mNavMeshAgent.Status == PathStatus.Complete)
        {
            if (mAvatarAnim != null)
            {
                // AvatarAnim is disabled during the walk, so a playing animation would never end. One that starts later ends the
                // walk.
                mAvatarAnim.EndCannedAnim(true);
            }
            if (mAvatarController != null)
            {
                // The figure may be following a path to a clicked object.
                mAvatarController.SetSpline(null);
            }
            EnableAvatarControlling(false);
            return;
        }
        VlxDebug.Log("Path cannot be reached!!!!");
        // Otherwise the agent would continue from there to the end of its incomplete path.
        mNavMeshAgent.Enabled = false;
        Transform.Position = mTargetPos;
    }

    private void EnableAvatarControlling(bool isEnable)
    {
        if (mAvatarAnim != null)
        {
            mAvatarAnim.Enabled = isEnable;
        }
        if (mAvatarController != null)
        {
            mAvatarController.Enabled = isEnable;
        }
    }
}
