namespace Engine;

/// <summary>
/// Something of an object that clips move: gathers what they want in a frame, mixes it by their weights and sets it. What a
/// layer leaves of the whole weight goes to the layers below it, and what all of them leave to the rest.
/// </summary>
internal abstract class AnimatedMember(EngineObject target, string name)
{
    private bool isHeld;
    private float layerWeight;

    public EngineObject Target { get; } = target;

    /// <summary>The member as tracks name it.</summary>
    public string Name { get; } = name;

    /// <summary>Whether a clip wants something of it in this frame.</summary>
    public bool IsMoved { get; private set; }

    /// <summary>How much of the whole the layers have taken so far.</summary>
    protected float Weight { get; private set; }

    /// <summary>Mixes in what the clips of a layer want; the next layer lies below it.</summary>
    public void EndLayer()
    {
        if (layerWeight > 0f)
        {
            float share = Math.Min(1f, (1f - Weight) / layerWeight);
            TakeLayer(share);
            Weight += layerWeight * share;
            layerWeight = 0f;
        }
    }

    /// <summary>Sets what was gathered. What no clip moves any more goes back to its rest where that is wished.</summary>
    public void Apply(bool returnsToRest)
    {
        if ((IsMoved || (isHeld && returnsToRest)) && !Target.IsDestroyed)
        {
            Set();
        }
        isHeld = IsMoved;
        IsMoved = false;
        Weight = 0f;
    }

    /// <summary>Notes that a clip moves the member in this frame. Its rest is what it was before the first clip did.</summary>
    protected void Note(float weight)
    {
        if (!isHeld && !IsMoved)
        {
            TakeRest();
        }
        IsMoved = true;
        layerWeight += weight;
    }

    protected abstract void TakeRest();

    /// <summary>Adds a share of what the layer's clips want to that of the layers above.</summary>
    protected abstract void TakeLayer(float share);

    /// <summary>Sets the mixture; that is the rest where nothing was gathered.</summary>
    protected abstract void Set();
}

/// <summary>A number, or several that belong together, such as a colour.</summary>
internal sealed class AnimatedNumbers(EngineObject target, string name, MemberAccess access, Vector4 parts) : AnimatedMember(target, name)
{
    private Vector4 rest;
    private Vector4 layer;
    private Vector4 sum;
    private Vector4 onTop;

    public void Add(Vector4 value, float weight, bool isRelative = false)
    {
        Note(weight);
        layer += (isRelative ? rest + value : value) * weight;
    }

    /// <summary>Adds a change to whatever the others make of it.</summary>
    public void AddOnTop(Vector4 change, float weight)
    {
        Note(0f);
        onTop += change * weight;
    }

    protected override void TakeRest() => rest = access.Get(Target);

    protected override void TakeLayer(float share)
    {
        sum += layer * share;
        layer = Vector4.Zero;
    }

    protected override void Set()
    {
        Vector4 mixed = sum + (rest * (1f - Weight)) + onTop;
        sum = onTop = Vector4.Zero;
        access.Set(Target, (mixed * parts) + (access.Get(Target) * (Vector4.One - parts)));
    }
}

/// <summary>A sprite; the heaviest clip of the highest layer chooses it.</summary>
internal sealed class AnimatedSprite(EngineObject target, string name, AuthoredMember member) : AnimatedMember(target, name)
{
    private Sprite? rest;
    private Sprite? shown;
    private Sprite? wanted;
    private Sprite? chosen;
    private float heaviest;

    public void Add(Sprite? sprite, float weight)
    {
        Note(weight);
        if (weight > heaviest)
        {
            heaviest = weight;
            wanted = sprite;
        }
    }

    protected override void TakeRest() => rest = shown = (Sprite?)member.Get(Target);

    protected override void TakeLayer(float share)
    {
        chosen = Weight > 0f ? chosen : wanted;
        heaviest = 0f;
    }

    protected override void Set()
    {
        Sprite? next = Weight > 0f ? chosen : rest;
        if (!ReferenceEquals(next, shown))
        {
            shown = next;
            member.Set(Target, next);
        }
    }
}
