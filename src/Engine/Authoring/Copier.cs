namespace Engine;

/// <summary>Copies assets, templates and objects in the game.</summary>
internal static class Copier
{
    /// <summary>Kept for the next copy, to save memory allocations; null while it is in use.</summary>
    private static CopyRun? reusableRun;

    public static T Copy<T>(T original, Transform? parent, bool keepWorldPlacement) where T : EngineObject
    {
        if (original == null)
        {
            throw new ArgumentException($"The {typeof(T).Name} to copy is null or was destroyed.", nameof(original));
        }
        // A destroyed parent equals null, but isn't null. The copy is then created without a parent.
        parent = parent == null ? null : parent;
        SceneObject? tree = original as SceneObject ?? (original as Component)?.Owner;
        CopyRun run = reusableRun ?? new CopyRun();
        reusableRun = null;
        SceneObject? copy = null;
        T result;
        try
        {
            if (tree is null)
            {
                return (T)AssetCopier.Copy(original, run);
            }
            copy = CopyTree(tree, parent, keepWorldPlacement, run);
            result = (T)run.ResolveReference(original)!;
        }
        finally
        {
            run.Clear();
            reusableRun = run;
        }
        if (!copy.IsTemplate)
        {
            copy.ActivateHierarchy();
        }
        return result;
    }

    private static SceneObject CopyTree(SceneObject original, Transform? parent, bool keepWorldPlacement, CopyRun run)
    {
        SceneObject copy = CreateTree(original, parent, run);
        copy.Name = original.Name + "(Clone)";
        try
        {
            Fill(original, copy, run);
        }
        catch
        {
            copy.Transform.Detach();
            throw;
        }
        if (keepWorldPlacement)
        {
            copy.Transform.CopyWorldPlacement(original.Transform);
        }
        copy.AddToScene(parent);
        return copy;
    }

    /// <summary>Creates all objects and components of the copy without their values, so that references to them can be set afterwards.</summary>
    private static SceneObject CreateTree(SceneObject original, Transform? parent, CopyRun run)
    {
        var copy = new SceneObject(original.Name, parent, original.Element is not null, isTemplate: true);
        run.Register(original, copy);
        copy.AddComponentsLike(original, run);
        for (int i = 0; i < original.Transform.ChildCount; i++)
        {
            CreateTree(original.Transform.ChildAt(i).Owner, copy.Transform, run);
        }
        return copy;
    }

    private static void Fill(SceneObject original, SceneObject copy, CopyRun run)
    {
        copy.CopyValuesFrom(original, run);
        for (int i = 0; i < original.Transform.ChildCount; i++)
        {
            Fill(original.Transform.ChildAt(i).Owner, copy.Transform.ChildAt(i).Owner, run);
        }
    }
}
