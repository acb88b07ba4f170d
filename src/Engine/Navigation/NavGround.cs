namespace Engine;

/// <summary>The ground of the loaded scenes on which agents walk. It is scanned when it is first needed after a scene was loaded.</summary>
public static class NavGround
{
    /// <summary>The area of all ground without a name.</summary>
    public const int UnnamedArea = 0;

    /// <summary>Finds the nearest walkable point within a distance. The mask has a bit for each area that counts.</summary>
    public static bool TryFindNearest(Vector3 position, float maxDistance, int areas, out Vector3 nearest)
    {
        NavGrid grid = Runtime.Current.Navigation.Grid;
        int cell = grid.FindNearestCell(position, maxDistance + NavGrid.CellSize, areas);
        nearest = cell < 0 ? position : grid.ClosestGroundPoint(cell, position);
        // With a distance of 0 the caller wants to know whether the position itself is on the ground, so allow for rounding errors.
        return cell >= 0 && Vector3.Distance(nearest, position) <= maxDistance + 0.01f;
    }

    /// <summary>Returns the index of an area; -1 for an unknown name.</summary>
    public static int GetAreaIndex(string name) => Runtime.Current.Navigation.Grid.GetAreaIndex(name);

    /// <summary>Makes the ground be scanned again when it is next needed; call this after the game has changed it.</summary>
    public static void Refresh() => Runtime.Current.Navigation.DiscardGrid();
}
