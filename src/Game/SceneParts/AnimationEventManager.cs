namespace Brindlemoor.SceneParts;

/// <summary>Passes the events of its object's animations on to whoever listens.</summary>
public class AnimationEventManager : Component
{
    public static event Action<ClipEvent>? OnAnimationEventTriggered;

    public void OnEventTriggered(ClipEvent animationEvent) => OnAnimationEventTriggered?.Invoke(animationEvent);
}
