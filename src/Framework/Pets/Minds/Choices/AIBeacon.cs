namespace Veltrix.Pet;

/// <summary>Something in the scene that creatures near it may want to do. It lends its choice to the first who comes.</summary>
public class AIBeacon : Component
{
    /// <summary>The choice with its behaviour; without one, the first on this object or below it.</summary>
    public AIEvaluator? _EvaluatorRoot;

    /// <summary>How far it reaches; 0 for everywhere.</summary>
    public float _Radius = 10f;

    /// <summary>Only for creatures that follow the player.</summary>
    public bool _OnlyMainAvatar;

    /// <summary>All that have a choice to lend.</summary>
    public static List<AIBeacon> Beacons { get; } = [];

    public virtual AIEvaluator? GetEvaluator() => _EvaluatorRoot;

    public virtual bool CanBePerceivedBy(AIActor Actor, AIBehavior_Arbiter_BeaconScanner Scanner)
    {
        bool isFar = _Radius > 0f && Vector3.Distance(Actor.Position, Transform.Position) > _Radius;
        return !isFar && (!_OnlyMainAvatar || (AvAvatar.pObject != null && Actor.GetAvatar() == AvAvatar.pObject.Transform));
    }

    protected override void OnStarted()
    {
        if (_EvaluatorRoot == null)
        {
            _EvaluatorRoot = GetBelow<AIEvaluator>();
        }
        if (_EvaluatorRoot != null)
        {
            _EvaluatorRoot.CheckForChildEvaluators();
            Beacons.Add(this);
        }
    }

    protected override void OnDestroyed() => Beacons.Remove(this);
}

/// <summary>An arbiter that also chooses among what beacons lend. It keeps a choice until it ends, or until the beacon is gone.</summary>
public class AIBehavior_Arbiter_BeaconScanner : AIBehavior_Arbiter
{
    public float _TimeBetweenScans = 1f;

    private readonly Dictionary<AIBeacon, AIEvaluator> mBeacons = [];
    private readonly List<AIBeacon> mGone = [];
    private float TimeOfNextScan;

    public override AIBehaviorState Think(AIActor Actor)
    {
        if (TimeOfNextScan <= Runtime.Current.Time.UnscaledNow)
        {
            ScanForNewBeacons(Actor);
        }
        return base.Think(Actor);
    }

    /// <summary>Others may have what was lent, and it isn't lost with the creature.</summary>
    public override void OnTerminate(AIActor Actor)
    {
        base.OnTerminate(Actor);
        mGone.AddRange(mBeacons.Keys);
        DropGone(Actor);
        TimeOfNextScan = 0f;
    }

    public void ScanForNewBeacons(AIActor Actor)
    {
        TimeOfNextScan = Runtime.Current.Time.UnscaledNow + _TimeBetweenScans;
        foreach (AIBeacon beacon in mBeacons.Keys)
        {
            if (!AIBeacon.Beacons.Contains(beacon))
            {
                mGone.Add(beacon);
            }
        }
        DropGone(Actor);
        foreach (AIBeacon beacon in AIBeacon.Beacons)
        {
            if (beacon != null && !mBeacons.ContainsKey(beacon) && IsFree(beacon.GetEvaluator()) && CanPerceive(beacon, Actor) && beacon.CanBePerceivedBy(Actor, this))
            {
                PushBeacon(beacon, Actor);
            }
        }
    }

    public virtual bool CanPerceive(AIBeacon Beacon, AIActor Actor) => true;

    public void PushBeacon(AIBeacon Beacon, AIActor Actor)
    {
        if (Beacon.GetEvaluator() is var evaluator && evaluator != null)
        {
            mBeacons[Beacon] = evaluator;
            PushEvaluator(evaluator);
        }
    }

    /// <summary>Gives a choice back to its beacon, or removes it when there is none any more.</summary>
    public void DropBeacon(AIBeacon Beacon, AIActor Actor)
    {
        if (!mBeacons.Remove(Beacon, out AIEvaluator? evaluator) || evaluator == null)
        {
            return;
        }
        RemoveEvaluator(evaluator, Actor);
        if (Beacon == null)
        {
            Destroy(evaluator.Owner);
        }
        else
        {
            evaluator.Transform.SetParent(Beacon.Transform);
        }
    }

    private void DropGone(AIActor actor)
    {
        foreach (AIBeacon beacon in mGone)
        {
            DropBeacon(beacon, actor);
        }
        mGone.Clear();
    }

    /// <summary>A behaviour can't be that of two creatures at once.</summary>
    private static bool IsFree(AIEvaluator? evaluator) =>
        evaluator != null && evaluator.Transform.Parent is var above && (above == null || !above.TryGet(out AIBehavior_Arbiter_BeaconScanner? _));
}
