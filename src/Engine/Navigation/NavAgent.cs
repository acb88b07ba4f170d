namespace Engine;

/// <summary>Walks its object over the ground to a destination. It moves with the routines.</summary>
public sealed partial class NavAgent : Component
{
    private Vector3 destination;
    private bool isWanted;

    /// <summary>Where to go. The way there is found at once; it stays after the arrival.</summary>
    public Vector3 Destination
    {
        get => destination;
        set
        {
            destination = value;
            isWanted = true;
            if (IsActiveAndEnabled)
            {
                Follow();
            }
        }
    }

    /// <summary>Stands still, and keeps its way.</summary>
    public bool IsStopped { get; set; }

    /// <summary>Whether there is a way, also after the arrival.</summary>
    public bool HasPath => path.Count > 0 && Status != PathStatus.Invalid;

    /// <summary>How far the way leads; complete while none is wanted.</summary>
    public PathStatus Status { get; private set; }

    /// <summary>A bit for each area that may be crossed.</summary>
    [Authored]
    public int Areas { get; set; } = -1;

    /// <summary>Units a second.</summary>
    [Authored]
    public float Speed { get; set; } = 3.5f;

    /// <summary>Degrees a second.</summary>
    [Authored]
    public float AngularSpeed { get; set; } = 120f;

    /// <summary>By how much it gets faster, and slower, every second.</summary>
    [Authored]
    public float Acceleration { get; set; } = 8f;

    /// <summary>So far from the end of its way it stops.</summary>
    [Authored]
    public float StoppingDistance { get; set; }

    /// <summary>The length of the way that is left, as seen from above.</summary>
    public float RemainingDistance
    {
        get
        {
            float sum = 0f;
            Vector3 from = Transform.Position;
            for (int i = next; i < path.Count; i++)
            {
                sum += Flat(path[i].Place - from).Length();
                from = path[i].Place;
            }
            return sum;
        }
    }

    /// <summary>Passes over gaps by itself; otherwise it waits before them until <see cref="CompleteLink"/> is called.</summary>
    [Authored]
    public bool CrossesLinks { get; set; } = true;

    /// <summary>Whether it stands before a gap, or passes over it.</summary>
    public bool IsOnLink { get; private set; }

    /// <summary>The other side of the gap.</summary>
    public Vector3 LinkEnd { get; private set; }

    /// <summary>Goes on from the other side of the gap, where the game has brought the object.</summary>
    public void CompleteLink()
    {
        if (IsOnLink)
        {
            IsOnLink = false;
            next++;
            lastPlace = Transform.Position;
        }
    }

    private protected override void OnSwitched(bool on)
    {
        if (on)
        {
            Runtime.Current.Ways.Add(this);
            if (isWanted)
            {
                Follow();
            }
            return;
        }
        Runtime.Current.Ways.Remove(this);
        path.Clear();
        Status = PathStatus.Complete;
        IsOnLink = false;
        isWanted = false;
        speed = 0f;
    }

    private static Vector2 Flat(Vector3 way) => new(way.X, way.Z);
}

/// <summary>How far a way leads.</summary>
public enum PathStatus
{
    /// <summary>To the destination.</summary>
    Complete,

    /// <summary>As near to the destination as one can get.</summary>
    Partial,

    /// <summary>Nowhere: there is no ground here or there.</summary>
    Invalid,
}
