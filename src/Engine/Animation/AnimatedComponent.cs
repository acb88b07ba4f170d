namespace Engine;

/// <summary>Base of the engine's components that move by themselves while they are at work.</summary>
public abstract class AnimatedComponent : Component
{
    private protected AnimatedComponent()
    {
    }

    /// <summary>Goes on while the game's time stands still.</summary>
    [Authored]
    public bool IsUnscaled { get; set; }

    internal bool IsListed { get; set; }

    internal abstract void Advance(float seconds);

    /// <summary>True from the object's activation until it rests; a component that is only disabled stands still and goes on later.</summary>
    private protected bool HasBegun { get; private set; }

    /// <summary>The object has become active.</summary>
    private protected abstract void Begin();

    /// <summary>The object is no longer active.</summary>
    private protected abstract void Rest();

    /// <summary>Shows the state that the component is in without letting time pass.</summary>
    private protected virtual void Show()
    {
    }

    private protected override void OnSwitched(bool on)
    {
        if (!on)
        {
            if (!Owner.ActiveInHierarchy)
            {
                HasBegun = false;
                Rest();
            }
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
            Show();
        }
    }

    private protected override void OnReady() => Show();
}
