namespace Veltrix.LevelEditor;

/// <summary>The templates that level layouts are made of, with the bundles that hold them.</summary>
public class GameLevelDataConfig : DesignAsset
{
    public List<PrefabInfoMap> _PrefabInfo = [];
}

public class PrefabInfoMap
{
    public SceneObject? _Prefab;
    public string _BundleLocation = "";
}
