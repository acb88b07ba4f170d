namespace Veltrix.Scenery;

/// <summary>Creates a prefab as a child of its object when the scene starts.</summary>
public class ObjectPrefabLoader : VlxBehaviour
{
    public string _PrefabName = "";

    protected override void OnStarted()
    {
        base.OnStarted();
        if (_PrefabName.Length > 0 && ResourceManager.LoadAssetFromResources(_PrefabName, typeof(SceneObject)) is SceneObject template)
        {
            Transform placed = Instantiate(template, transform).Transform;
            placed.LocalPosition = Vector3.Zero;
            placed.LocalRotation = Quaternion.Identity;
        }
    }
}
