namespace Engine;

// The shortest way from one place to another.
internal sealed partial class NavGrid
{
    /// <summary>So far from the ground a place may lie and still counts as on it.</summary>
    private const float Reach = 2f;

    /// <summary>The estimate is a trifle too high: of equal ways it follows one instead of all.</summary>
    private const float Eagerness = 1.001f;

    private static readonly float Slanting = MathF.Sqrt(2f);

    private readonly PriorityQueue<int, float> open = new();
    private readonly List<int> steps = [];
    private Visit[] visits = [];
    private int searches;

    /// <summary>How a search got to a cell.</summary>
    private struct Visit
    {
        public int Search;
        public int From;
        public int Link;
        public float Cost;
    }

    /// <summary>The cell that a place belongs to, or -1.</summary>
    public int CellAt(Vector3 place, int areas) => float.IsFinite(place.LengthSquared()) ? Nearest(place, Reach, areas) : -1;

    /// <summary>Whether a place lies on a cell's ground or above it, and not just beside it.</summary>
    public bool IsOver(int cell, Vector3 place)
    {
        Vector3 way = place - ClosestIn(cell, place);
        return new Vector2(way.X, way.Z).Length() <= CellSize;
    }

    /// <summary>Finds the way between two places, and replaces a list by its corners.</summary>
    public PathStatus FindPath(Vector3 from, Vector3 to, int areas, List<PathCorner> path)
    {
        path.Clear();
        int start = CellAt(from, -1);
        int goal = CellAt(to, areas);
        if (start < 0 || goal < 0)
        {
            return PathStatus.Invalid;
        }
        int end = goal;
        if (cells[goal].Region != cells[start].Region)
        {
            // No way leads there; then to the nearest place that can be reached.
            end = Nearest(to, float.PositiveInfinity, areas, cells[start].Region);
            end = end < 0 ? start : end;
        }
        end = Search(start, end, areas);
        GoBack(start, end);
        Straighten(from, end == goal ? PointIn(end, to) : CenterOf(end), areas, path);
        return end == goal && IsOver(goal, to) ? PathStatus.Complete : PathStatus.Partial;
    }

    /// <summary>Searches until the goal is reached, and gives it or, where that fails, the reached cell nearest to it.</summary>
    private int Search(int start, int goal, int areas)
    {
        if (visits.Length < cells.Length)
        {
            visits = new Visit[cells.Length];
        }
        searches++;
        open.Clear();
        int nearest = start;
        float least = float.PositiveInfinity;
        visits[start] = new Visit { Search = searches, From = -1, Link = -1 };
        open.Enqueue(start, Estimate(start, goal));
        while (open.TryDequeue(out int cell, out float expected))
        {
            float left = Estimate(cell, goal);
            float cost = visits[cell].Cost;
            if (expected > cost + left + 1e-3f)
            {
                continue;
            }
            if (cell == goal)
            {
                return goal;
            }
            float apart = left + (Math.Abs(cells[cell].Height - cells[goal].Height) / CellSize);
            if (apart < least)
            {
                least = apart;
                nearest = cell;
            }
            for (int side = 0; side < 4; side++)
            {
                Try(cell, cells[cell].Neighbour(side), cost + 1f, -1, goal, areas);
                // Right and left lie along x, ahead and behind along z.
                int next = (side + 1) % 4;
                Try(cell, side % 2 == 0 ? Diagonal(cell, side, next) : Diagonal(cell, next, side), cost + Slanting, -1, goal, areas);
            }
            for (int link = cells[cell].Link; link >= 0; link = links[link].Next)
            {
                Try(cell, links[link].To, cost + (Vector3.Distance(links[link].Start, links[link].End) / CellSize), link, goal, areas);
            }
        }
        return nearest;
    }

    private void Try(int from, int to, float cost, int link, int goal, int areas)
    {
        if (to < 0 || (areas & (1 << cells[to].Area)) == 0)
        {
            return;
        }
        ref Visit visit = ref visits[to];
        if (visit.Search != searches || cost < visit.Cost)
        {
            visit = new Visit { Search = searches, From = from, Link = link, Cost = cost };
            open.Enqueue(to, cost + Estimate(to, goal));
        }
    }

    /// <summary>The least number of steps between two cells; links are ways through the air, and as long.</summary>
    private float Estimate(int from, int to)
    {
        int x = Math.Abs((cells[from].Column % width) - (cells[to].Column % width));
        int z = Math.Abs((cells[from].Column / width) - (cells[to].Column / width));
        return (Math.Max(x, z) + ((Slanting - 1f) * Math.Min(x, z))) * Eagerness;
    }

    private void GoBack(int start, int end)
    {
        steps.Clear();
        for (int cell = end; cell != start; cell = visits[cell].From)
        {
            steps.Add(cell);
        }
        steps.Add(start);
        steps.Reverse();
    }

    /// <summary>Leaves out all steps between two that see each other.</summary>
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
            else if (i > anchor + 1 && !Sees(steps[anchor], steps[i], areas))
            {
                anchor = i - 1;
                path.Add(new PathCorner(CenterOf(steps[anchor]), false));
            }
        }
        path.Add(new PathCorner(to, false));
    }

    /// <summary>Whether one gets straight from one cell to another.</summary>
    private bool Sees(int from, int to, int areas)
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
            // Which border of the cell the line crosses first; both at once is a corner.
            int first = ((1 + (2 * doneX)) * z) - ((1 + (2 * doneZ)) * x);
            cell = first == 0 ? Diagonal(cell, sideX, sideZ) : cells[cell].Neighbour(first < 0 ? sideX : sideZ);
            doneX += first <= 0 ? 1 : 0;
            doneZ += first >= 0 ? 1 : 0;
            if (cell < 0 || (areas & (1 << cells[cell].Area)) == 0)
            {
                return false;
            }
        }
        return cell == to;
    }
}

/// <summary>A point where a way turns, or begins to pass over a gap.</summary>
internal readonly record struct PathCorner(Vector3 Place, bool BeginsLink);
