namespace Engine;

// Finds the shortest path between two points.
internal sealed partial class NavGrid
{
    /// <summary>Maximum distance from the ground at which a position still counts as on it.</summary>
    private const float MaxGroundDistance = 2f;

    /// <summary>Makes the estimate slightly too high, so that the search follows one of several equal paths instead of all.</summary>
    private const float EstimateFactor = 1.001f;

    private static readonly float DiagonalCost = MathF.Sqrt(2f);

    private readonly PriorityQueue<int, float> openCells = new();
    private readonly List<int> steps = [];
    private Visit[] visits = [];
    private int searchNumber;

    /// <summary>How a search reached a cell.</summary>
    private struct Visit
    {
        public int SearchNumber;
        public int From;
        public int Link;
        public float Cost;
    }

    /// <summary>Returns the cell at a position, or -1 if there is no ground near it.</summary>
    public int FindCell(Vector3 position, int areas) => float.IsFinite(position.LengthSquared()) ? FindNearestCell(position, MaxGroundDistance, areas) : -1;

    /// <summary>Whether a position is on or above a cell's ground, not just beside it.</summary>
    public bool IsOver(int cell, Vector3 position)
    {
        Vector3 offset = position - ClosestPoint(cell, position);
        return new Vector2(offset.X, offset.Z).Length() <= CellSize;
    }

    /// <summary>Finds a path between two points, and replaces the list's contents with its corners.</summary>
    public PathStatus FindPath(Vector3 from, Vector3 to, int areas, List<PathCorner> path)
    {
        path.Clear();
        int start = FindCell(from, -1);
        int goal = FindCell(to, areas);
        if (start < 0 || goal < 0)
        {
            return PathStatus.Invalid;
        }
        int end = goal;
        if (cells[goal].Region != cells[start].Region)
        {
            // The destination can't be reached, so go to the nearest cell that can.
            end = FindNearestCell(to, float.PositiveInfinity, areas, cells[start].Region);
            end = end < 0 ? start : end;
        }
        end = Search(start, end, areas);
        CollectSteps(start, end);
        Straighten(from, end == goal ? ClosestGroundPoint(end, to) : GetCenter(end), areas, path);
        return end == goal && IsOver(goal, to) ? PathStatus.Complete : PathStatus.Partial;
    }

    /// <summary>Searches until the goal is reached; returns the goal or, if that fails, the reached cell nearest to it.</summary>
    private int Search(int start, int goal, int areas)
    {
        if (visits.Length < cells.Length)
        {
            visits = new Visit[cells.Length];
        }
        searchNumber++;
        openCells.Clear();
        int nearest = start;
        float leastDistance = float.PositiveInfinity;
        visits[start] = new Visit { SearchNumber = searchNumber, From = -1, Link = -1 };
        openCells.Enqueue(start, Estimate(start, goal));
        while (openCells.TryDequeue(out int cell, out float estimatedTotal))
        {
            float remainingCost = Estimate(cell, goal);
            float cost = visits[cell].Cost;
            // A shorter path to this cell was found after this entry was queued, so the cell has a better entry.
            if (estimatedTotal > cost + remainingCost + 1e-3f)
            {
                continue;
            }
            if (cell == goal)
            {
                return goal;
            }
            float distance = remainingCost + (Math.Abs(cells[cell].Height - cells[goal].Height) / CellSize);
            if (distance < leastDistance)
            {
                leastDistance = distance;
                nearest = cell;
            }
            for (int side = 0; side < 4; side++)
            {
                VisitCell(cell, cells[cell].GetNeighbour(side), cost + 1f, -1, goal, areas);
                // The diagonal neighbour is found by the side along x (right or left) first, then the one along z (ahead or behind).
                int next = (side + 1) % 4;
                int diagonal = side % 2 == 0 ? GetDiagonalNeighbour(cell, side, next) : GetDiagonalNeighbour(cell, next, side);
                VisitCell(cell, diagonal, cost + DiagonalCost, -1, goal, areas);
            }
            for (int link = cells[cell].Link; link >= 0; link = links[link].Next)
            {
                VisitCell(cell, links[link].To, cost + (Vector3.Distance(links[link].Start, links[link].End) / CellSize), link, goal, areas);
            }
        }
        return nearest;
    }

    private void VisitCell(int from, int to, float cost, int link, int goal, int areas)
    {
        if (to < 0 || (areas & (1 << cells[to].Area)) == 0)
        {
            return;
        }
        ref Visit visit = ref visits[to];
        if (visit.SearchNumber != searchNumber || cost < visit.Cost)
        {
            visit = new Visit { SearchNumber = searchNumber, From = from, Link = link, Cost = cost };
            openCells.Enqueue(to, cost + Estimate(to, goal));
        }
    }

    /// <summary>Estimates the cost between two cells as the least number of steps. Links are no shortcuts: they cost their straight length.</summary>
    private float Estimate(int from, int to)
    {
        int x = Math.Abs((cells[from].Column % width) - (cells[to].Column % width));
        int z = Math.Abs((cells[from].Column / width) - (cells[to].Column / width));
        return (Math.Max(x, z) + ((DiagonalCost - 1f) * Math.Min(x, z))) * EstimateFactor;
    }

    private void CollectSteps(int start, int end)
    {
        steps.Clear();
        for (int cell = end; cell != start; cell = visits[cell].From)
        {
            steps.Add(cell);
        }
        steps.Add(start);
        steps.Reverse();
    }

    /// <summary>Adds the corners of the path. Steps between two cells that are connected by a free straight line are left out.</summary>
    private void Straighten(Vector3 from, Vector3 to, int areas, List<PathCorner> path)
    {
        path.Add(new PathCorner(from, false));
        int anchor = 0;
        for (int i = 1; i < steps.Count; i++)
        {
            int link = visits[steps[i]].Link;
            if (link >= 0)
            {
                path.Add(new PathCorner(links[link].Start, true));
                path.Add(new PathCorner(links[link].End, false));
                anchor = i;
            }
            else if (i > anchor + 1 && !CanWalkStraight(steps[anchor], steps[i], areas))
            {
                anchor = i - 1;
                path.Add(new PathCorner(GetCenter(steps[anchor]), false));
            }
        }
        path.Add(new PathCorner(to, false));
    }

    /// <summary>Whether a straight line between two cells can be walked.</summary>
    private bool CanWalkStraight(int from, int to, int areas)
    {
        int x = (cells[to].Column % width) - (cells[from].Column % width);
        int z = (cells[to].Column / width) - (cells[from].Column / width);
        int sideX = x > 0 ? 0 : 2;
        int sideZ = z > 0 ? 1 : 3;
        x = Math.Abs(x);
        z = Math.Abs(z);
        int cell = from;
        for (int doneX = 0, doneZ = 0; doneX < x || doneZ < z;)
        {
            // Find out which border of the cell the line crosses first; zero means both at once, at a corner.
            int crossingOrder = ((1 + (2 * doneX)) * z) - ((1 + (2 * doneZ)) * x);
            cell = crossingOrder == 0 ? GetDiagonalNeighbour(cell, sideX, sideZ) : cells[cell].GetNeighbour(crossingOrder < 0 ? sideX : sideZ);
            doneX += crossingOrder <= 0 ? 1 : 0;
            doneZ += crossingOrder >= 0 ? 1 : 0;
            if (cell < 0 || (areas & (1 << cells[cell].Area)) == 0)
            {
                return false;
            }
        }
        return cell == to;
    }
}

/// <summary>A point where a path turns or begins to cross a gap.</summary>
internal readonly record struct PathCorner(Vector3 Position, bool BeginsLink);
