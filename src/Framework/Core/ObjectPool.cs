namespace Veltrix.Core;

/// <summary>Keeps copies that have had their time, so that the next ones need not be made: floating texts, sparks, bubbles.</summary>
public class ObjectPool : Component
{
    private readonly List<Copy> mSpare = [];

    /// <summary>An active copy of a template, a spare one where there is one.</summary>
    public SceneObject Spawn(SceneObject template, Transform? parent = null)
    {
        int index = mSpare.FindLastIndex(copy => copy.Template == template);
        if (index < 0)
        {
            SceneObject made = Instantiate(template, parent);
            made.Add<Copy>().Template = template;
            made.IsActive = true;
            return made;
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

    /// <summary>Takes a copy back; what the pool did not make is destroyed.</summary>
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

    /// <summary>Marks what the pool made, and of what.</summary>
    private sealed class Copy : Component
    {
        public SceneObject Template;
    }
}
