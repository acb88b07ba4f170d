namespace Engine;

/// <summary>The ground of the present scenes on which agents walk. It is looked over when somebody first asks for it after a scene was loaded.</summary>
public static class NavGround
{
    /// <summary>The area of all ground that has no name.</summary>
    public const int Plain = 0;

    /// <summary>Finds the nearest place to walk on within a distance. The mask has a bit for each area that counts.</summary>
    public static bool Nearest(Vector3 to, float within, int areas, out Vector3 found)
    {
        NavGrid grid = Runtime.Current.Ways.Grid;
        int cell = grid.Nearest(to, within + NavGrid.CellSize, areas);
        found = cell < 0 ? to : grid.PointIn(cell, to);
        // Who asks within no distance at all asks whether it is ground.
        return cell >= 0 && Vector3.Distance(found, to) <= within + 0.01f;
    }

    /// <summary>The number of an area; -1 for an unknown name.</summary>
    public static int AreaOf(string name) => Runtime.Current.Ways.Grid.AreaOf(name);

    /// <summary>Has the ground looked over again, after the game has changed it.</summary>
    public static void Refresh() => Runtime.Current.Ways.Forget();
}
