namespace Brindlemoor.SceneParts;

/// <summary>Raises a static event for each event in its object's animations.</summary>
public class AnimationEventManager : Component
{
    public static event Action<ClipEvent>? OnAnimationEventTriggered;

    public void OnEventTriggered(ClipEvent animationEvent) => OnAnimationEventTriggered?.Invoke(animationEvent);
}
