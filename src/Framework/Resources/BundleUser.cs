namespace Veltrix.Resources;

/// <summary>Sits on an object that was made from a bundle's asset, and gives the bundle's reference back when the object goes.</summary>
public sealed class BundleUser : Component
{
    private string mURL = "";

    /// <summary>
    /// Ties the reference that loading an asset took to the object that was made from it. An object that outlives its scene is
    /// kept first: then its bundle stays as well.
    /// </summary>
    public static void Add(SceneObject made, string inURL)
    {
        made.Add<BundleUser>().mURL = inURL;
        if (ReferenceEquals(made.Scene, Runtime.Current.Scenes.Kept))
        {
            ResourceManager.SetDontDestroy(ResourceManager.BundleOf(inURL), true);
        }
    }

    protected override void OnDestroyed() => ResourceManager.Unload(mURL);
}
