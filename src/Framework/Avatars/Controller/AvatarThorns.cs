namespace Veltrix.Avatars;

/// <summary>Hurts the player's figure as long as it touches this.</summary>
public class AvatarThorns : VlxBehaviour, ITriggerHandler
{
    public float _Damage = 1f;

    public void OnTriggerEntered(Collider other) => OnTriggerStayed(other);

    public void OnTriggerStayed(Collider other)
    {
        if (AvAvatar.IsCurrentPlayer(other.Owner) && other.Owner.TryGet(out AvatarController? figure))
        {
            figure.TakeHit(_Damage, Owner);
        }
    }

    public void OnTriggerLeft(Collider other)
    {
    }
}
