namespace Engine;

/// <summary>Looks objects up across all loaded scenes.</summary>
public static class Finder
{
    /// <summary>The first active object of a name, or of a path "a/b" from a root object or from any object named "a".</summary>
    public static SceneObject? ByName(string nameOrPath)
    {
        string[] names = nameOrPath.Split('/', StringSplitOptions.RemoveEmptyEntries);
        return names.Length == 0 ? null : First(o => Match(o, names));

        static SceneObject? Match(SceneObject candidate, string[] names)
        {
            if (candidate.Name != names[0])
            {
                return null;
            }
            Transform? at = names.Length == 1 ? candidate.Transform : candidate.Transform.Find(string.Join('/', names[1..]));
            return at is not null && at.Owner.ActiveInHierarchy ? at.Owner : null;
        }
    }

    public static SceneObject? ByTag(string tag) => First(o => o.Tag == tag ? o : null);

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

    /// <summary>The first component of a type that is at work in the loaded scenes.</summary>
    public static T? OfType<T>(bool includeInactive = false) where T : class
    {
        foreach (T found in Runtime.Current.Components.OfType<T>(includeInactive))
        {
            return found;
        }
        return null;
    }

    public static T[] AllOfType<T>(bool includeInactive = false) where T : class =>
        [.. Runtime.Current.Components.OfType<T>(includeInactive)];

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
