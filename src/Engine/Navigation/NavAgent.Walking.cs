namespace Engine;

public sealed partial class NavAgent
{
    /// <summary>Whoever was put so far from where the agent left it has to find another way.</summary>
    private const float Displacement = 0.25f;

    private readonly List<PathCorner> path = [];
    private int next;
    private int goalCell;
    private bool isOverGoal;
    private int pathAreas;
    private NavGrid? pathGrid;
    private Vector3 lastPlace;
    private float speed;

    /// <summary>Whether others have put it elsewhere; before a gap that is left to the game, they may.</summary>
    private bool IsDisplaced
    {
        get
        {
            Vector3 way = Transform.Position - lastPlace;
            return (!IsOnLink || CrossesLinks) && (Flat(way).Length() > Displacement || Math.Abs(way.Y) > NavGrid.Rise);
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
            Search();
        }
        float left = RemainingDistance - StoppingDistance;
        if (IsStopped || left <= 0f || next >= path.Count)
        {
            speed = 0f;
            return;
        }
        // As fast as it may be to come to a stand at the end.
        float wanted = Math.Min(Math.Max(0f, Speed), MathF.Sqrt(2f * Acceleration * left));
        speed += Math.Clamp(wanted - speed, -Acceleration * seconds, Acceleration * seconds);
        Go(Math.Min(speed * seconds, left), seconds);
    }

    /// <summary>Finds the way to the destination, unless the present one still leads there.</summary>
    private void Follow()
    {
        NavGrid grid = Runtime.Current.Ways.Grid;
        int cell = grid.CellAt(destination, Areas);
        bool isSame = path.Count > 0 && !IsDisplaced && cell == goalCell && Areas == pathAreas && ReferenceEquals(grid, pathGrid);
        if (!isSame || (cell >= 0 && grid.IsOver(cell, destination) != isOverGoal))
        {
            Search();
        }
        else if (Status == PathStatus.Complete && !(IsOnLink && next == path.Count - 1))
        {
            path[^1] = new PathCorner(grid.PointIn(cell, destination), false);
            next = Math.Min(next, path.Count - 1);
        }
    }

    private void Search()
    {
        IsOnLink &= !IsDisplaced;
        pathGrid = Runtime.Current.Ways.Grid;
        pathAreas = Areas;
        goalCell = pathGrid.CellAt(destination, Areas);
        isOverGoal = goalCell >= 0 && pathGrid.IsOver(goalCell, destination);
        lastPlace = Transform.Position;
        Status = pathGrid.FindPath(IsOnLink ? LinkEnd : lastPlace, destination, Areas, path);
        if (IsOnLink && path.Count == 0)
        {
            // Nobody stays in the middle of a gap.
            path.Add(new PathCorner(LinkEnd, false));
        }
        // The first corner is where it stands; before a gap it is the other side.
        next = IsOnLink ? 0 : 1;
    }

    private void Go(float way, float seconds)
    {
        Vector3 place = Transform.Position;
        Vector3 direction = Vector3.Zero;
        while (way > 0f && next < path.Count)
        {
            Vector3 toCorner = path[next].Place - place;
            float distance = IsOnLink ? toCorner.Length() : Flat(toCorner).Length();
            direction = distance > 1e-4f ? toCorner : direction;
            if (distance > way)
            {
                place += toCorner * (way / distance);
                break;
            }
            way -= distance;
            place = path[next].Place;
            IsOnLink = path[next].BeginsLink;
            next++;
            if (IsOnLink)
            {
                LinkEnd = path[next].Place;
                if (!CrossesLinks)
                {
                    break;
                }
            }
        }
        if (!IsOnLink)
        {
            place.Y = NavGrid.HeightAt(place, place.Y);
        }
        Transform.Position = lastPlace = place;
        Turn(Flat(direction), seconds);
    }

    private void Turn(Vector2 direction, float seconds)
    {
        if (direction.LengthSquared() > 1e-8f)
        {
            Quaternion ahead = Rotations.Looking(new Vector3(direction.X, 0f, direction.Y), Vector3.UnitY);
            Transform.Rotation = Rotations.Towards(Transform.Rotation, ahead, AngularSpeed * seconds);
        }
    }
}
