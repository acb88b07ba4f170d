namespace Brindlemoor.SceneParts;

/// <summary>Passes the events of its object's animations on to whoever listens.</summary>
public class AnimationEventManager : Component
{
    public static event Action<string>? OnAnimationEventTriggered;

    public void OnEventTriggered(string animationEvent) => OnAnimationEventTriggered?.Invoke(animationEvent);
}
