/*
 * Shows the entries of a MemoryProfiler, either summed by type or one by one. Each OnDebugGui call
 * draws from mTab, mFilter and the two flags, and the controls write their new state back into
 * those fields. The lists are empty until "SnapShot" or "Refresh" is pressed; both compare with
 * the last snapshot, but only "SnapShot" replaces it.
 */
namespace Veltrix.Device;

/// <summary>Draws the memory profiler over the whole screen.</summary>
public class MemoryProfilerInGame : Component
{
    /// <summary>
    /// The order has a meaning: tabs 0 and 1 show pSnapshot, 2 and 3 pDifferences, and even tabs
    /// show sums while odd ones show objects. OnDebugGui and DrawTypes rely on it.
    /// </summary>
    private static readonly string[] Tabs = ["Current Stats", "Current Objects", "Dif Stats", "Dif Objects"];

    private readonly MemoryProfiler mProfiler = new();
    private int mTab;
    private string mFilter = "";
    private bool mShowsDependencies = true;
    private bool mIsCollapsed;

    /// <summary>
    /// Hands over the object that "Close" destroys.
    /// </summary>
    protected override void OnStarted() => mProfiler._OwnerGO = Owner;

    protected override void OnDebugGui()
    {
        if (mIsCollapsed)
        {
            // The area is only as large as its button, so that the game can be played meanwhile.
            using DebugGui.Block corner = DebugGui.Area(new Rect(0f, 0f, 100f, DebugGui.RowHeight));
            mIsCollapsed = !DebugGui.Button("MemProfiler");
            return;
        }
        using DebugGui.Block area = DebugGui.Area(new Rect(0f, 0f, DebugGui.Size.X, DebugGui.Size.Y));
        using (DebugGui.Row())
        {
            if (DebugGui.Button("Close"))
            {
                mProfiler.CloseProfiler();
            }
            mIsCollapsed = DebugGui.Button("Collapse");
            DebugGui.Space(20f);
            if (DebugGui.Button("SnapShot"))
            {
                mProfiler.TakeSnapShot();
            }
            if (DebugGui.Button("Refresh"))
            {
                mProfiler.TakeLightSnapShot();
            }
        }
        DrawTabsAndFilter();
        List<MemoryProfiler.ObjMemDef> entries = mTab < 2 ? mProfiler.pSnapshot : mProfiler.pDifferences;
        if (mTab % 2 == 0)
        {
            DrawTypes(entries);
        }
        else
        {
            DrawObjects(entries);
        }
    }

    /// <summary>
    /// Integer division rounds down: 1536 bytes show as "1 Kb", and less than 1024 as "0 Kb". From
    /// 1048576 bytes on, the unit is Mb.
    /// </summary>
    private static void DrawSize(long size) =>
        DebugGui.Label(size >= 1024 * 1024 ? $"{size / (1024 * 1024)}.00 Mb" : $"{size / 1024} Kb", 80f, isRightAligned: true);

    private void DrawTabsAndFilter()
    {
        using (DebugGui.Row())
        {
            for (int i = 0; i < Tabs.Length; i++)
            {
                mTab = DebugGui.Button(mTab == i ? $"[{Tabs[i]}]" : Tabs[i]) ? i : mTab;
            }
        }
        using (DebugGui.Row())
        {
            DebugGui.Label("Filter:", 40f);
            mFilter = DebugGui.TextField(mFilter, 200f);
            mFilter = DebugGui.Button("X", 20f) ? "" : mFilter;
            mShowsDependencies = DebugGui.Toggle("Dependencies", mShowsDependencies);
        }
    }

    /// <summary>
    /// The sums cover all entries passed in; the filter and the dependency switch act only in
    /// DrawObjects.
    /// </summary>
    private void DrawTypes(List<MemoryProfiler.ObjMemDef> entries)
    {
        using DebugGui.Block scroll = DebugGui.Scroll(out _);
        foreach ((string type, long size) in MemoryProfiler.SumByType(entries))
        {
            using DebugGui.Block row = DebugGui.Row();
            DrawSize(size);
            if (DebugGui.Button(type))
            {
                mFilter = type;
                // Moves to the object tab of the same list, 0 to 1 or 2 to 3. This method is
                // called only for even tabs.
                mTab++;
            }
        }
    }

    /// <summary>Draws only the visible rows; empty space stands for the others.</summary>
    private void DrawObjects(List<MemoryProfiler.ObjMemDef> entries)
    {
        // Upper and lower case count, and a match in either the name or the type is enough.
        List<MemoryProfiler.ObjMemDef> shown = entries.FindAll(entry =>
            (mShowsDependencies || !entry._IsADependency)
            && (entry._Name.Contains(mFilter, StringComparison.Ordinal) || entry._ObjType.Contains(mFilter, StringComparison.Ordinal)));
        using DebugGui.Block scroll = DebugGui.Scroll(out Vector2 position);
        // With rows 20 high, a scroll position of 130 gives 6 as the first row, and a view 600
        // high ends before row 6 + 30 + 1 = 37. The limit to shown.Count keeps the indices valid
        // when a new filter shortens the list while it is scrolled far down.
        int first = Math.Min(shown.Count, (int)(position.Y / DebugGui.RowHeight));
        int end = Math.Min(shown.Count, first + (int)(DebugGui.Size.Y / DebugGui.RowHeight) + 1);
        DebugGui.Space(first * DebugGui.RowHeight);
        for (int i = first; i < end; i++)
        {
            using DebugGui.Block row = DebugGui.Row();
            DrawSize(shown[i]._Size);
            // The rows of this call still come from the old filter; a new one takes effect at the
            // next call.
            mFilter = DebugGui.Button(shown[i]._ObjType, 200f) ? shown[i]._ObjType : mFilter;
            DebugGui.Label(shown[i]._Name);
        }
        // Both spaces and the drawn rows add up to shown.Count rows, so the scroll height stays
        // the same at any position.
        DebugGui.Space((shown.Count - end) * DebugGui.RowHeight);
    }
}
