/*
 * Runs one movement node at a time, held in mBehavior, and passes the node's outcome on as its
 * own. OnStart picks the first node by distance, Think drives it and replaces it when it fails or
 * the target gets too far away, and OnTerminate ends the one still running. StartNode ends the old
 * node before it starts a new one. After an outcome no node is left, and Think only repeats State
 * until OnStart runs again.
 */
namespace Veltrix.Pet;

/// <summary>
/// Gets to a target by any means: backwards if the creature is too close, otherwise on foot. If that fails it flies, and if that
/// fails too it teleports. The nodes for this are on the same object; missing ones are added.
/// </summary>
public class AIBehavior_NavigateTo : AIBehavior
{
    public AITarget _Target = new();
    public string _HeadBoneName = "";
    public float _ArriveDistance = 0.05f;
    /// <summary>
    /// In spite of its name, a target beyond this distance first makes the creature fly; it
    /// teleports only if the flight fails.
    /// </summary>
    public float _TeleportIfFartherThan = 30f;

    private AIBehavior? mBehavior;

    public enum NavigateToBehaviorState
    {
        WAITING = 0,
        MOVING_BACKWARDS = 1,
        FOLLOWING_PATH = 2,
        FLYING_TO = 3,
        TELEPORTING = 4,
    }

    /// <summary>How the creature is moving to the target at the moment.</summary>
    public NavigateToBehaviorState mNavigationState { get; private set; }

    public override void OnStart(AIActor Actor)
    {
        base.OnStart(Actor);
        _Target.Actor = Actor;
        _ForceExecution = false;
        // The distance to the head bone is added: with 0.05 and a head 1.2 away the limit is 1.25,
        // so a target at 1 means stepping back and one at 2 means a path.
        float minDistance = _ArriveDistance + Actor.DistanceTo(Actor.FindBone(_HeadBoneName, isHead: false));
        if (AIActor.FlatDistance(_Target.GetLocation(), Actor.Position) < minDistance)
        {
            AIBehavior_MoveBackwardFrom moveBackward = GetOrAddNode<AIBehavior_MoveBackwardFrom>();
            (moveBackward._Target, moveBackward._ClosestDistToReach, moveBackward._BoneName) = (_Target, _ArriveDistance, _HeadBoneName);
            StartNode(NavigateToBehaviorState.MOVING_BACKWARDS, moveBackward, Actor);
        }
        else
        {
            AIBehavior_PathTo path = GetOrAddNode<AIBehavior_PathTo>();
            (path._Target, path._BoneName, path._ArriveWhenCloserThan) = (_Target, _HeadBoneName, _ArriveDistance);
            path._DisablePathFindingIfFartherThan = _TeleportIfFartherThan;
            StartNode(NavigateToBehaviorState.FOLLOWING_PATH, path, Actor);
        }
    }

    public override AIBehaviorState Think(AIActor Actor)
    {
        if (mBehavior == null)
        {
            return State;
        }
        if (mBehavior.State != AIBehaviorState.ACTIVE)
        {
            // The node reached this state in an earlier call, so its outcome is passed on one
            // Think later. A failed step back also ends here as FAILED, without a flight.
            AIBehaviorState outcome = mBehavior.State;
            EndCurrentNode(Actor);
            return SetState(outcome);
        }
        // The path node checks this distance itself and fails; the node for stepping back does
        // not, so it is checked here.
        bool isTooFar = mNavigationState == NavigateToBehaviorState.MOVING_BACKWARDS
            && Vector3.Distance(_Target.GetLocation(), Actor.Position) > _TeleportIfFartherThan;
        bool hasFailed = isTooFar || mBehavior.Think(Actor) == AIBehaviorState.FAILED;
        if (isTooFar || (hasFailed && mNavigationState == NavigateToBehaviorState.FOLLOWING_PATH))
        {
            StartFlyTo(Actor);
        }
        else if (hasFailed && mNavigationState == NavigateToBehaviorState.FLYING_TO)
        {
            StartTeleporting(Actor);
        }
        return State;
    }

    public override void OnTerminate(AIActor Actor)
    {
        base.OnTerminate(Actor);
        EndCurrentNode(Actor);
        _ForceExecution = false;
    }

    /// <summary>Starts to fly; no other behaviour may interrupt the flight.</summary>
    private void StartFlyTo(AIActor actor)
    {
        _ForceExecution = true;
        AIBehavior_TeleportByFlying flight = GetOrAddNode<AIBehavior_TeleportByFlying>();
        flight._Target = _Target;
        StartNode(NavigateToBehaviorState.FLYING_TO, flight, actor);
        // The flight fails in its OnStart for a flightless pet or a blocked sky. Without this
        // check, the next Think would pass FAILED on instead of teleporting.
        if (flight.State == AIBehaviorState.FAILED)
        {
            StartTeleporting(actor);
        }
    }

    private void StartTeleporting(AIActor actor)
    {
        _ForceExecution = false;
        AIBehavior_TeleportTo teleport = GetOrAddNode<AIBehavior_TeleportTo>();
        teleport._Target = _Target;
        StartNode(NavigateToBehaviorState.TELEPORTING, teleport, actor);
    }

    private void StartNode(NavigateToBehaviorState state, AIBehavior behavior, AIActor actor)
    {
        EndCurrentNode(actor);
        mNavigationState = state;
        mBehavior = behavior;
        behavior.OnStart(actor);
    }

    private void EndCurrentNode(AIActor actor)
    {
        if (mBehavior != null)
        {
            mBehavior.OnTerminate(actor);
            // Keeps a node from being terminated twice, as Think, StartNode and OnTerminate can
            // all get here.
            mBehavior = null;
        }
    }

    private T GetOrAddNode<T>() where T : AIBehavior => Get<T>() is var found && found != null ? found : Owner.Add<T>();
}
