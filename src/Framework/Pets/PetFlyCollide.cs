namespace Veltrix.Pet;

/// <summary>Lies on a collider below the player's pet, and tells what that runs into while the player flies on it.</summary>
public class PetFlyCollide : VlxBehaviour, ITriggerHandler
{
    /// <summary>Is told "OnFerrunHit" with whether it was in the way.</summary>
    public SceneObject? _OnHitMsgObject;

    public void OnTriggerEntered(Collider other)
    {
        SceneObject met = other.Owner;
        if (met.Tag == "IgnoreFlyCollider" || met.Layer == Utilities.GetLayer("Avatar") || met.Layer == Utilities.GetLayer("MMOAvatar") || met.Name == Name)
        {
            return;
        }
        if (collider == null || AvAvatar.pObject == null || !AvAvatar.pObject.TryGet(out IPetLeader? rider))
        {
            return;
        }
        bool isHit = rider.CheckCollision(collider, other);
        if (_OnHitMsgObject != null)
        {
            _OnHitMsgObject.Send("OnFerrunHit", isHit);
        }
    }

    protected override void OnStarted()
    {
        base.OnStarted();
        if (gameObject.Layer == Utilities.GetLayer("IgnoreGroundRay"))
        {
            gameObject.Layer = Math.Max(0, Utilities.GetLayer("Ignore Raycast"));
        }
        SanctuaryPet? pet = transform.Parent == null ? null : transform.Parent.Get<SanctuaryPet>();
        if (pet != SanctuaryManager.pCurPetInstance)
        {
            gameObject.IsActive = false;
        }
    }
}
