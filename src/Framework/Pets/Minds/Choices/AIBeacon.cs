namespace Veltrix.Pet;

/// <summary>A point in the scene that offers a behaviour to creatures nearby. Only one creature at a time can use it.</summary>
public class AIBeacon : Component
{
    /// <summary>Evaluator of the offered behaviour; if null, the first one on this object or below it.</summary>
    public AIEvaluator? _EvaluatorRoot;

    /// <summary>Distance up to which creatures notice it; 0 for any distance.</summary>
    public float _Radius = 10f;

    /// <summary>Whether only creatures that follow the player notice it.</summary>
    public bool _OnlyMainAvatar;

    /// <summary>All beacons that have a behaviour to offer.</summary>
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

/// <summary>
/// An arbiter that also chooses among the behaviours of beacons. It keeps a beacon's behaviour until this node ends or the beacon is
/// destroyed.
/// </summary>
public class AIBehavior_Arbiter_BeaconScanner : AIBehavior_Arbiter
{
    public float _TimeBetweenScans = 1f;

    private readonly Dictionary<AIBeacon, AIEvaluator> mBeacons = [];
    private readonly List<AIBeacon> mBeaconsToDrop = [];
    private float TimeOfNextScan;

    public override AIBehaviorState Think(AIActor Actor)
    {
        if (TimeOfNextScan <= Runtime.Current.Time.UnscaledNow)
        {
            ScanForNewBeacons(Actor);
        }
        return base.Think(Actor);
    }

    /// <summary>Returns the beacons' behaviours, so that other creatures can use them and they aren't destroyed with this one.</summary>
    public override void OnTerminate(AIActor Actor)
    {
        base.OnTerminate(Actor);
        mBeaconsToDrop.AddRange(mBeacons.Keys);
        DropBeacons(Actor);
        TimeOfNextScan = 0f;
    }

    public void ScanForNewBeacons(AIActor Actor)
    {
        TimeOfNextScan = Runtime.Current.Time.UnscaledNow + _TimeBetweenScans;
        foreach (AIBeacon beacon in mBeacons.Keys)
        {
            if (!AIBeacon.Beacons.Contains(beacon))
            {
                mBeaconsToDrop.Add(beacon);
            }
        }
        DropBeacons(Actor);
        foreach (AIBeacon beacon in AIBeacon.Beacons)
        {
            if (beacon != null
                && !mBeacons.ContainsKey(beacon)
                && IsFree(beacon.GetEvaluator())
                && CanPerceive(beacon, Actor)
                && beacon.CanBePerceivedBy(Actor, this))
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

    /// <summary>Returns a behaviour to its beacon, or destroys it if the beacon is gone.</summary>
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

    private void DropBeacons(AIActor actor)
    {
        foreach (AIBeacon beacon in mBeaconsToDrop)
        {
            DropBeacon(beacon, actor);
        }
        mBeaconsToDrop.Clear();
    }

    /// <summary>Whether no other creature uses the behaviour at the moment. The object of a behaviour in use is a child of that creature's arbiter.</summary>
    private static bool IsFree(AIEvaluator? evaluator) =>
        evaluator != null && evaluator.Transform.Parent is var parent && (parent == null || !parent.TryGet(out AIBehavior_Arbiter_BeaconScanner? _));
}
