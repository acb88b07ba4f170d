namespace Engine;

// Finds the ground with rays from above, on colliders that don't move by themselves.
internal sealed partial class NavGrid
{
    /// <summary>Maximum size of the ground in units; of wider ground only the part around its centre is used.</summary>
    private const float MaxGroundSize = 200f;

    private const int MaxFloors = 8;

    /// <summary>Minimum upward part of the surface normal; steeper ground (over 50 degrees) can't be walked on.</summary>
    private const float MinGroundNormalY = 0.64f;

    /// <summary>Height of the highest step that an agent can climb.</summary>
    private const float MaxStepHeight = 0.35f;
    // How much the ground can rise from one cell to the next, on a slope or on several steps.
    internal const float MaxRisePerCell = 0.65f;

    /// <summary>Groups with fewer connected cells are ignored, such as the inside of a rock or the top of a table.</summary>
    private const int MinRegionSize = 40;

    /// <summary>Size of the free space that an agent needs. Its lowest part may contain steps and slopes.</summary>
    private const float AgentRadius = 0.3f;
    private const float AgentHeight = 1.3f;

    public NavGrid()
    {
        List<Collider> colliders = [];
        Runtime.Current.Colliders.Find(new Bounds(new Vector3(float.MinValue), new Vector3(float.MaxValue)), colliders);
        colliders.RemoveAll(static c => !IsGround(c));
        Bounds groundBounds = default;
        for (int i = 0; i < colliders.Count; i++)
        {
            Bounds colliderBounds = colliders[i].Bounds;
            groundBounds = i == 0
                ? colliderBounds
                : new Bounds(Vector3.Min(groundBounds.Min, colliderBounds.Min), Vector3.Max(groundBounds.Max, colliderBounds.Max));
        }
        Vector3 size = Vector3.Min(groundBounds.Size, new Vector3(MaxGroundSize));
        if (Math.Max(groundBounds.Size.X, groundBounds.Size.Z) > MaxGroundSize)
        {
            EngineLog.Warning(
                $"The ground measures {groundBounds.Size.X:0} x {groundBounds.Size.Z:0} units; "
                + $"agents find paths only in the {MaxGroundSize} x {MaxGroundSize} units around its centre.");
        }
        minCorner = new Vector2(groundBounds.Center.X - (size.X / 2f), groundBounds.Center.Z - (size.Z / 2f));
        width = (int)MathF.Ceiling(size.X / CellSize);
        depth = (int)MathF.Ceiling(size.Z / CellSize);
        columnStarts = new int[(width * depth) + 1];
        AreaBox[] areaBoxes = CreateAreaBoxes();
        List<Cell> found = [];
        for (int column = 0; column < width * depth; column++)
        {
            columnStarts[column] = found.Count;
            AddFloors(column, groundBounds.Max.Y + 1f, areaBoxes, found);
        }
        columnStarts[^1] = found.Count;
        cells = [.. found];
        ConnectNeighbours();
        AddLinks();
        NumberRegions();
    }

    private readonly record struct AreaBox(Matrix4x4 ToLocal, Vector3 HalfSize, int Area);

    /// <summary>Whether a collider is ground for agents; objects that fall or move by themselves are not.</summary>
    private static bool IsGround(Collider collider) =>
        !collider.IsTrigger && collider.IsActiveAndEnabled && collider.Owner.GetAbove<CapsuleMover>() is null
        && collider.Owner.GetAbove<Body>() is null && collider.Owner.GetAbove<NavAgent>() is null;

    public static bool FindGround(Vector3 from, float maxDistance, out RayHit hit) =>
        Runtime.Current.Colliders.CastDown(from, maxDistance, static c => IsGround(c), out hit);

    private AreaBox[] CreateAreaBoxes()
    {
        List<AreaBox> areaBoxes = [];
        foreach (NavArea areaBox in Finder.AllOfType<NavArea>())
        {
            if (areaBox.Area.Length > 0 && !areaNames.Contains(areaBox.Area))
            {
                areaNames.Add(areaBox.Area);
            }
            if (Matrix4x4.Invert(areaBox.Transform.ToWorld, out Matrix4x4 toLocal))
            {
                areaBoxes.Add(new AreaBox(toLocal, Vector3.Abs(areaBox.Size) / 2f, areaNames.IndexOf(areaBox.Area)));
            }
        }
        if (areaNames.Count > 32)
        {
            EngineLog.Error($"The scene has {areaNames.Count} different ground areas; at most 32 are possible.");
        }
        return [.. areaBoxes];
    }

    private void AddFloors(int column, float top, AreaBox[] areaBoxes, List<Cell> found)
    {
        var from = new Vector3(minCorner.X + (((column % width) + 0.5f) * CellSize), top, minCorner.Y + (((column / width) + 0.5f) * CellSize));
        for (int floor = 0; floor < MaxFloors && FindGround(from, float.PositiveInfinity, out RayHit hit); floor++)
        {
            // The next surface below may be the inside of an object. An agent can't stand this close under a floor anyway, so skip
            // its height.
            from.Y = hit.Point.Y - AgentHeight;
            int area = FindArea(hit.Point, areaBoxes);
            if (hit.Normal.Y >= MinGroundNormalY && area is >= 0 and < 32 && HasRoom(hit.Point))
            {
                found.Add(new Cell { Height = hit.Point.Y, Column = column, Right = -1, Ahead = -1, Left = -1, Behind = -1, Link = -1, Area = (byte)area });
            }
        }
    }

    private static int FindArea(Vector3 position, AreaBox[] areaBoxes)
    {
        int area = NavGround.UnnamedArea;
        foreach (AreaBox areaBox in areaBoxes)
        {
            var local = Vector3.Abs(Vector3.Transform(position, areaBox.ToLocal));
            if (local.X <= areaBox.HalfSize.X && local.Y <= areaBox.HalfSize.Y && local.Z <= areaBox.HalfSize.Z)
            {
                area = areaBox.Area;
            }
        }
        return area;
    }

    private static bool HasRoom(Vector3 foot)
    {
        Vector3 low = foot + new Vector3(0f, MaxStepHeight + AgentRadius + 0.05f, 0f);
        Vector3 high = foot + new Vector3(0f, AgentHeight - AgentRadius, 0f);
        return !Runtime.Current.Colliders.IsBlocked(Piece.Line(low, high, AgentRadius), static c => IsGround(c));
    }

    private void ConnectNeighbours()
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

    /// <summary>Returns the cell of a column that can be reached from a neighbouring cell, or -1.</summary>
    private int FindStep(int from, int column)
    {
        for (int to = columnStarts[column]; to < columnStarts[column + 1]; to++)
        {
            float low = Math.Min(cells[from].Height, cells[to].Height);
            float high = Math.Max(cells[from].Height, cells[to].Height);
            if (high - low <= MaxStepHeight / 2f)
            {
                return to;
            }
            if (high - low <= MaxRisePerCell)
            {
                // Halfway between the cells, a slope has half the height and stairs have another step; a ledge has neither.
                Vector3 middle = (GetCenter(from) + GetCenter(to)) / 2f;
                float height = FindGroundHeight(middle, middle.Y);
                return height - low <= MaxStepHeight && high - height <= MaxStepHeight ? to : -1;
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
            int from = FindCell(start, -1);
            int to = FindCell(end, -1);
            if (from < 0 || to < 0)
            {
                EngineLog.Warning($"{link} has no ground at its {(from < 0 ? "start" : "end")}.", link);
                continue;
            }
            start = ClosestGroundPoint(from, start);
            end = ClosestGroundPoint(to, end);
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

    /// <summary>
    /// Gives all connected cells the same region number. One-way links count as connections too; whether they lead to the goal is
    /// left to the path search.
    /// </summary>
    private void NumberRegions()
    {
        for (int i = 0; i < cells.Length; i++)
        {
            cells[i].Region = i;
        }
        for (int i = 0; i < cells.Length; i++)
        {
            ConnectRegions(i, cells[i].Right);
            ConnectRegions(i, cells[i].Ahead);
            for (int link = cells[i].Link; link >= 0; link = links[link].Next)
            {
                ConnectRegions(i, links[link].To);
            }
        }
        int[] sizes = new int[cells.Length];
        for (int i = 0; i < cells.Length; i++)
        {
            cells[i].Region = FindRoot(i);
            sizes[cells[i].Region]++;
        }
        for (int i = 0; i < cells.Length; i++)
        {
            cells[i].Region = sizes[cells[i].Region] < MinRegionSize ? -1 : cells[i].Region;
        }

        void ConnectRegions(int a, int b)
        {
            if (b >= 0)
            {
                cells[FindRoot(b)].Region = FindRoot(a);
            }
        }

        // Until all groups are complete, Region is the index of another cell of the group; only the group's root has its own index.
        int FindRoot(int cell)
        {
            while (cells[cell].Region != cell)
            {
                cell = cells[cell].Region = cells[cells[cell].Region].Region;
            }
            return cell;
        }
    }
}
