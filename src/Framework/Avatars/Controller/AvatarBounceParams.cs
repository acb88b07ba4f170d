using Veltrix.Sounds;

namespace Veltrix.Avatars;

/// <summary>How a figure bounces on what is soft.</summary>
public class AvatarBounceParams
{
    /// <summary>The scenes in which it does.</summary>
    public string[] _BouncingAreas = [];

    public float _BounceDissipatingFactor = 0.7f;

    /// <summary>How high it bounces, as a share of a jump's speed.</summary>
    public float _BouncingFactor = 1f;

    /// <summary>Who comes slower does not bounce.</summary>
    public float _BounceStartThreshold = 1f;

    public float _BounceStopThreshold = 1f;
    public RandomSound? _BounceSound;

    /// <summary>Carries the figure meanwhile.</summary>
    public SceneObject? _BouncingObject;
}
