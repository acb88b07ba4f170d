namespace Engine;

/// <summary>The loaded scenes, and the change from one to the next.</summary>
public sealed partial class SceneSet
{
    private readonly List<Scene> scenes = [];
    private readonly Scene kept = new("Kept");

    /// <summary>The scene to which new objects are added.</summary>
    public Scene Active { get; private set; } = new("Empty");

    /// <summary>The objects that stay loaded when scenes change.</summary>
    public Scene Kept => kept;

    internal IEnumerable<Scene> All
    {
        get
        {
            yield return Active;
            foreach (Scene scene in scenes)
            {
                if (!ReferenceEquals(scene, Active))
                {
                    yield return scene;
                }
            }
            yield return kept;
        }
    }

    /// <summary>Keeps an object, with its whole hierarchy, when scenes change.</summary>
    public void KeepOnSceneChange(SceneObject target)
    {
        Transform root = target.Transform.Root;
        if (!ReferenceEquals(root.Owner.Scene, kept))
        {
            root.Owner.Scene?.Roots.Remove(root);
            kept.Add(root.Owner);
        }
    }

    internal void DestroyAll()
    {
        foreach (Scene scene in All)
        {
            foreach (Transform root in scene.Roots.ToArray())
            {
                EngineObject.Destroy(root.Owner);
            }
        }
    }
}
