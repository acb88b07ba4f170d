namespace Engine;

/// <summary>Base of the engine's components that change by themselves in every frame, such as animations and particles.</summary>
public abstract class AnimatedComponent : Component
{
    private protected AnimatedComponent()
    {
    }

    /// <summary>Whether the component ignores the time scale, so that it continues while the game is paused.</summary>
    [Authored]
    public bool UsesUnscaledTime { get; set; }

    internal bool IsListed { get; set; }

    internal abstract void Advance(float seconds);

    /// <summary>Whether the component has begun since its object became active. If only the component is disabled, it pauses and continues later.</summary>
    private protected bool HasBegun { get; private set; }

    /// <summary>Called when the component is active and enabled for the first time since its object became active.</summary>
    private protected abstract void Begin();

    /// <summary>Called when the object is deactivated or the component destroyed, if the component has begun.</summary>
    private protected abstract void End();

    /// <summary>Applies the component's current state without advancing its time.</summary>
    private protected virtual void ApplyState()
    {
    }

    private protected override void OnEnabledChanged(bool on)
    {
        if (!on)
        {
            return;
        }
        Runtime.Current.Animations.Add(this);
        if (!HasBegun)
        {
            HasBegun = true;
            Begin();
        }
        if (HasStarted)
        {
            ApplyState();
        }
    }

    private protected override void OnDeactivated()
    {
        if (HasBegun)
        {
            HasBegun = false;
            End();
        }
    }

    private protected override void OnStarting() => ApplyState();
}
