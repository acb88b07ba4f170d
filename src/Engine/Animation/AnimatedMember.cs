namespace Engine;

/// <summary>
/// A member of an object that clips animate. It collects their values in a frame, blends them by weight and sets the result. Weight
/// that a layer doesn't use goes to the layers below it, and what remains then to the rest value.
/// </summary>
internal abstract class AnimatedMember(EngineObject target, string name)
{
    private bool wasAnimated;
    private float layerWeight;

    public EngineObject Target { get; } = target;

    /// <summary>The member's name in the tracks.</summary>
    public string Name { get; } = name;

    /// <summary>Whether a clip animates the member in this frame.</summary>
    public bool IsAnimated { get; private set; }

    /// <summary>The total weight of the layers so far, at most 1.</summary>
    protected float Weight { get; private set; }

    /// <summary>Adds the values of a layer's clips to the result. The next layer is the one below it.</summary>
    public void EndLayer()
    {
        if (layerWeight > 0f)
        {
            // All weights together are at most 1, so this layer only gets what the layers above have left.
            float factor = Math.Min(1f, (1f - Weight) / layerWeight);
            AddLayer(factor);
            Weight += layerWeight * factor;
            layerWeight = 0f;
        }
    }

    /// <summary>Sets the result. A member that is no longer animated returns to its rest value if <paramref name="returnsToRest"/> is true.</summary>
    public void Apply(bool returnsToRest)
    {
        if ((IsAnimated || (wasAnimated && returnsToRest)) && !Target.IsDestroyed)
        {
            Set();
        }
        wasAnimated = IsAnimated;
        IsAnimated = false;
        Weight = 0f;
    }

    /// <summary>Registers that a clip animates the member in this frame. The rest value is the one before the first clip.</summary>
    protected void MarkAnimated(float weight)
    {
        if (!wasAnimated && !IsAnimated)
        {
            StoreRestValue();
        }
        IsAnimated = true;
        layerWeight += weight;
    }

    protected abstract void StoreRestValue();

    /// <summary>Adds the values of the layer's clips, multiplied by a factor, to the result of the layers above.</summary>
    protected abstract void AddLayer(float factor);

    /// <summary>Sets the blended value, which is the rest value if there were no others.</summary>
    protected abstract void Set();
}

/// <summary>
/// An animated number, or several that belong together, such as a colour. <paramref name="partMask"/> is 1 for each number that is
/// animated, otherwise 0.
/// </summary>
internal sealed class AnimatedNumbers(EngineObject target, string name, MemberAccess access, Vector4 partMask) : AnimatedMember(target, name)
{
    private Vector4 rest;
    private Vector4 layer;
    private Vector4 sum;
    private Vector4 offset;

    public void Add(Vector4 value, float weight, bool isRelative = false)
    {
        MarkAnimated(weight);
        layer += (isRelative ? rest + value : value) * weight;
    }

    /// <summary>Adds a change, multiplied by its weight, to the blended value.</summary>
    public void AddOffset(Vector4 change, float weight)
    {
        MarkAnimated(0f);
        offset += change * weight;
    }

    protected override void StoreRestValue() => rest = access.Get(Target);

    protected override void AddLayer(float factor)
    {
        sum += layer * factor;
        layer = Vector4.Zero;
    }

    protected override void Set()
    {
        Vector4 blended = sum + (rest * (1f - Weight)) + offset;
        sum = offset = Vector4.Zero;
        access.Set(Target, (blended * partMask) + (access.Get(Target) * (Vector4.One - partMask)));
    }
}

/// <summary>An animated sprite. It is chosen by the clip with the largest weight on the highest layer.</summary>
internal sealed class AnimatedSprite(EngineObject target, string name, AuthoredMember member) : AnimatedMember(target, name)
{
    private Sprite? rest;
    private Sprite? shown;
    private Sprite? layerSprite;
    private Sprite? chosen;
    private float largestWeight;

    public void Add(Sprite? sprite, float weight)
    {
        MarkAnimated(weight);
        if (weight > largestWeight)
        {
            largestWeight = weight;
            layerSprite = sprite;
        }
    }

    protected override void StoreRestValue() => rest = shown = (Sprite?)member.Get(Target);

    protected override void AddLayer(float factor)
    {
        chosen = Weight > 0f ? chosen : layerSprite;
        largestWeight = 0f;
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
