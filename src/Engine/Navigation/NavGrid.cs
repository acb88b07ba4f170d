namespace Engine;

/// <summary>
/// The ground as a grid of cells with sides of half a unit. Each column of the grid has a cell for every floor; a cell knows which
/// neighbours can be reached from it.
/// </summary>
internal sealed partial class NavGrid
{
    public const float CellSize = 0.5f;

    private readonly List<string> areaNames = ["Walkable"];
    private readonly Vector2 minCorner;
    private readonly int width;
    private readonly int depth;

    /// <summary>For each column the index of its first cell; the next column's entry is the end.</summary>
    private readonly int[] columnStarts;
    private readonly Cell[] cells;
    private readonly List<Link> links = [];

    private struct Cell
    {
        public float Height;
        public int Column;
        public int Right;
        public int Ahead;
        public int Left;
        public int Behind;

        /// <summary>Cells with the same number are connected, if all areas may be crossed; -1 for groups that are too small.</summary>
        public int Region;

        /// <summary>Index of the first link that begins here, or -1.</summary>
        public int Link;
        public byte Area;

        public readonly int GetNeighbour(int side) => side switch
        {
            0 => Right,
            1 => Ahead,
            2 => Left,
            _ => Behind,
        };
    }

    private readonly record struct Link(Vector3 Start, Vector3 End, int To, int Next);

    public int GetAreaIndex(string name) => areaNames.IndexOf(name);

    /// <summary>Returns the cell whose ground is nearest to a position, or -1. If a region is given, only its cells are considered.</summary>
    public int FindNearestCell(Vector3 position, float maxDistance, int areas, int region = -1)
    {
        int x = Math.Clamp((int)MathF.Floor((position.X - minCorner.X) / CellSize), 0, Math.Max(0, width - 1));
        int z = Math.Clamp((int)MathF.Floor((position.Z - minCorner.Y) / CellSize), 0, Math.Max(0, depth - 1));
        int nearest = -1;
        float bestDistance = maxDistance;
        // Search in growing rings of columns around the position, until a ring is farther away than the best cell found.
        for (int ring = 0; ring < Math.Max(width, depth) && (ring - 1) * CellSize <= bestDistance; ring++)
        {
            for (int dz = -ring; dz <= ring; dz++)
            {
                int step = Math.Abs(dz) == ring || ring == 0 ? 1 : 2 * ring;
                for (int dx = -ring; dx <= ring; dx += step)
                {
                    if (x + dx < 0 || x + dx >= width || z + dz < 0 || z + dz >= depth)
                    {
                        continue;
                    }
                    int column = ((z + dz) * width) + x + dx;
                    for (int cell = columnStarts[column]; cell < columnStarts[column + 1]; cell++)
                    {
                        if ((areas & (1 << cells[cell].Area)) != 0 && cells[cell].Region is var cellRegion and >= 0 && (region < 0 || cellRegion == region)
                            && Vector3.Distance(position, ClosestPoint(cell, position)) is var distance && distance < bestDistance)
                        {
                            bestDistance = distance;
                            nearest = cell;
                        }
                    }
                }
            }
        }
        return nearest;
    }

    /// <summary>Returns the point on a cell's ground that is nearest to another point.</summary>
    public Vector3 ClosestGroundPoint(int cell, Vector3 position)
    {
        Vector3 point = ClosestPoint(cell, position);
        point.Y = FindGroundHeight(point, cells[cell].Height);
        return point;
    }

    /// <summary>Returns the ground's height at a point, searched for around an expected height; if there is no ground, the expected height.</summary>
    public static float FindGroundHeight(Vector3 point, float expectedHeight) =>
        FindGround(new Vector3(point.X, expectedHeight + MaxRisePerCell, point.Z), 2f * MaxRisePerCell, out RayHit hit) ? hit.Point.Y : expectedHeight;

    private Vector3 ClosestPoint(int cell, Vector3 position)
    {
        Vector3 center = GetCenter(cell);
        Vector3 half = new(CellSize / 2f, 0f, CellSize / 2f);
        return Vector3.Clamp(position, center - half, center + half);
    }

    private Vector3 GetCenter(int cell)
    {
        int column = cells[cell].Column;
        return new Vector3(minCorner.X + (((column % width) + 0.5f) * CellSize), cells[cell].Height, minCorner.Y + (((column / width) + 0.5f) * CellSize));
    }

    /// <summary>Returns the diagonal neighbour of a cell if it can be reached around both sides; otherwise -1.</summary>
    private int GetDiagonalNeighbour(int cell, int sideX, int sideZ)
    {
        int besideX = cells[cell].GetNeighbour(sideX);
        int besideZ = cells[cell].GetNeighbour(sideZ);
        if (besideX < 0 || besideZ < 0)
        {
            return -1;
        }
        int end = cells[besideX].GetNeighbour(sideZ);
        return end == cells[besideZ].GetNeighbour(sideX) ? end : -1;
    }
}
