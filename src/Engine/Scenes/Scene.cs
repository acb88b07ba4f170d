namespace Engine;

/// <summary>The objects that come and go together.</summary>
public sealed class Scene(string name)
{
    public string Name { get; } = name;

    internal List<Transform> Roots { get; } = [];

    /// <summary>The objects at the top of the scene's tree, in order.</summary>
    public IReadOnlyList<Transform> RootObjects => Roots;

    internal void Add(SceneObject root)
    {
        Roots.Add(root.Transform);
        SetScene(root, this);
    }

    private static void SetScene(SceneObject at, Scene scene)
    {
        at.Scene = scene;
        for (int i = 0; i < at.Transform.ChildCount; i++)
        {
            SetScene(at.Transform.ChildAt(i).Owner, scene);
        }
    }
}
