namespace Engine;

/// <summary>
/// The place of a scene object: position, rotation and scale relative to its parent. Left-handed: x right, y up, z forward.
/// </summary>
public partial class Transform : Component, IEnumerable<Transform>
{
    private readonly List<Transform> children = [];
    private Vector3 localPosition;
    private Quaternion localRotation = Quaternion.Identity;
    private Vector3 localScale = Vector3.One;
    private Matrix4x4 toWorld = Matrix4x4.Identity;
    private bool worldIsStale = true;

    /// <summary>Counts every change of the place, also of those above it.</summary>
    internal int Version { get; private set; }

    /// <summary>Called when the place in the world changes for the first time since somebody asked for it.</summary>
    internal Action? Moved { get; set; }

    public Transform? Parent { get; private set; }

    public Transform Root => Parent?.Root ?? this;

    public int ChildCount => children.Count;

    public Transform ChildAt(int index) => children[index];

    /// <summary>The place among the parent's children, or among the scene's root objects.</summary>
    public int SiblingIndex
    {
        get => Siblings.IndexOf(this);
        set
        {
            List<Transform> siblings = Siblings;
            int from = siblings.IndexOf(this);
            int to = Math.Clamp(value, 0, siblings.Count - 1);
            if (from >= 0 && from != to)
            {
                siblings.RemoveAt(from);
                siblings.Insert(to, this);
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

    /// <summary>The scale in the world, as far as one vector can tell it.</summary>
    public Vector3 WorldScale => Parent is null ? localScale : Parent.WorldScale * localScale;

    public Vector3 Right => Vector3.Transform(Vector3.UnitX, Rotation);

    public Vector3 Up => Vector3.Transform(Vector3.UnitY, Rotation);

    public Vector3 Forward => Vector3.Transform(Vector3.UnitZ, Rotation);

    /// <summary>Turns a local point into a world point (row vectors).</summary>
    public Matrix4x4 ToWorld
    {
        get
        {
            if (worldIsStale)
            {
                Matrix4x4 local = Matrix4x4.CreateScale(localScale);
                if (!localRotation.IsIdentity)
                {
                    local *= Matrix4x4.CreateFromQuaternion(localRotation);
                }
                local.Translation = LocalPosition;
                toWorld = Parent is null ? local : local * Parent.ToWorld;
                worldIsStale = false;
            }
            return toWorld;
        }
    }

    public Vector3 TransformPoint(Vector3 local) => Vector3.Transform(local, ToWorld);

    public Vector3 InverseTransformPoint(Vector3 world) =>
        Matrix4x4.Invert(ToWorld, out Matrix4x4 toLocal) ? Vector3.Transform(world, toLocal) : Vector3.Zero;

    public Vector3 TransformDirection(Vector3 local) => Vector3.Transform(local, Rotation);

    /// <summary>Adds to the position along the object's own axes, or along the world's.</summary>
    public void Translate(Vector3 by, bool inWorld = false) => Position += inWorld ? by : TransformDirection(by);

    /// <summary>Adds a rotation in degrees about the object's own axes, or about the world's.</summary>
    public void Rotate(Vector3 eulerAngles, bool inWorld = false)
    {
        Quaternion turn = Rotations.FromEuler(eulerAngles);
        if (inWorld)
        {
            Rotation = Quaternion.Normalize(turn * Rotation);
        }
        else
        {
            LocalRotation = Quaternion.Normalize(localRotation * turn);
        }
    }

    public void LookAt(Vector3 worldPoint) => Rotation = Rotations.Looking(worldPoint - Position, Vector3.UnitY);

    /// <summary>Hangs the object below another, or at the root of its scene; it keeps its place in the world or its place relative to the parent.</summary>
    public void SetParent(Transform? parent, bool keepWorldPlacement = true)
    {
        parent = parent == null ? null : parent;
        if (ReferenceEquals(parent, Parent) && (parent is not null || Owner.Scene is not null))
        {
            return;
        }
        if (Life != Life.Alive)
        {
            EngineLog.Warning($"\"{Name}\" was destroyed; it can't hang anywhere.", this);
            return;
        }
        if (parent is not null && parent.IsBelow(this))
        {
            EngineLog.Error($"\"{Name}\" can't hang below \"{parent.Name}\", which is part of it.", this);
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
        MarkReplaced();
        if (keepWorldPlacement)
        {
            PlaceInWorld(position, rotation, scale);
        }
        OnChildrenChanged(Parent);
        Owner.UpdateActive();
    }

    /// <summary>A direct child by name, or one further below by a path "a/b"; inactive ones too.</summary>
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

    public bool IsBelow(Transform other) => ReferenceEquals(this, other) || (Parent?.IsBelow(other) ?? false);

    /// <summary>Enumerates the direct children as they were when the enumeration began.</summary>
    public IEnumerator<Transform> GetEnumerator() => ((IEnumerable<Transform>)children.ToArray()).GetEnumerator();

    IEnumerator IEnumerable.GetEnumerator() => GetEnumerator();

    /// <summary>Takes the object out of its parent's children or its scene's roots.</summary>
    internal void Detach()
    {
        LeaveSiblings();
        Parent = null;
    }

    /// <summary>Takes the object out of its parent's children or its scene's roots, but lets it know its place until its last hooks have run.</summary>
    internal void LeaveSiblings()
    {
        Siblings.Remove(this);
        OnChildrenChanged(Parent);
    }

    /// <summary>Forgets the parent, so that a destroyed object which is still held somewhere keeps no others in memory.</summary>
    internal void LetGo() => Parent = null;

    internal void AttachUnborn(Transform parent)
    {
        Parent = parent;
        parent.children.Add(this);
    }

    /// <summary>Makes this place and all below it work out their world placement anew.</summary>
    internal void MarkMoved()
    {
        Version++;
        if (worldIsStale)
        {
            return;
        }
        worldIsStale = true;
        Moved?.Invoke();
        foreach (Transform child in children)
        {
            child.MarkMoved();
        }
    }

    /// <summary>The object hangs below another parent, or that parent has another shape.</summary>
    private protected virtual void MarkReplaced() => MarkMoved();

    private protected bool WorldIsStale => worldIsStale;

    /// <summary>Marks this place as moved and tells the children that the shape above them has changed.</summary>
    private protected void MarkReshapedBelow()
    {
        Version++;
        if (!worldIsStale)
        {
            worldIsStale = true;
            Moved?.Invoke();
        }
        foreach (Transform child in children)
        {
            child.MarkReplaced();
        }
    }

    private void PlaceInWorld(Vector3 position, Quaternion rotation, Vector3 scale)
    {
        Position = position;
        Rotation = rotation;
        Vector3 above = Parent?.WorldScale ?? Vector3.One;
        LocalScale = new Vector3(Share(scale.X, above.X), Share(scale.Y, above.Y), Share(scale.Z, above.Z));

        static float Share(float whole, float part) => part == 0f ? 0f : whole / part;
    }

    private static void OnChildrenChanged(Transform? parent) => Runtime.CurrentOrNone?.NoteTreeChange(parent);
}
