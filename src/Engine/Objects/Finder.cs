namespace Engine;

/// <summary>Looks objects up across all loaded scenes.</summary>
public static class Finder
{
    /// <summary>The first active object of a name, or of a path "a/b" that begins at any object named "a".</summary>
    public static SceneObject? ByName(string nameOrPath)
    {
        string[] names = nameOrPath.Split('/', StringSplitOptions.RemoveEmptyEntries);
        return names.Length == 0 ? null : First(o => Match(o, names));

        static SceneObject? Match(SceneObject at, ReadOnlySpan<string> names)
        {
            if (at.Name != names[0] || !at.ActiveInHierarchy)
            {
                return null;
            }
            SceneObject? found = names.Length == 1 ? at : null;
            for (int i = 0; found is null && i < at.Transform.ChildCount; i++)
            {
                found = Match(at.Transform.ChildAt(i).Owner, names[1..]);
            }
            return found;
        }
    }

    public static SceneObject[] AllByTag(string tag)
    {
        List<SceneObject> found = [];
        First(o =>
        {
            if (o.Tag == tag)
            {
                found.Add(o);
            }
            return null;
        });
        return [.. found];
    }

    /// <summary>The first component of a type on an active object; with the inactive ones, the first in the order of the scenes' trees.</summary>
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

    /// <summary>All components of a type on active objects, or on all objects of the loaded scenes.</summary>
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
        // Objects that were never active have not come to life: only the trees know them.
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

    private static SceneObject? First(Func<SceneObject, SceneObject?> match)
    {
        foreach (Scene scene in Runtime.Current.Scenes.All)
        {
            foreach (Transform root in scene.Roots)
            {
                if (Below(root.Owner, match) is { } found)
                {
                    return found;
                }
            }
        }
        return null;

        static SceneObject? Below(SceneObject at, Func<SceneObject, SceneObject?> match)
        {
            if (!at.ActiveInHierarchy)
            {
                return null;
            }
            SceneObject? found = match(at);
            for (int i = 0; found is null && i < at.Transform.ChildCount; i++)
            {
                found = Below(at.Transform.ChildAt(i).Owner, match);
            }
            return found;
        }
    }
}
