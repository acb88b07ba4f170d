namespace Engine;

/// <summary>
/// A snapshot of the components of an object and of all objects below it, parents first. Hooks and messages run over it, so that no
/// component is missed or visited twice if they change the hierarchy.
/// </summary>
internal sealed class ComponentWalk : IDisposable
{
    private static readonly Stack<ComponentWalk> Idle = new();

    private readonly List<Component> components = [];

    public static ComponentWalk Over(SceneObject root)
    {
        ComponentWalk walk = Idle.Count > 0 ? Idle.Pop() : new ComponentWalk();
        walk.Collect(root);
        return walk;
    }

    public List<Component>.Enumerator GetEnumerator() => components.GetEnumerator();

    /// <summary>Makes the list available to the next walk.</summary>
    public void Dispose()
    {
        components.Clear();
        Idle.Push(this);
    }

    private void Collect(SceneObject current)
    {
        components.AddRange(current.Components);
        for (int i = 0; i < current.Transform.ChildCount; i++)
        {
            Collect(current.Transform.ChildAt(i).Owner);
        }
    }
}
