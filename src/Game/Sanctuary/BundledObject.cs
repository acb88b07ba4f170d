namespace Brindlemoor.Sanctuary;

/// <summary>Has something out of another bundle stand at its place.</summary>
public class BundledObject : Component
{
    /// <summary>Folder, bundle and asset.</summary>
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
        SceneObject placed = Instantiate(template, Transform);
        placed.Name = template.Name;
        BundleUser.Add(placed, inURL);
    }
}
