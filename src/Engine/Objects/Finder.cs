namespace Engine;

/// <summary>Finds objects and components in all loaded scenes.</summary>
public static class Finder
{
    /// <summary>Returns the first active object with a name, or with a path "a/b" that begins at any object named "a".</summary>
    public static SceneObject? ByName(string nameOrPath)
    {
        string[] names = nameOrPath.Split('/', StringSplitOptions.RemoveEmptyEntries);
        return names.Length == 0 ? null : FindFirst(o => Match(o, names));

        static SceneObject? Match(SceneObject current, ReadOnlySpan<string> names)
        {
            if (current.Name != names[0] || !current.ActiveInHierarchy)
            {
                return null;
            }
            SceneObject? found = names.Length == 1 ? current : null;
            for (int i = 0; found is null && i < current.Transform.ChildCount; i++)
            {
                found = Match(current.Transform.ChildAt(i).Owner, names[1..]);
            }
            return found;
        }
    }

    public static SceneObject[] AllByTag(string tag)
    {
        List<SceneObject> found = [];
        FindFirst(o =>
        {
            if (o.Tag == tag)
            {
                found.Add(o);
            }
            return null;
        });
        return [.. found];
    }

    /// <summary>
    /// Returns the first component of a type on an active object. If inactive objects are included, it is the first in the order of
    /// the scenes' hierarchies.
    /// </summary>
    public static T? OfType<T>(bool includeInactive = false) where T : class
    {
        if (includeInactive)
        {
            return AllOfType<T>(includeInactive: true) is [var first, ..] ? first : null;
        }
        foreach (T found in Runtime.Current.Components.OfType<T>(includeInactive: true))
        {
            if (IsOnActiveObject(found))
            {
                return found;
            }
        }
        return null;
    }

    /// <summary>Returns all components of a type on active objects, or on all objects of the loaded scenes.</summary>
    public static T[] AllOfType<T>(bool includeInactive = false) where T : class
    {
        List<T> found = [];
        if (!includeInactive)
        {
            foreach (T component in Runtime.Current.Components.OfType<T>(includeInactive: true))
            {
                if (IsOnActiveObject(component))
                {
                    found.Add(component);
                }
            }
            return [.. found];
        }
        // Components of objects that were never active aren't registered yet; only the hierarchies contain them.
        foreach (Scene scene in Runtime.Current.Scenes.All)
        {
            foreach (Transform root in scene.Roots)
            {
                root.Owner.CollectBelow(found, includeInactive: true);
            }
        }
        return [.. found];
    }

    private static bool IsOnActiveObject(object component) => ((Component)component).Owner.ActiveInHierarchy;

    private static SceneObject? FindFirst(Func<SceneObject, SceneObject?> match)
    {
        foreach (Scene scene in Runtime.Current.Scenes.All)
        {
            foreach (Transform root in scene.Roots)
            {
                if (SearchBelow(root.Owner, match) is { } found)
                {
                    return found;
                }
            }
        }
        return null;

        static SceneObject? SearchBelow(SceneObject current, Func<SceneObject, SceneObject?> match)
        {
            if (!current.ActiveInHierarchy)
            {
                return null;
            }
            SceneObject? found = match(current);
            for (int i = 0; found is null && i < current.Transform.ChildCount; i++)
            {
                found = SearchBelow(current.Transform.ChildAt(i).Owner, match);
            }
            return found;
        }
    }
}
