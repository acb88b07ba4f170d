namespace Engine;

/// <summary>All active components that change by themselves: animations and particles. They are advanced once a frame.</summary>
internal sealed class AnimationSet
{
    private readonly List<AnimatedComponent> components = [];
    private Sprite? defaultParticleSprite;

    /// <summary>The sprite for particles that have none.</summary>
    public Sprite DefaultParticleSprite => defaultParticleSprite ??= SoftDot.Create();

    public void Add(AnimatedComponent component)
    {
        if (!component.IsListed)
        {
            component.IsListed = true;
            components.Add(component);
        }
    }

    public void Advance(float seconds, float unscaledSeconds)
    {
        bool hasInactive = false;
        int count = components.Count;
        for (int i = 0; i < count; i++)
        {
            AnimatedComponent component = components[i];
            if (!component.IsActiveAndEnabled)
            {
                hasInactive = true;
            }
            else if (component.HasStarted)
            {
                try
                {
                    component.Advance(component.UsesUnscaledTime ? unscaledSeconds : seconds);
                }
                catch (Exception failure)
                {
                    EngineLog.Exception(failure, component);
                }
            }
        }
        if (hasInactive)
        {
            // Clears IsListed as well, so that a removed component is added again when it becomes active.
            components.RemoveAll(static c => !(c.IsListed = c.IsActiveAndEnabled));
        }
    }
}
