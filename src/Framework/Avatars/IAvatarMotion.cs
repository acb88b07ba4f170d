namespace Veltrix.Avatars;

/// <summary>How a figure moves, for pets that follow it. Implemented by the figure's controller.</summary>
public interface IAvatarMotion
{
    /// <summary>In units per second.</summary>
    Vector3 pVelocity { get; }

    bool pIsPlayerGliding { get; }

    bool IsFlyingOrGliding();

    /// <summary>Returns the motion of a figure, or null if it has no controller.</summary>
    static IAvatarMotion? Of(SceneObject? figure) => figure == null ? null : figure.GetBelow<IAvatarMotion>(includeInactive: true);
}
