using System.Linq;

namespace Veltrix.Device;

/// <summary>Lists the loaded assets and objects with their sizes, and those that were added since a snapshot.</summary>
public class MemoryProfiler
{
    /// <summary>A loaded asset or object. Compared by size, then by whether it is a dependency, then by name and type.</summary>
    public readonly record struct ObjMemDef(long _Size, bool _IsADependency, string _ObjType, string _Name) : IComparable<ObjMemDef>
    {
        public int CompareTo(ObjMemDef other) =>
            (_Size, _IsADependency, _Name, _ObjType).CompareTo((other._Size, other._IsADependency, other._Name, other._ObjType));
    }

    /// <summary>The object of the profiler's view, which is destroyed when the profiler is closed.</summary>
    public SceneObject? _OwnerGO;

    private List<ObjMemDef> mLastSnapshot = [];

    public List<ObjMemDef> pSnapshot { get; private set; } = [];

    /// <summary>The entries that are not in the last snapshot.</summary>
    public List<ObjMemDef> pDifferences { get; private set; } = [];

    /// <summary>Frees pooled objects and unused assets.</summary>
    public static void ForceMemoryCleanUp()
    {
        Array.ForEach(Finder.AllOfType<ObjectPool>(includeInactive: true), static pool => pool.Clear());
        ResourceManager.UnloadUnusedAssets(canGCCollect: true);
    }

    /// <summary>Updates the list and compares it with the last snapshot.</summary>
    public void TakeLightSnapShot()
    {
        pSnapshot = [.. Enlist().OrderDescending()];
        Dictionary<(string, string), int> previousCounts = [];
        foreach (ObjMemDef entry in mLastSnapshot)
        {
            previousCounts[(entry._ObjType, entry._Name)] = previousCounts.GetValueOrDefault((entry._ObjType, entry._Name)) + 1;
        }
        pDifferences = pSnapshot.FindAll(entry =>
        {
            int previousCount = previousCounts.GetValueOrDefault((entry._ObjType, entry._Name));
            previousCounts[(entry._ObjType, entry._Name)] = previousCount - 1;
            return previousCount <= 0;
        });
    }

    /// <summary>Updates the list, compares it with the last snapshot, and makes it the new one.</summary>
    public void TakeSnapShot()
    {
        TakeLightSnapShot();
        mLastSnapshot = pSnapshot;
    }

    public void CloseProfiler()
    {
        if (_OwnerGO != null)
        {
            EngineObject.Destroy(_OwnerGO);
        }
    }

    /// <summary>Returns the total size for each type, largest first.</summary>
    public static List<(string Type, long Size)> SumByType(List<ObjMemDef> entries) =>
        [.. entries.GroupBy(entry => entry._ObjType).Select(group => (group.Key, group.Sum(entry => entry._Size))).OrderByDescending(sum => sum.Item2)];

    private static IEnumerable<ObjMemDef> Enlist()
    {
        AssetLibrary assets = Runtime.Current.Assets;
        foreach (EngineObject asset in assets.GetLoaded<EngineObject>())
        {
            long size = asset switch
            {
                Texture texture => MobileUtilities.GetTextureMemoryInt(texture),
                AudioClip clip => MobileUtilities.GetClipMemory(clip),
                _ => 0,
            };
            yield return new ObjMemDef(size, true, asset.GetType().Name, asset.Name);
        }
        foreach (Transform transform in Finder.AllOfType<Transform>(includeInactive: true))
        {
            yield return new ObjMemDef(0, transform.Parent != null, nameof(SceneObject), transform.Name);
        }
    }
}
