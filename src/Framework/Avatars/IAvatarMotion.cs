namespace Veltrix.Avatars;

/// <summary>How a figure moves, for those who follow it. The figure's controller tells it.</summary>
public interface IAvatarMotion
{
    /// <summary>Units a second.</summary>
    Vector3 pVelocity { get; }

    bool pIsPlayerGliding { get; }

    bool IsFlyingOrGliding();

    /// <summary>Who tells it of a figure; none for one that nobody steers.</summary>
    static IAvatarMotion? Of(SceneObject? figure) => figure == null ? null : figure.GetBelow<IAvatarMotion>(includeInactive: true);
}
