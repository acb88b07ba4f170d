namespace Engine;

/// <summary>Copies living objects and templates alike.</summary>
internal static class Copier
{
    private static CopyRun? idle;

    public static T Copy<T>(T original, Transform? parent, bool keepWorldPlacement) where T : EngineObject
    {
        if (original == null)
        {
            throw new ArgumentException($"There is nothing to copy: the {typeof(T).Name} that was given is none or was destroyed.", nameof(original));
        }
        parent = parent == null ? null : parent;
        SceneObject? tree = original as SceneObject ?? (original as Component)?.Owner;
        CopyRun run = idle ?? new CopyRun();
        idle = null;
        SceneObject? copy = null;
        T answer;
        try
        {
            if (tree is null)
            {
                return (T)AssetCopier.Copy(original, run);
            }
            copy = CopyTree(tree, parent, keepWorldPlacement, run);
            answer = (T)run.Aim(original)!;
        }
        finally
        {
            run.Clear();
            idle = run;
        }
        if (!copy.IsTemplate)
        {
            copy.Wake();
        }
        return answer;
    }

    private static SceneObject CopyTree(SceneObject original, Transform? parent, bool keepWorldPlacement, CopyRun run)
    {
        SceneObject copy = Shape(original, parent, run);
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
            copy.Transform.TakeWorldPlacement(original.Transform);
        }
        copy.Bear(parent);
        return copy;
    }

    /// <summary>Makes the objects and their components, all empty, so that references find their aims.</summary>
    private static SceneObject Shape(SceneObject original, Transform? parent, CopyRun run)
    {
        var copy = new SceneObject(original.Name, parent, original.Element is not null, isTemplate: true);
        run.Note(original, copy);
        copy.ShapeLike(original, run);
        for (int i = 0; i < original.Transform.ChildCount; i++)
        {
            Shape(original.Transform.ChildAt(i).Owner, copy.Transform, run);
        }
        return copy;
    }

    private static void Fill(SceneObject original, SceneObject copy, CopyRun run)
    {
        copy.FillLike(original, run);
        for (int i = 0; i < original.Transform.ChildCount; i++)
        {
            Fill(original.Transform.ChildAt(i).Owner, copy.Transform.ChildAt(i).Owner, run);
        }
    }
}
