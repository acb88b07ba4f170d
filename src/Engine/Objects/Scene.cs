namespace Engine;

/// <summary>A set of objects that are loaded and destroyed together.</summary>
public sealed class Scene(string name)
{
    public string Name { get; } = name;

    internal List<Transform> Roots { get; } = [];

    /// <summary>The objects at the top of the scene's hierarchy, in order.</summary>
    public IReadOnlyList<Transform> RootObjects => Roots;

    internal void Add(SceneObject root)
    {
        Roots.Add(root.Transform);
        root.Scene = this;
    }
}
