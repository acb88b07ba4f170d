namespace Veltrix.LevelEditor;

/// <summary>The prefabs from which level layouts are built, and the bundles that contain them.</summary>
public class GameLevelDataConfig : DesignAsset
{
    public List<PrefabInfoMap> _PrefabInfo = [];
}

public class PrefabInfoMap
{
    public SceneObject? _Prefab;
    public string _BundleLocation = "";
}
