namespace Engine;

// How the ground is found: by rays from above, between what stands still.
internal sealed partial class NavGrid
{
    /// <summary>The widest ground that is looked over; a wider one counts only around its middle.</summary>
    private const float Widest = 200f;

    private const int MostFloors = 8;

    /// <summary>Ground that faces up less is too steep: 50 degrees.</summary>
    private const float Steepest = 0.64f;

    /// <summary>The highest step, and by how much the ground can rise from one cell to the next.</summary>
    private const float StepHeight = 0.35f;
    internal const float Rise = 0.65f;

    /// <summary>So few cells that hang together are the inside of a rock, or the top of a table: nobody goes there.</summary>
    private const int SmallestRegion = 40;

    /// <summary>The room that an agent needs. Below it may be steps and slopes.</summary>
    private const float FigureRadius = 0.3f;
    private const float FigureHeight = 1.3f;

    public NavGrid()
    {
        List<Collider> near = [];
        Runtime.Current.Colliders.Find(new Bounds(new Vector3(float.MinValue), new Vector3(float.MaxValue)), near);
        near.RemoveAll(static c => !IsGround(c));
        Bounds all = default;
        for (int i = 0; i < near.Count; i++)
        {
            Bounds one = near[i].Bounds;
            all = i == 0 ? one : new Bounds(Vector3.Min(all.Min, one.Min), Vector3.Max(all.Max, one.Max));
        }
        Vector3 size = Vector3.Min(all.Size, new Vector3(Widest));
        if (Math.Max(all.Size.X, all.Size.Z) > Widest)
        {
            EngineLog.Warning($"The ground is {all.Size.X:0} x {all.Size.Z:0} wide; agents find ways only on the {Widest} around its middle.");
        }
        corner = new Vector2(all.Center.X - (size.X / 2f), all.Center.Z - (size.Z / 2f));
        width = (int)MathF.Ceiling(size.X / CellSize);
        depth = (int)MathF.Ceiling(size.Z / CellSize);
        columns = new int[(width * depth) + 1];
        Marker[] markers = FindMarkers();
        List<Cell> found = [];
        for (int column = 0; column < width * depth; column++)
        {
            columns[column] = found.Count;
            AddFloors(column, all.Max.Y + 1f, markers, found);
        }
        columns[^1] = found.Count;
        cells = [.. found];
        JoinNeighbours();
        AddLinks();
        NumberRegions();
    }

    private readonly record struct Marker(Matrix4x4 ToLocal, Vector3 Half, int Area);

    /// <summary>Whether a collider is ground for agents: what falls or walks by itself is none.</summary>
    private static bool IsGround(Collider collider) =>
        !collider.IsTrigger && collider.IsActiveAndEnabled && collider.Owner.GetAbove<CapsuleMover>() is null
        && collider.Owner.GetAbove<Body>() is null && collider.Owner.GetAbove<NavAgent>() is null;

    public static bool FindGround(Vector3 from, float farthest, out RayHit hit) =>
        Runtime.Current.Colliders.CastDown(from, farthest, static c => IsGround(c), out hit);

    private Marker[] FindMarkers()
    {
        List<Marker> markers = [];
        foreach (NavArea marker in Finder.AllOfType<NavArea>())
        {
            if (marker.Area.Length > 0 && !areaNames.Contains(marker.Area))
            {
                areaNames.Add(marker.Area);
            }
            if (Matrix4x4.Invert(marker.Transform.ToWorld, out Matrix4x4 toLocal))
            {
                markers.Add(new Marker(toLocal, Vector3.Abs(marker.Size) / 2f, areaNames.IndexOf(marker.Area)));
            }
        }
        if (areaNames.Count > 32)
        {
            EngineLog.Error($"The scene names {areaNames.Count} areas of ground; only 32 can be told apart.");
        }
        return [.. markers];
    }

    private void AddFloors(int column, float top, Marker[] markers, List<Cell> found)
    {
        var from = new Vector3(corner.X + (((column % width) + 0.5f) * CellSize), top, corner.Y + (((column / width) + 0.5f) * CellSize));
        for (int floor = 0; floor < MostFloors && FindGround(from, float.PositiveInfinity, out RayHit hit); floor++)
        {
            // What lies below may be the inside of a thing; but nobody stands where the next floor is this near.
            from.Y = hit.Point.Y - FigureHeight;
            int area = AreaAt(hit.Point, markers);
            if (hit.Normal.Y >= Steepest && area is >= 0 and < 32 && HasRoom(hit.Point))
            {
                found.Add(new Cell { Height = hit.Point.Y, Column = column, Right = -1, Ahead = -1, Left = -1, Behind = -1, Link = -1, Area = (byte)area });
            }
        }
    }

    private static int AreaAt(Vector3 place, Marker[] markers)
    {
        int area = NavGround.Plain;
        foreach (Marker marker in markers)
        {
            var local = Vector3.Abs(Vector3.Transform(place, marker.ToLocal));
            if (local.X <= marker.Half.X && local.Y <= marker.Half.Y && local.Z <= marker.Half.Z)
            {
                area = marker.Area;
            }
        }
        return area;
    }

    private static bool HasRoom(Vector3 foot)
    {
        Vector3 low = foot + new Vector3(0f, StepHeight + FigureRadius + 0.05f, 0f);
        Vector3 high = foot + new Vector3(0f, FigureHeight - FigureRadius, 0f);
        return !Runtime.Current.Colliders.IsBlocked(Piece.Line(low, high, FigureRadius), static c => IsGround(c));
    }

    private void JoinNeighbours()
    {
        for (int i = 0; i < cells.Length; i++)
        {
            int column = cells[i].Column;
            if (column % width < width - 1 && FindStep(i, column + 1) is var right and >= 0)
            {
                cells[i].Right = right;
                cells[right].Left = i;
            }
            if (column / width < depth - 1 && FindStep(i, column + width) is var ahead and >= 0)
            {
                cells[i].Ahead = ahead;
                cells[ahead].Behind = i;
            }
        }
    }

    /// <summary>The cell of a column that one reaches from a cell beside it, or -1.</summary>
    private int FindStep(int from, int column)
    {
        for (int to = columns[column]; to < columns[column + 1]; to++)
        {
            float low = Math.Min(cells[from].Height, cells[to].Height);
            float high = Math.Max(cells[from].Height, cells[to].Height);
            if (high - low <= StepHeight / 2f)
            {
                return to;
            }
            if (high - low <= Rise)
            {
                // Half-way a slope is half as high, and stairs have another step; a ledge has neither.
                Vector3 middle = (CenterOf(from) + CenterOf(to)) / 2f;
                float height = HeightAt(middle, middle.Y);
                return height - low <= StepHeight && high - height <= StepHeight ? to : -1;
            }
        }
        return -1;
    }

    private void AddLinks()
    {
        foreach (NavLink link in Finder.AllOfType<NavLink>())
        {
            Vector3 start = link.Transform.Position;
            Vector3 end = link.Transform.TransformPoint(link.End);
            int from = Nearest(start, 2f, -1);
            int to = Nearest(end, 2f, -1);
            if (from < 0 || to < 0)
            {
                EngineLog.Warning($"{link} leads {(from < 0 ? "from" : "to")} a place without ground.", link);
                continue;
            }
            start = PointIn(from, start);
            end = PointIn(to, end);
            Add(from, new Link(start, end, to, cells[from].Link));
            if (link.IsTwoWay)
            {
                Add(to, new Link(end, start, from, cells[to].Link));
            }
        }

        void Add(int cell, Link link)
        {
            cells[cell].Link = links.Count;
            links.Add(link);
        }
    }

    /// <summary>Joins what hangs together. A link that leads one way only counts too: whether it leads there, a search finds out.</summary>
    private void NumberRegions()
    {
        for (int i = 0; i < cells.Length; i++)
        {
            cells[i].Region = i;
        }
        for (int i = 0; i < cells.Length; i++)
        {
            Join(i, cells[i].Right);
            Join(i, cells[i].Ahead);
            for (int link = cells[i].Link; link >= 0; link = links[link].Next)
            {
                Join(i, links[link].To);
            }
        }
        int[] sizes = new int[cells.Length];
        for (int i = 0; i < cells.Length; i++)
        {
            cells[i].Region = Root(i);
            sizes[cells[i].Region]++;
        }
        for (int i = 0; i < cells.Length; i++)
        {
            cells[i].Region = sizes[cells[i].Region] < SmallestRegion ? -1 : cells[i].Region;
        }

        void Join(int a, int b)
        {
            if (b >= 0)
            {
                cells[Root(b)].Region = Root(a);
            }
        }

        int Root(int cell)
        {
            while (cells[cell].Region != cell)
            {
                cell = cells[cell].Region = cells[cells[cell].Region].Region;
            }
            return cell;
        }
    }
}
