/*
 * Hits the current player's figure on contact, then makes it flash and pushes it away. Entering
 * and staying share one path, and the figure's immunity after a hit spaces the hits out while
 * contact lasts. Recover ends the flashing after the figure's _FireballImmuneTime.
 */
namespace Veltrix.Avatars;

/// <summary>Hurts the player's figure as long as it touches this object.</summary>
public class AvatarThorns : VlxBehaviour, ITriggerHandler
{
    public float _Damage = 1f;

    /// <summary>How strongly the figure is pushed back.</summary>
    public float _PushStrength = 8f;

    private const float SECONDS_BETWEEN_FLASHES = 0.08f;

    private AvatarController? mHurtFigure;

    public void OnTriggerEntered(Collider other) => OnTriggerStayed(other);

    public void OnTriggerStayed(Collider other)
    {
        if (AvAvatar.IsCurrentPlayer(other, out AvatarController? figure) && !figure.pImmune)
        {
            Vector3 previousPosition = figure.Transform.Position;
            figure.TakeHit(_Damage, Owner);
            // The figure was not immune before TakeHit, so immunity here comes from this hit.
            if (figure.pImmune)
            {
                Blink(figure);
                // A figure that was moved to a respawn point is not pushed.
                if (figure.Transform.Position == previousPosition)
                {
                    PushBack(figure);
                }
            }
        }
    }

    private void Recover()
    {
        if (mHurtFigure != null)
        {
            mHurtFigure.StopFlashing();
        }
    }

    private void PushBack(AvatarController figure)
    {
        Vector3 direction = (figure.Transform.Position - transform.Position) with { Y = 0f };
        // Within 0.01 horizontally there is no usable direction to normalise, so the figure is
        // pushed backwards instead. An offset of (3, 0, 4) becomes (0.6, 0, 0.8).
        figure.OnEffectPush(direction.LengthSquared() > 1e-4f ? Vector3.Normalize(direction) : -figure.Transform.Forward, _PushStrength, 0.3f);
    }

    private void Blink(AvatarController figure)
    {
        mHurtFigure = figure;
        figure.StartFlashing(SECONDS_BETWEEN_FLASHES);
        // Drops the call left from an earlier hit, which would stop the new flashing too soon.
        CancelCalls(nameof(Recover));
        CallLater(nameof(Recover), figure._FireballImmuneTime);
    }
}
