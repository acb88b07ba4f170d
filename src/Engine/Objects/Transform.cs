namespace Engine;

/// <summary>
/// The position, rotation and scale of a scene object relative to its parent, and its position in the hierarchy. Left-handed: x
/// right, y up, z forward.
/// </summary>
public partial class Transform : Component, IEnumerable<Transform>
{
    private readonly List<Transform> children = [];
    private Vector3 localPosition;
    private Quaternion localRotation = Quaternion.Identity;
    private Vector3 localScale = Vector3.One;
    private Matrix4x4 toWorld = Matrix4x4.Identity;
    private bool isWorldStale = true;

    /// <summary>
    /// Increases at the first change, of this transform or of one above it, after <see cref="ToWorld"/> was read. Further changes may
    /// not be counted.
    /// </summary>
    internal int Version { get; private set; }

    /// <summary>Called when the placement in the world changes for the first time since it was last read.</summary>
    internal Action? Moved { get; set; }

    public Transform? Parent { get; private set; }

    public Transform Root => Parent?.Root ?? this;

    public int ChildCount => children.Count;

    public Transform ChildAt(int index) => children[index];

    /// <summary>Index among the parent's children, or among the scene's root objects.</summary>
    public int SiblingIndex
    {
        get => Siblings.IndexOf(this);
        set
        {
            List<Transform> siblings = Siblings;
            int oldIndex = siblings.IndexOf(this);
            int newIndex = Math.Clamp(value, 0, siblings.Count - 1);
            if (oldIndex >= 0 && oldIndex != newIndex)
            {
                siblings.RemoveAt(oldIndex);
                siblings.Insert(newIndex, this);
                OnChildrenChanged(Parent);
            }
        }
    }

    private List<Transform> Siblings => Parent is not null ? Parent.children : Owner.Scene?.Roots ?? [this];

    /// <summary>Position relative to the parent.</summary>
    [Authored(Name = "Position")]
    public virtual Vector3 LocalPosition
    {
        get => localPosition;
        set
        {
            if (localPosition != value)
            {
                localPosition = value;
                MarkMoved();
            }
        }
    }

    public Quaternion LocalRotation
    {
        get => localRotation;
        set
        {
            if (localRotation != value)
            {
                localRotation = value;
                MarkMoved();
            }
        }
    }

    /// <summary>Rotation relative to the parent in degrees, applied about z, then x, then y.</summary>
    [Authored(Name = "Rotation")]
    public Vector3 LocalEulerAngles
    {
        get => Rotations.ToEuler(localRotation);
        set => LocalRotation = Rotations.FromEuler(value);
    }

    [Authored(Name = "Scale")]
    public Vector3 LocalScale
    {
        get => localScale;
        set
        {
            if (localScale != value)
            {
                localScale = value;
                MarkMoved();
            }
        }
    }

    public Vector3 Position
    {
        get => ToWorld.Translation;
        set => LocalPosition = Parent is null ? value : Parent.InverseTransformPoint(value);
    }

    public Quaternion Rotation
    {
        get => Parent is null ? localRotation : Quaternion.Normalize(Parent.Rotation * localRotation);
        set => LocalRotation = Parent is null ? value : Quaternion.Normalize(Quaternion.Inverse(Parent.Rotation) * value);
    }

    public Vector3 EulerAngles
    {
        get => Rotations.ToEuler(Rotation);
        set => Rotation = Rotations.FromEuler(value);
    }

    /// <summary>The scale in the world; only approximate if rotated parents are scaled unevenly.</summary>
    public Vector3 WorldScale => Parent is null ? localScale : Parent.WorldScale * localScale;

    public Vector3 Right => Vector3.Transform(Vector3.UnitX, Rotation);

    public Vector3 Up => Vector3.Transform(Vector3.UnitY, Rotation);

    public Vector3 Forward => Vector3.Transform(Vector3.UnitZ, Rotation);

    /// <summary>The matrix from local to world coordinates, for row vectors.</summary>
    public Matrix4x4 ToWorld
    {
        get
        {
            if (isWorldStale)
            {
                Matrix4x4 local = Matrix4x4.CreateScale(localScale);
                if (!localRotation.IsIdentity)
                {
                    local *= Matrix4x4.CreateFromQuaternion(localRotation);
                }
                local.Translation = LocalPosition;
                toWorld = Parent is null ? local : local * Parent.ToWorld;
                isWorldStale = false;
            }
            return toWorld;
        }
    }

    public Vector3 TransformPoint(Vector3 local) => Vector3.Transform(local, ToWorld);

    public Vector3 InverseTransformPoint(Vector3 world) =>
        Matrix4x4.Invert(ToWorld, out Matrix4x4 toLocal) ? Vector3.Transform(world, toLocal) : Vector3.Zero;

    public Vector3 TransformDirection(Vector3 local) => Vector3.Transform(local, Rotation);

    /// <summary>Moves the object along its own axes, or along the world's.</summary>
    public void Translate(Vector3 movement, bool inWorld = false) => Position += inWorld ? movement : TransformDirection(movement);

    /// <summary>Rotates the object by degrees about its own axes, or about the world's.</summary>
    public void Rotate(Vector3 eulerAngles, bool inWorld = false)
    {
        Quaternion rotation = Rotations.FromEuler(eulerAngles);
        if (inWorld)
        {
            Rotation = Quaternion.Normalize(rotation * Rotation);
        }
        else
        {
            LocalRotation = Quaternion.Normalize(localRotation * rotation);
        }
    }

    public void LookAt(Vector3 worldPoint) => Rotation = Rotations.FromDirection(worldPoint - Position, Vector3.UnitY);

    /// <summary>
    /// Moves the object below a parent or, if that is null, to the root of its scene. It keeps its placement either in the world or
    /// relative to the parent.
    /// </summary>
    public void SetParent(Transform? parent, bool keepWorldPlacement = true)
    {
        // A destroyed parent counts as null.
        parent = parent == null ? null : parent;
        if (ReferenceEquals(parent, Parent) && (parent is not null || Owner.Scene is not null))
        {
            return;
        }
        if (Life != Life.Alive)
        {
            EngineLog.Warning($"\"{Name}\" was destroyed; it can't get another parent.", this);
            return;
        }
        if (parent is not null && parent.IsSameOrBelow(this))
        {
            EngineLog.Error($"\"{Name}\" can't be moved below \"{parent.Name}\", which is the same object or one below it.", this);
            return;
        }
        (Vector3 position, Quaternion rotation, Vector3 scale) = keepWorldPlacement ? (Position, Rotation, WorldScale) : default;
        Scene? scene = Owner.Scene;
        Detach();
        if (parent is not null)
        {
            Parent = parent;
            parent.children.Add(this);
        }
        else
        {
            (scene ?? Runtime.Current.Scenes.Active).Add(Owner);
        }
        MarkParentChanged();
        if (keepWorldPlacement)
        {
            PlaceInWorld(position, rotation, scale);
        }
        OnChildrenChanged(Parent);
        Owner.UpdateActive();
    }

    /// <summary>Returns a direct child by name, or an object further below by a path "a/b", including inactive ones; null if there is none.</summary>
    public Transform? Find(string path)
    {
        int slash = path.IndexOf('/', StringComparison.Ordinal);
        string name = slash < 0 ? path : path[..slash];
        foreach (Transform child in children)
        {
            if (child.Name == name)
            {
                Transform? found = slash < 0 ? child : child.Find(path[(slash + 1)..]);
                if (found is not null)
                {
                    return found;
                }
            }
        }
        return null;
    }

    /// <summary>Whether this is the other transform itself, or anywhere below it.</summary>
    public bool IsSameOrBelow(Transform other) => ReferenceEquals(this, other) || (Parent?.IsSameOrBelow(other) ?? false);

    /// <summary>Enumerates a snapshot of the direct children.</summary>
    public IEnumerator<Transform> GetEnumerator() => ((IEnumerable<Transform>)children.ToArray()).GetEnumerator();

    IEnumerator IEnumerable.GetEnumerator() => GetEnumerator();

    /// <summary>Removes the object from its parent's children or its scene's root objects.</summary>
    internal void Detach()
    {
        RemoveFromSiblings();
        Parent = null;
    }

    /// <summary>
    /// Removes the object from its parent's children or its scene's root objects, but keeps the reference to the parent until the
    /// last hooks have run.
    /// </summary>
    internal void RemoveFromSiblings()
    {
        Siblings.Remove(this);
        OnChildrenChanged(Parent);
    }

    /// <summary>Clears the parent, so that a destroyed object which is still referenced doesn't keep others in memory.</summary>
    internal void ClearParent() => Parent = null;

    internal void AttachWithoutHooks(Transform parent)
    {
        Parent = parent;
        parent.children.Add(this);
    }

    /// <summary>Marks the world placement of this transform and all below it as outdated.</summary>
    internal void MarkMoved()
    {
        Version++;
        if (isWorldStale)
        {
            return;
        }
        isWorldStale = true;
        Moved?.Invoke();
        foreach (Transform child in children)
        {
            child.MarkMoved();
        }
    }

    /// <summary>Called when the object has another parent, or when the parent's rectangle has changed.</summary>
    private protected virtual void MarkParentChanged() => MarkMoved();

    private protected bool IsWorldStale => isWorldStale;

    /// <summary>Marks this transform as moved, and tells the children that the rectangle above them has changed.</summary>
    private protected void MarkReshapedBelow()
    {
        Version++;
        if (!isWorldStale)
        {
            isWorldStale = true;
            Moved?.Invoke();
        }
        foreach (Transform child in children)
        {
            child.MarkParentChanged();
        }
    }

    private void PlaceInWorld(Vector3 position, Quaternion rotation, Vector3 scale)
    {
        Position = position;
        Rotation = rotation;
        Vector3 parentScale = Parent?.WorldScale ?? Vector3.One;
        LocalScale = new Vector3(Divide(scale.X, parentScale.X), Divide(scale.Y, parentScale.Y), Divide(scale.Z, parentScale.Z));

        static float Divide(float whole, float part) => part == 0f ? 0f : whole / part;
    }

    private static void OnChildrenChanged(Transform? parent) => Runtime.CurrentOrNull?.MarkTreeChanged(parent);
}
