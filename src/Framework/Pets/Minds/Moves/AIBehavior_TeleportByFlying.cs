namespace Veltrix.Pet;

/// <summary>
/// Flies to a distant target: up to a point above the middle of the route, and down from there. Fails if the pet can't fly, or if
/// something is above the start or the target.
/// </summary>
public class AIBehavior_TeleportByFlying : AIBehavior
{
    private const float FADE_SECONDS = 0.2f;

    /// <summary>Progress per second, as a fraction of one half of the route.</summary>
    private const float PROGRESS_PER_SECOND = 0.7f;

    /// <summary>Degrees per second.</summary>
    private const float TURN_SPEED = 860f;

    public AITarget _Target = new();
    public string _LandAnim = "IdleStand";
    public string _FlyingUpAnim = "GainingAltitudeFlap";
    public string _FlyingDownAnim = "FlyForward";

    /// <summary>Evaluator of the idle behaviour; its priority is 1 during the flight and 0 afterwards.</summary>
    public AIEvaluator? EvaluatorIdle;

    private Vector3 mStartPos;
    private Vector3 mMiddlePos;
    private Vector3 mEndPos;
    private TeleportFlyState mFlyState;
    private float mMovementPct;
    private float mPctToMoveEachFrameAtTheEnd;
    private float mRemainingAnimTime;

    public enum TeleportFlyState
    {
        FLYING_UP = 0,
        FLYING_DOWN = 1,
        LANDING = 2,
        DONE = 3,
    }

    public override void OnStart(AIActor Actor)
    {
        mStartPos = Actor.transform.Position;
        ComputeMiddleAndEnd(Actor);
        bool isFlightless = Actor.pPet is var pet && pet != null && pet.pIsFlightless;
        if (isFlightless || IsBlockedAbove(mStartPos) || IsBlockedAbove(mEndPos))
        {
            State = AIBehaviorState.FAILED;
            return;
        }
        mFlyState = TeleportFlyState.FLYING_UP;
        mMovementPct = 0f;
        base.OnStart(Actor);
        SetIdlePriority(1f);
        Actor.FadeTo(_FlyingUpAnim, FADE_SECONDS, wrap: null, stopsAll: true);
    }

    public override AIBehaviorState Think(AIActor Actor)
    {
        if (State == AIBehaviorState.FAILED)
        {
            return State;
        }
        ComputeMiddleAndEnd(Actor);
        float slowdownFactor = mFlyState == TeleportFlyState.FLYING_DOWN ? Math.Clamp(mMovementPct / 0.85f, 0f, 1f) : 0f;
        mMovementPct += float.Lerp(PROGRESS_PER_SECOND, mPctToMoveEachFrameAtTheEnd, slowdownFactor) * Actor.DeltaTime;
        UpdateFlyState(Actor);
        if (mFlyState == TeleportFlyState.DONE)
        {
            SetIdlePriority(0f);
            return SetState(AIBehaviorState.COMPLETED);
        }
        mMovementPct = Math.Clamp(mMovementPct, 0f, 1f);
        if (mFlyState is TeleportFlyState.FLYING_UP or TeleportFlyState.FLYING_DOWN)
        {
            bool isUp = mFlyState == TeleportFlyState.FLYING_UP;
            Actor.transform.Position = isUp
                ? GetFlightPosition(mStartPos, mMiddlePos, isUp, mMovementPct)
                : GetFlightPosition(mMiddlePos, mEndPos, isUp, mMovementPct);
        }
        if (AvAvatar.pObject != null)
        {
            Actor.TurnTo(Actor.GetFacingRotation(AvAvatar.pObject.Transform.Position - Actor.transform.Position), TURN_SPEED);
        }
        return SetState(AIBehaviorState.ACTIVE);
    }

    public override void OnTerminate(AIActor Actor)
    {
        Actor.FallToGround();
        base.OnTerminate(Actor);
        SetIdlePriority(0f);
    }

    /// <summary>Draws one half of a route for 20 seconds, for debugging.</summary>
    public static void DrawSection(Vector3 start, Vector3 end, bool up)
    {
        const int last = 19;
        LineRenderer line = new SceneObject("FlightSection").Add<LineRenderer>();
        (line.StartColor, line.EndColor) = (Color.Blue, Color.Blue);
        (line.StartWidth, line.EndWidth) = (0.05f, 0.05f);
        for (int i = 0; i <= last; i++)
        {
            line.Points.Add(GetFlightPosition(start, end, up, i / (float)last));
        }
        Destroy(line.Owner, 20f);
    }

    /// <summary>Recalculates the middle and the end of the route, as the target may move.</summary>
    private void ComputeMiddleAndEnd(AIActor actor)
    {
        _Target.Actor = actor;
        mEndPos = _Target.GetLocation();
        if (Utilities.GetGroundHeight(mEndPos + (Vector3.UnitY * 2f), 10f) is var ground && float.IsFinite(ground))
        {
            mEndPos.Y = ground;
        }
        float height = Math.Min(AIActor.FlatDistance(mStartPos, mEndPos) * 0.5f, 40f);
        mMiddlePos = (mStartPos + mEndPos) / 2f;
        mMiddlePos.Y = Math.Max(mStartPos.Y, mEndPos.Y) + (1.3f * height);
        // Progress per second, in spite of its name. Long flights slow down near the end; flights straight up or down keep their speed.
        mPctToMoveEachFrameAtTheEnd = height > 0.01f ? 3.21f / height : PROGRESS_PER_SECOND;
    }

    /// <summary>Whether something above a position blocks the flight.</summary>
    private static bool IsBlockedAbove(Vector3 position) =>
        Runtime.Current.Colliders.Cast(new Ray(position + (Vector3.UnitY * 2f), Vector3.UnitY), out _, 8f, Utilities.GetGroundRayCheckLayers());

    private void UpdateFlyState(AIActor actor)
    {
        if (mFlyState == TeleportFlyState.FLYING_UP && mMovementPct >= 1f)
        {
            mFlyState = TeleportFlyState.FLYING_DOWN;
            mMovementPct -= 1f;
            actor.FadeTo(_FlyingDownAnim, FADE_SECONDS, stopsAll: true);
        }
        if (mFlyState == TeleportFlyState.FLYING_DOWN && mMovementPct >= 1f)
        {
            actor.transform.Position = mEndPos;
            mFlyState = TeleportFlyState.LANDING;
            PlayedClip? landing = actor.FadeTo(_LandAnim, FADE_SECONDS, ClipWrap.Hold, stopsAll: true);
            landing?.Time = 0f;
            mRemainingAnimTime = landing is null ? 0f : 0.5f;
        }
        if (mFlyState == TeleportFlyState.LANDING)
        {
            mRemainingAnimTime -= actor.DeltaTime;
            mFlyState = mRemainingAnimTime < 0f ? TeleportFlyState.DONE : mFlyState;
        }
    }

    /// <summary>Returns a position on the route, which rises fast at first and falls fast at the end.</summary>
    private static Vector3 GetFlightPosition(Vector3 from, Vector3 to, bool isUp, float t) =>
        Vector3.Lerp(from, to, t) with { Y = float.Lerp(from.Y, to.Y, isUp ? 1f - ((1f - t) * (1f - t)) : t * t) };

    private void SetIdlePriority(float priority)
    {
        if (EvaluatorIdle != null)
        {
            EvaluatorIdle._Priority = priority;
        }
    }
}
