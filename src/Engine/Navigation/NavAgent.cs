namespace Engine;

/// <summary>Moves its object over the ground to a destination. Agents move once per frame, right after the routines have run.</summary>
public sealed partial class NavAgent : Component
{
    private Vector3 destination;
    private bool hasDestination;

    /// <summary>The position to go to. Setting it searches for a path at once; the value stays after the arrival.</summary>
    public Vector3 Destination
    {
        get => destination;
        set
        {
            destination = value;
            hasDestination = true;
            if (IsActiveAndEnabled)
            {
                UpdatePath();
            }
        }
    }

    /// <summary>Whether the agent stops moving but keeps its current path.</summary>
    public bool IsStopped { get; set; }

    /// <summary>Whether there is a path; also true after the arrival.</summary>
    public bool HasPath => path.Count > 0 && Status != PathStatus.Invalid;

    /// <summary>How far the path leads; complete if no destination is set.</summary>
    public PathStatus Status { get; private set; }

    /// <summary>The areas that the agent may cross, as one bit for each.</summary>
    [Authored]
    public int Areas { get; set; } = -1;

    /// <summary>Maximum speed in units per second.</summary>
    [Authored]
    public float Speed { get; set; } = 3.5f;

    /// <summary>Turning speed in degrees per second.</summary>
    [Authored]
    public float AngularSpeed { get; set; } = 120f;

    /// <summary>How much the speed can increase or decrease per second.</summary>
    [Authored]
    public float Acceleration { get; set; } = 8f;

    /// <summary>Distance from the end of the path at which the agent stops.</summary>
    [Authored]
    public float StoppingDistance { get; set; }

    /// <summary>Length of the remaining path, measured horizontally.</summary>
    public float RemainingDistance
    {
        get
        {
            float sum = 0f;
            Vector3 previous = Transform.Position;
            for (int i = nextCorner; i < path.Count; i++)
            {
                sum += Horizontal(path[i].Position - previous).Length();
                previous = path[i].Position;
            }
            return sum;
        }
    }

    /// <summary>Whether the agent crosses gaps by itself; otherwise it waits before them until <see cref="CompleteLink"/> is called.</summary>
    [Authored]
    public bool CrossesLinks { get; set; } = true;

    /// <summary>Whether the agent waits before a gap or is crossing it.</summary>
    public bool IsOnLink { get; private set; }

    /// <summary>The far side of the current gap.</summary>
    public Vector3 LinkEnd { get; private set; }

    /// <summary>Continues the path from the far side of a gap, after the game has moved the object there.</summary>
    public void CompleteLink()
    {
        if (IsOnLink)
        {
            IsOnLink = false;
            nextCorner++;
            lastPosition = Transform.Position;
        }
    }

    private protected override void OnEnabledChanged(bool on)
    {
        if (on)
        {
            Runtime.Current.Navigation.Add(this);
            if (hasDestination)
            {
                UpdatePath();
            }
            return;
        }
        Runtime.Current.Navigation.Remove(this);
        path.Clear();
        Status = PathStatus.Complete;
        IsOnLink = false;
        hasDestination = false;
        speed = 0f;
    }

    private static Vector2 Horizontal(Vector3 vector) => new(vector.X, vector.Z);
}

/// <summary>How far a path leads.</summary>
public enum PathStatus
{
    /// <summary>To the destination.</summary>
    Complete,

    /// <summary>To the reachable point nearest to the destination.</summary>
    Partial,

    /// <summary>Nowhere: there is no ground at the start or at the destination.</summary>
    Invalid,
}
