namespace Engine;

/// <summary>Everything that moves by itself: animations and particles; advanced once a frame.</summary>
internal sealed class AnimationSet
{
    private readonly List<AnimatedComponent> members = [];
    private Sprite? dot;

    /// <summary>The look of particles that have no sprites.</summary>
    public Sprite Dot => dot ??= SoftDot.Make();

    public void Add(AnimatedComponent component)
    {
        if (!component.IsListed)
        {
            component.IsListed = true;
            members.Add(component);
        }
    }

    public void Advance(float seconds, float unscaledSeconds)
    {
        bool hasIdle = false;
        int count = members.Count;
        for (int i = 0; i < count; i++)
        {
            AnimatedComponent component = members[i];
            if (!component.IsActiveAndEnabled)
            {
                hasIdle = true;
            }
            else if (component.HasStarted)
            {
                try
                {
                    component.Advance(component.IsUnscaled ? unscaledSeconds : seconds);
                }
                catch (Exception failure)
                {
                    EngineLog.Exception(failure, component);
                }
            }
        }
        if (hasIdle)
        {
            members.RemoveAll(static c => !(c.IsListed = c.IsActiveAndEnabled));
        }
    }
}
