using Veltrix.Inputs;

namespace Veltrix.Avatars;

/// <summary>
/// Walks a figure to a place while nobody steers it. Switching it on begins the walk, and it switches itself off at the end;
/// in a template it is off.
/// </summary>
[Requires(typeof(NavAgent))]
public class AvatarNavMeshAgent : Component, IAvatarGuide
{
    /// <summary>So far beside a place its ground may lie.</summary>
    private const float ASIDE = 2f;

    /// <summary>The agent stops as near as numbers allow.</summary>
    private const float SLACK = 0.01f;

    private Vector3 mTargetPos;
    private SceneObject? mMessageObject;
    private NavAgent mNavMeshAgent = null!;
    private AvatarController? mAvatarController;
    private AvatarAnim? mAvatarAnim;
    private GraphPlayer? mAvatarAnimator;

    /// <summary>Where the walk leads. Whoever walks already turns there at once.</summary>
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

    /// <summary>Told "OnPathEndReached", with the figure, at the end.</summary>
    public SceneObject? pMessageObject
    {
        set => mMessageObject = value;
    }

    public bool FindGround(ref Vector3 place)
    {
        if (!NavGround.Nearest(place, ASIDE, mNavMeshAgent.Areas, out Vector3 ground))
        {
            return false;
        }
        place = ground;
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
        if (mNavMeshAgent.RemainingDistance <= mNavMeshAgent.StoppingDistance + SLACK || IsSteered() || (mAvatarAnim != null && mAvatarAnim.pIsCannedAnimPlaying))
        {
            Enabled = false;
        }
        else if (AvAvatar.IsCurrentPlayer(Owner) && AvAvatar.pTakesKeys && mAvatarController != null && mAvatarController._ControlMode is AvatarControlMode.MOUSE or AvatarControlMode.BOTH)
        {
            // The controller rests, but the player may click elsewhere.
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
        // First of all: whoever is told may begin the next walk.
        mNavMeshAgent.Enabled = false;
        EnableAvatarControlling(true);
        if (mMessageObject != null)
        {
            mMessageObject.Send("OnPathEndReached", Owner, needsReceiver: true);
        }
    }

    /// <summary>Who steers goes on by themselves.</summary>
    private bool IsSteered() => AvAvatar.IsCurrentPlayer(Owner) && AvAvatar.pTakesKeys && (VlxInput.GetAxis("Horizontal") != 0f || VlxInput.GetAxis("Vertical") != 0f);

    private void Begin()
    {
        if (AvAvatar.IsCurrentPlayer(Owner) && Transform.Parent != null)
        {
            // It steps off a platform.
            AvAvatar.SetParentTransform(null);
        }
        mNavMeshAgent.Enabled = true;
        mNavMeshAgent.Destination = mTargetPos;
        if (mNavMeshAgent.Status == PathStatus.Complete)
        {
            if (mAvatarAnim != null)
            {
                // It would never see its end. What begins later ends the walk.
                mAvatarAnim.EndCannedAnim(true);
            }
            if (mAvatarController != null)
            {
                // It may be on its way to something that was clicked.
                mAvatarController.SetSpline(null);
            }
            EnableAvatarControlling(false);
            return;
        }
        VlxDebug.Log("Path cannot be reached!!!!");
        // It would go on from there to the end of the way that it has found.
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
