using System.Diagnostics.CodeAnalysis;

namespace Engine;

public sealed partial class SceneObject
{
    /// <summary>Returns the first component of a type, a subtype or an interface on this object; null if there is none.</summary>
    public T? Get<T>() where T : class
    {
        for (int i = 0; i < components.Count; i++)
        {
            if (components[i] is T found && !components[i].IsDestroyed)
            {
                return found;
            }
        }
        return null;
    }

    public Component? Get(Type type)
    {
        foreach (Component component in components)
        {
            if (type.IsInstanceOfType(component) && !component.IsDestroyed)
            {
                return component;
            }
        }
        return null;
    }

    public bool TryGet<T>([NotNullWhen(true)] out T? found) where T : class
    {
        found = Get<T>();
        return found is not null;
    }

    public bool Has(Type type) => Get(type) is not null;

    public T[] GetAll<T>() where T : class
    {
        List<T> found = [];
        Collect(found);
        return [.. found];
    }

    /// <summary>Returns the first component of a type on this object or below it, depth first; null if there is none.</summary>
    public T? GetBelow<T>(bool includeInactive = false) where T : class
    {
        if (!includeInactive && !CountsAsActive)
        {
            return null;
        }
        T? found = Get<T>();
        for (int i = 0; found is null && i < Transform.ChildCount; i++)
        {
            found = Transform.ChildAt(i).Owner.GetBelow<T>(includeInactive);
        }
        return found;
    }

    public T[] GetAllBelow<T>(bool includeInactive = false) where T : class
    {
        List<T> found = [];
        CollectBelow(found, includeInactive);
        return [.. found];
    }

    /// <summary>Adds all components of a type on this object and below it to a list, depth first.</summary>
    public void CollectBelow<T>(List<T> found, bool includeInactive = false) where T : class
    {
        if (!includeInactive && !CountsAsActive)
        {
            return;
        }
        Collect(found);
        for (int i = 0; i < Transform.ChildCount; i++)
        {
            Transform.ChildAt(i).Owner.CollectBelow(found, includeInactive);
        }
    }

    /// <summary>Returns the first component of a type on this object or the nearest object above it; null if there is none.</summary>
    public T? GetAbove<T>(bool includeInactive = false) where T : class
    {
        for (SceneObject? current = this; current is not null; current = current.Transform.Parent?.Owner)
        {
            if ((includeInactive || current.CountsAsActive) && current.Get<T>() is { } found)
            {
                return found;
            }
        }
        return null;
    }

    /// <summary>Whether searches treat the object as active. Templates are never active, so only their own flag counts.</summary>
    private bool CountsAsActive => IsTemplate ? isActive : ActiveInHierarchy;

    private void Collect<T>(List<T> found) where T : class
    {
        for (int i = 0; i < components.Count; i++)
        {
            if (components[i] is T component && !components[i].IsDestroyed)
            {
                found.Add(component);
            }
        }
    }
}
