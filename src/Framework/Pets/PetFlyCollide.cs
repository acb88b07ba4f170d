namespace Veltrix.Pet;

/// <summary>Reports what the player's pet runs into while the player flies on it. Belongs on a collider below the pet.</summary>
public class PetFlyCollide : VlxBehaviour, ITriggerHandler
{
    /// <summary>Receives "OnFerrunHit" with whether the other object was in the way.</summary>
    public SceneObject? _OnHitMsgObject;

    public void OnTriggerEntered(Collider other)
    {
        SceneObject hitObject = other.Owner;
        if (hitObject.Tag == "IgnoreFlyCollider"
            || hitObject.Layer == Utilities.GetLayer("Avatar")
            || hitObject.Layer == Utilities.GetLayer("MMOAvatar")
            || hitObject.Name == Name)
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
