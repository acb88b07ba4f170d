namespace Engine;

public sealed partial class SceneObject
{
    /// <summary>Adds components of the same types as another object has, without their values and without running their hooks.</summary>
    internal void AddComponentsLike(SceneObject original, CopyRun run)
    {
        // The first component is the transform, which every object has from the start.
        run.Register(original.Transform, Transform);
        for (int i = 1; i < original.components.Count; i++)
        {
            Component component = original.components[i];
            if (!component.IsDestroyed)
            {
                var copy = (Component)Activator.CreateInstance(component.GetType(), nonPublic: true)!;
                copy.Owner = this;
                components.Add(copy);
                run.Register(component, copy);
            }
        }
    }

    internal void CopyValuesFrom(SceneObject original, CopyRun run)
    {
        Tag = original.Tag;
        Layer = original.Layer;
        isActive = original.isActive;
        Transform.CopyLocalPlacement(original.Transform);
        int copyIndex = 1;
        for (int i = 1; i < original.components.Count; i++)
        {
            Component component = original.components[i];
            if (!component.IsDestroyed)
            {
                AuthoredType.Get(component.GetType()).Copy(component, components[copyIndex++], run);
            }
        }
    }

    /// <summary>Adds a tree that was created as a template to the game, below its parent or in the active scene. Its hooks have not run yet.</summary>
    internal void AddToScene(Transform? parent)
    {
        if (parent is null)
        {
            AddToScene(Runtime.Current.Scenes.Active);
        }
        else if (!parent.Owner.IsTemplate)
        {
            MarkAsInstance();
            Runtime.Current.MarkTreeChanged(parent);
        }
    }

    /// <summary>Adds a tree that was created as a template to a scene.</summary>
    internal void AddToScene(Scene scene)
    {
        MarkAsInstance();
        scene.Add(this);
        Runtime.Current.MarkTreeChanged(null);
    }

    private void MarkAsInstance()
    {
        IsTemplate = false;
        for (int i = 0; i < Transform.ChildCount; i++)
        {
            Transform.ChildAt(i).Owner.MarkAsInstance();
        }
    }
}
