namespace Veltrix.Core;

/// <summary>Keeps unused copies of templates for reuse, e.g. floating texts, sparks and bubbles.</summary>
public class ObjectPool : Component
{
    private readonly List<Copy> mSpare = [];

    /// <summary>Returns an active copy of a template, reusing a spare one if possible.</summary>
    public SceneObject Spawn(SceneObject template, Transform? parent = null)
    {
        int index = mSpare.FindLastIndex(copy => copy.Template == template);
        if (index < 0)
        {
            SceneObject created = Instantiate(template, parent);
            created.Add<Copy>().Template = template;
            created.IsActive = true;
            return created;
        }
        SceneObject spare = mSpare[index].Owner;
        mSpare.RemoveAt(index);
        spare.Transform.SetParent(parent, keepWorldPlacement: false);
        spare.Transform.LocalPosition = template.Transform.LocalPosition;
        spare.Transform.LocalRotation = template.Transform.LocalRotation;
        spare.Transform.LocalScale = template.Transform.LocalScale;
        spare.IsActive = true;
        return spare;
    }

    /// <summary>Returns a copy to the pool; an object that the pool did not create is destroyed.</summary>
    public void Despawn(SceneObject instance)
    {
        if (!instance.TryGet(out Copy? copy))
        {
            Destroy(instance);
        }
        else if (!mSpare.Contains(copy))
        {
            instance.IsActive = false;
            instance.Transform.SetParent(Transform, keepWorldPlacement: false);
            mSpare.Add(copy);
        }
    }

    /// <summary>Destroys the spare copies.</summary>
    public void Clear()
    {
        mSpare.ForEach(static copy => Destroy(copy.Owner));
        mSpare.Clear();
    }

    /// <summary>Marks an object that the pool created, with its template.</summary>
    private sealed class Copy : Component
    {
        public SceneObject Template;
    }
}
