namespace Engine;

/// <summary>
/// The components of an object and of all below it as they are at one moment, parents first. Hooks and messages run over
/// it, so that no component is missed or met twice, whatever they change in the tree.
/// </summary>
internal sealed class ComponentWalk : IDisposable
{
    private static readonly Stack<ComponentWalk> Idle = new();

    private readonly List<Component> components = [];

    public static ComponentWalk Over(SceneObject top)
    {
        ComponentWalk walk = Idle.Count > 0 ? Idle.Pop() : new ComponentWalk();
        walk.Collect(top);
        return walk;
    }

    public List<Component>.Enumerator GetEnumerator() => components.GetEnumerator();

    /// <summary>Lets the next walk use the list.</summary>
    public void Dispose()
    {
        components.Clear();
        Idle.Push(this);
    }

    private void Collect(SceneObject at)
    {
        components.AddRange(at.Components);
        for (int i = 0; i < at.Transform.ChildCount; i++)
        {
            Collect(at.Transform.ChildAt(i).Owner);
        }
    }
}
