namespace Engine;

public sealed partial class NavAgent
{
    /// <summary>If something else moves the object farther than this, the agent searches for a new path.</summary>
    private const float MaxDisplacement = 0.25f;

    private readonly List<PathCorner> path = [];
    private int nextCorner;
    private int goalCell;
    private bool isOverGoal;
    private int pathAreas;
    private NavGrid? pathGrid;
    private Vector3 lastPosition;
    private float speed;

    /// <summary>Whether something else has moved the object. This is allowed while the game itself brings it over a gap.</summary>
    private bool IsDisplaced
    {
        get
        {
            Vector3 movement = Transform.Position - lastPosition;
            return (!IsOnLink || CrossesLinks) && (Horizontal(movement).Length() > MaxDisplacement || Math.Abs(movement.Y) > NavGrid.MaxRisePerCell);
        }
    }

    internal void Advance(float seconds)
    {
        if (path.Count == 0 || (IsOnLink && !CrossesLinks) || !float.IsFinite(Transform.Position.LengthSquared()))
        {
            return;
        }
        if (IsDisplaced)
        {
            SearchPath();
        }
        float distanceLeft = RemainingDistance - StoppingDistance;
        if (IsStopped || distanceLeft <= 0f || nextCorner >= path.Count)
        {
            speed = 0f;
            return;
        }
        // The highest speed from which the agent can still stop at the end of the path.
        float targetSpeed = Math.Min(Math.Max(0f, Speed), MathF.Sqrt(2f * Acceleration * distanceLeft));
        speed += Math.Clamp(targetSpeed - speed, -Acceleration * seconds, Acceleration * seconds);
        Walk(Math.Min(speed * seconds, distanceLeft), seconds);
    }

    /// <summary>Searches for a path to the destination, unless the current path still leads there.</summary>
    private void UpdatePath()
    {
        NavGrid grid = Runtime.Current.Navigation.Grid;
        int cell = grid.FindCell(destination, Areas);
        bool isSame = path.Count > 0 && !IsDisplaced && cell == goalCell && Areas == pathAreas && ReferenceEquals(grid, pathGrid);
        if (!isSame || (cell >= 0 && grid.IsOver(cell, destination) != isOverGoal))
        {
            SearchPath();
        }
        else if (Status == PathStatus.Complete && !(IsOnLink && nextCorner == path.Count - 1))
        {
            path[^1] = new PathCorner(grid.ClosestGroundPoint(cell, destination), false);
            nextCorner = Math.Min(nextCorner, path.Count - 1);
        }
    }

    private void SearchPath()
    {
        IsOnLink &= !IsDisplaced;
        pathGrid = Runtime.Current.Navigation.Grid;
        pathAreas = Areas;
        goalCell = pathGrid.FindCell(destination, Areas);
        isOverGoal = goalCell >= 0 && pathGrid.IsOver(goalCell, destination);
        lastPosition = Transform.Position;
        Status = pathGrid.FindPath(IsOnLink ? LinkEnd : lastPosition, destination, Areas, path);
        if (IsOnLink && path.Count == 0)
        {
            // Without a path the agent still has to leave the gap.
            path.Add(new PathCorner(LinkEnd, false));
        }
        // The first corner is the agent's own position and is skipped; on a gap it is the other side, which the agent has to reach.
        nextCorner = IsOnLink ? 0 : 1;
    }

    private void Walk(float movement, float seconds)
    {
        Vector3 position = Transform.Position;
        Vector3 direction = Vector3.Zero;
        while (movement > 0f && nextCorner < path.Count)
        {
            Vector3 toCorner = path[nextCorner].Position - position;
            float distance = IsOnLink ? toCorner.Length() : Horizontal(toCorner).Length();
            direction = distance > 1e-4f ? toCorner : direction;
            if (distance > movement)
            {
                position += toCorner * (movement / distance);
                break;
            }
            movement -= distance;
            position = path[nextCorner].Position;
            IsOnLink = path[nextCorner].BeginsLink;
            nextCorner++;
            if (IsOnLink)
            {
                LinkEnd = path[nextCorner].Position;
                if (!CrossesLinks)
                {
                    break;
                }
            }
        }
        if (!IsOnLink)
        {
            position.Y = NavGrid.FindGroundHeight(position, position.Y);
        }
        Transform.Position = lastPosition = position;
        RotateTowards(Horizontal(direction), seconds);
    }

    private void RotateTowards(Vector2 direction, float seconds)
    {
        if (direction.LengthSquared() > 1e-8f)
        {
            Quaternion facing = Rotations.FromDirection(new Vector3(direction.X, 0f, direction.Y), Vector3.UnitY);
            Transform.Rotation = Rotations.RotateTowards(Transform.Rotation, facing, AngularSpeed * seconds);
        }
    }
}
