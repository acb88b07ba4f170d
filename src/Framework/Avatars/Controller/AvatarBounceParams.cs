using Veltrix.Sounds;

namespace Veltrix.Avatars;

/// <summary>Settings for bouncing on soft surfaces.</summary>
public class AvatarBounceParams
{
    /// <summary>Names of the scenes in which the figure bounces.</summary>
    public string[] _BouncingAreas = [];

    public float _BounceDissipatingFactor = 0.7f;

    /// <summary>Initial upward speed, as a share of the speed of a jump.</summary>
    public float _BouncingFactor = 1f;

    /// <summary>Minimum speed towards the surface at which the figure starts to bounce.</summary>
    public float _BounceStartThreshold = 1f;

    public float _BounceStopThreshold = 1f;
    public RandomSound? _BounceSound;

    /// <summary>Prefab that moves the figure while it bounces.</summary>
    public SceneObject? _BouncingObject;
}
