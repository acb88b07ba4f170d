namespace Engine;

/// <summary>Everything that is animated by curves; advanced once a frame.</summary>
internal sealed partial class AnimationSet
{
    public void Advance(float seconds, float unscaledSeconds)
    {
    }
}
