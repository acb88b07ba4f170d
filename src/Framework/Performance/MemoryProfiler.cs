using System.Linq;

namespace Veltrix.Device;

/// <summary>Lists what the loaded assets and objects hold, and what has come since a snapshot.</summary>
public class MemoryProfiler
{
    /// <summary>One loaded object.</summary>
    public readonly record struct ObjMemDef(long _Size, bool _IsADependency, string _ObjType, string _Name);

    /// <summary>The object of the view, which closing destroys.</summary>
    public SceneObject? _OwnerGO;

    private List<ObjMemDef> mLastSnapshot = [];

    public List<ObjMemDef> pSnapshot { get; private set; } = [];

    /// <summary>What the last snapshot does not have.</summary>
    public List<ObjMemDef> pDifferences { get; private set; } = [];

    /// <summary>Frees what is only kept so that it needn't be made or read again.</summary>
    public static void ForceMemoryCleanUp()
    {
        Array.ForEach(Finder.AllOfType<ObjectPool>(includeInactive: true), static pool => pool.Clear());
        ResourceManager.UnloadUnusedAssets(canGCCollect: true);
    }

    /// <summary>Lists anew and compares with the last snapshot.</summary>
    public void TakeLightSnapShot()
    {
        pSnapshot = [.. Enlist().OrderByDescending(entry => entry._Size).ThenBy(entry => entry._Name, StringComparer.Ordinal)];
        Dictionary<(string, string), int> known = [];
        foreach (ObjMemDef entry in mLastSnapshot)
        {
            known[(entry._ObjType, entry._Name)] = known.GetValueOrDefault((entry._ObjType, entry._Name)) + 1;
        }
        pDifferences = pSnapshot.FindAll(entry =>
        {
            int left = known.GetValueOrDefault((entry._ObjType, entry._Name));
            known[(entry._ObjType, entry._Name)] = left - 1;
            return left <= 0;
        });
    }

    /// <summary>Compares once more and makes what is there now the measure for the next time.</summary>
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

    /// <summary>The sum for each type, largest first.</summary>
    public static List<(string Type, long Size)> SumByType(List<ObjMemDef> entries) =>
        [.. entries.GroupBy(entry => entry._ObjType).Select(group => (group.Key, group.Sum(entry => entry._Size))).OrderByDescending(sum => sum.Item2)];

    private static IEnumerable<ObjMemDef> Enlist()
    {
        AssetLibrary assets = Runtime.Current.Assets;
        foreach (EngineObject asset in assets.Loaded<EngineObject>())
        {
            long size = asset switch
            {
                Texture texture => MobileUtilities.GetTextureMemoryInt(texture),
                AudioClip clip => MobileUtilities.GetClipMemory(clip),
                _ => 0,
            };
            yield return new ObjMemDef(size, true, asset.GetType().Name, asset.Name);
        }
        foreach (Transform place in Finder.AllOfType<Transform>(includeInactive: true))
        {
            yield return new ObjMemDef(0, place.Parent != null, nameof(SceneObject), place.Name);
        }
    }
}
