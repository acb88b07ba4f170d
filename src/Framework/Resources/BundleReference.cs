namespace Veltrix.Resources;

/// <summary>Releases the reference to a bundle when the object that was created from its asset is destroyed.</summary>
public sealed class BundleReference : Component
{
    private string mURL = "";

    /// <summary>
    /// Links the bundle reference that was taken by loading an asset to the object created from it. If the object should outlive its
    /// scene, it must be marked as kept before this call, so that its bundle stays loaded too.
    /// </summary>
    public static void Add(SceneObject made, string inURL)
    {
        made.Add<BundleReference>().mURL = inURL;
        if (ReferenceEquals(made.Scene, Runtime.Current.Scenes.Kept))
        {
            ResourceManager.SetDontDestroy(ResourceManager.BundleOf(inURL), true);
        }
    }

    protected override void OnDestroyed() => ResourceManager.Unload(mURL);
}
