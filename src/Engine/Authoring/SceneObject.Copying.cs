namespace Engine;

public sealed partial class SceneObject
{
    /// <summary>Gives this object the same kinds of components as another has, all empty and without life.</summary>
    internal void ShapeLike(SceneObject original, CopyRun run)
    {
        run.Note(original.Transform, Transform);
        for (int i = 1; i < original.components.Count; i++)
        {
            Component component = original.components[i];
            if (!component.IsDestroyed)
            {
                var copy = (Component)Activator.CreateInstance(component.GetType(), nonPublic: true)!;
                copy.Owner = this;
                components.Add(copy);
                run.Note(component, copy);
            }
        }
    }

    internal void FillLike(SceneObject original, CopyRun run)
    {
        Tag = original.Tag;
        Layer = original.Layer;
        isActive = original.isActive;
        Transform.PlaceLike(original.Transform);
        int at = 1;
        for (int i = 1; i < original.components.Count; i++)
        {
            Component component = original.components[i];
            if (!component.IsDestroyed)
            {
                AuthoredType.Of(component.GetType()).Copy(component, components[at++], run);
            }
        }
    }

    /// <summary>Makes a tree that was built without life part of the game, below its parent or in the active scene; its hooks have not run yet.</summary>
    internal void Bear(Transform? parent)
    {
        if (parent is null)
        {
            Bear(Runtime.Current.Scenes.Active);
        }
        else if (!parent.Owner.IsTemplate)
        {
            LeaveTemplate();
            Runtime.Current.NoteTreeChange(parent);
        }
    }

    /// <summary>Makes a tree that was built without life part of a scene.</summary>
    internal void Bear(Scene scene)
    {
        LeaveTemplate();
        scene.Add(this);
        Runtime.Current.NoteTreeChange(null);
    }

    private void LeaveTemplate()
    {
        IsTemplate = false;
        for (int i = 0; i < Transform.ChildCount; i++)
        {
            Transform.ChildAt(i).Owner.LeaveTemplate();
        }
    }
}
