namespace Brindlemoor.Sanctuary;

/// <summary>Creates a prefab from another bundle at this object's position.</summary>
public class BundledObject : Component
{
    /// <summary>Path of the prefab: folder, bundle and asset.</summary>
    public string _Path = "";

    protected override void OnStarted() => ResourceManager.LoadAssetFromBundle(_Path, OnLoaded, typeof(SceneObject));

    private void OnLoaded(string inURL, ResourceLoadEvent inEvent, float inProgress, object? inObject, object? inUserData)
    {
        if (inEvent != ResourceLoadEvent.COMPLETE)
        {
            return;
        }
        if (this == null)
        {
            ResourceManager.Unload(inURL);
            return;
        }
        var template = (SceneObject)inObject!;
        SceneObject instance = Instantiate(template, Transform);
        instance.Name = template.Name;
        BundleReference.Add(instance, inURL);
    }
}
