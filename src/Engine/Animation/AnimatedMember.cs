namespace Engine;

/// <summary>Something of an object that clips move: gathers what they want in a frame, mixes it by their weights and sets it.</summary>
internal abstract class AnimatedMember(EngineObject target, string name)
{
    private bool isHeld;

    public EngineObject Target { get; } = target;

    /// <summary>The member as tracks name it.</summary>
    public string Name { get; } = name;

    /// <summary>Whether a clip wants something of it in this frame.</summary>
    public bool IsMoved => Weight > 0f;

    /// <summary>The sum of the weights in this frame.</summary>
    protected float Weight { get; private set; }

    /// <summary>Sets what was gathered. What no clip moves any more goes back to its rest where that is wished.</summary>
    public void Apply(bool returnsToRest)
    {
        bool isMoved = IsMoved;
        if ((isMoved || (isHeld && returnsToRest)) && !Target.IsDestroyed)
        {
            Set();
        }
        isHeld = isMoved;
        Weight = 0f;
    }

    /// <summary>Notes that a clip moves the member in this frame. Its rest is what it was before the first clip did.</summary>
    protected void Note(float weight)
    {
        if (!isHeld && Weight == 0f)
        {
            TakeRest();
        }
        Weight += weight;
    }

    protected abstract void TakeRest();

    /// <summary>Sets the mixture; that is the rest where nothing was gathered.</summary>
    protected abstract void Set();
}

/// <summary>A number, or several that belong together, such as a colour.</summary>
internal sealed class AnimatedNumbers(EngineObject target, string name, MemberAccess access, Vector4 parts) : AnimatedMember(target, name)
{
    private Vector4 rest;
    private Vector4 sum;

    public void Add(Vector4 value, float weight, bool isRelative = false)
    {
        Note(weight);
        sum += (isRelative ? rest + value : value) * weight;
    }

    protected override void TakeRest() => rest = access.Get(Target);

    protected override void Set()
    {
        Vector4 mixed = Weight > 1f ? sum / Weight : sum + (rest * (1f - Weight));
        sum = Vector4.Zero;
        access.Set(Target, (mixed * parts) + (access.Get(Target) * (Vector4.One - parts)));
    }
}

/// <summary>A sprite; the heaviest clip chooses it.</summary>
internal sealed class AnimatedSprite(EngineObject target, string name, AuthoredMember member) : AnimatedMember(target, name)
{
    private Sprite? rest;
    private Sprite? shown;
    private Sprite? chosen;
    private float heaviest;

    public void Add(Sprite? sprite, float weight)
    {
        Note(weight);
        if (weight > heaviest)
        {
            heaviest = weight;
            chosen = sprite;
        }
    }

    protected override void TakeRest() => rest = shown = (Sprite?)member.Get(Target);

    protected override void Set()
    {
        Sprite? wanted = heaviest > 0f ? chosen : rest;
        heaviest = 0f;
        if (!ReferenceEquals(wanted, shown))
        {
            shown = wanted;
            member.Set(Target, wanted);
        }
    }
}
