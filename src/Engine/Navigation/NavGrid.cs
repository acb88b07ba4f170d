namespace Engine;

/// <summary>
/// The ground in cells of half a metre. A cell belongs to a column, which has one for each floor; it knows the cells that one
/// reaches from it.
/// </summary>
internal sealed partial class NavGrid
{
    public const float CellSize = 0.5f;

    private readonly List<string> areaNames = ["Walkable"];
    private readonly Vector2 corner;
    private readonly int width;
    private readonly int depth;

    /// <summary>For each column its first cell; the next column's is the end.</summary>
    private readonly int[] columns;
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

        /// <summary>Cells with the same number are joined by ways, if all areas may be crossed; -1 where hardly anything is joined.</summary>
        public int Region;

        /// <summary>The first link that begins here, or -1.</summary>
        public int Link;
        public byte Area;

        public readonly int Neighbour(int side) => side switch
        {
            0 => Right,
            1 => Ahead,
            2 => Left,
            _ => Behind,
        };
    }

    private readonly record struct Link(Vector3 Start, Vector3 End, int To, int Next);

    public int AreaOf(string name) => areaNames.IndexOf(name);

    /// <summary>The cell whose ground is nearest to a place, or -1; of one region only where that is given.</summary>
    public int Nearest(Vector3 to, float within, int areas, int region = -1)
    {
        int x = Math.Clamp((int)MathF.Floor((to.X - corner.X) / CellSize), 0, Math.Max(0, width - 1));
        int z = Math.Clamp((int)MathF.Floor((to.Z - corner.Y) / CellSize), 0, Math.Max(0, depth - 1));
        int nearest = -1;
        float best = within;
        // Rings of columns around the place; all of a ring are at least as far away as its number tells.
        for (int ring = 0; ring < Math.Max(width, depth) && (ring - 1) * CellSize <= best; ring++)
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
                    for (int cell = columns[column]; cell < columns[column + 1]; cell++)
                    {
                        if ((areas & (1 << cells[cell].Area)) != 0 && cells[cell].Region is var joined and >= 0 && (region < 0 || joined == region)
                            && Vector3.Distance(to, ClosestIn(cell, to)) is var distance && distance < best)
                        {
                            best = distance;
                            nearest = cell;
                        }
                    }
                }
            }
        }
        return nearest;
    }

    /// <summary>The point of a cell's ground that is nearest to another.</summary>
    public Vector3 PointIn(int cell, Vector3 to)
    {
        Vector3 point = ClosestIn(cell, to);
        point.Y = HeightAt(point, cells[cell].Height);
        return point;
    }

    /// <summary>The height of the ground at a place near a height.</summary>
    public static float HeightAt(Vector3 place, float near) =>
        FindGround(new Vector3(place.X, near + Rise, place.Z), 2f * Rise, out RayHit hit) ? hit.Point.Y : near;

    private Vector3 ClosestIn(int cell, Vector3 to)
    {
        Vector3 center = CenterOf(cell);
        Vector3 half = new(CellSize / 2f, 0f, CellSize / 2f);
        return Vector3.Clamp(to, center - half, center + half);
    }

    private Vector3 CenterOf(int cell)
    {
        int column = cells[cell].Column;
        return new Vector3(corner.X + (((column % width) + 0.5f) * CellSize), cells[cell].Height, corner.Y + (((column / width) + 0.5f) * CellSize));
    }

    /// <summary>The cell beside another along both axes, where one gets there both ways; else -1.</summary>
    private int Diagonal(int cell, int sideX, int sideZ)
    {
        int besideX = cells[cell].Neighbour(sideX);
        int besideZ = cells[cell].Neighbour(sideZ);
        if (besideX < 0 || besideZ < 0)
        {
            return -1;
        }
        int end = cells[besideX].Neighbour(sideZ);
        return end == cells[besideZ].Neighbour(sideX) ? end : -1;
    }
}
