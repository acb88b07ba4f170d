namespace Veltrix.Avatars;

/// <summary>Hurts the player's figure as long as it touches this.</summary>
public class AvatarThorns : VlxBehaviour, ITriggerHandler
{
    public float _Damage = 1f;

    /// <summary>How strongly the figure shrinks back.</summary>
    public float _Push = 8f;

    private const float BLINKING = 0.08f;

    private AvatarController? mHurt;

    public void OnTriggerEntered(Collider other) => OnTriggerStayed(other);

    public void OnTriggerStayed(Collider other)
    {
        if (AvAvatar.IsCurrentPlayer(other, out AvatarController? figure) && !figure.pImmune)
        {
            Vector3 place = figure.Transform.Position;
            figure.TakeHit(_Damage, Owner);
            if (figure.pImmune)
            {
                Blink(figure);
                // Not where it begins anew.
                if (figure.Transform.Position == place)
                {
                    ShrinkBack(figure);
                }
            }
        }
    }

    /// <summary>Ends the blinking.</summary>
    private void Recover()
    {
        if (mHurt != null)
        {
            mHurt.StopFlashing();
        }
    }

    private void ShrinkBack(AvatarController figure)
    {
        Vector3 away = (figure.Transform.Position - transform.Position) with { Y = 0f };
        figure.OnEffectPush(away.LengthSquared() > 1e-4f ? Vector3.Normalize(away) : -figure.Transform.Forward, _Push, 0.3f);
    }

    private void Blink(AvatarController figure)
    {
        mHurt = figure;
        figure.StartFlashing(BLINKING);
        CancelCalls(nameof(Recover));
        CallLater(nameof(Recover), figure._FireballImmuneTime);
    }
}
