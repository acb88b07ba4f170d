using Veltrix.Pet;
using Veltrix.Sounds;

namespace Brindlemoor.Sanctuary;

/// <summary>A star in the air that makes the pet faster on which the player catches it. It comes back after a while.</summary>
public class SpeedStar : Component
{
    private const float TURN_SPEED = 90f;

    /// <summary>What is seen of it while it is there.</summary>
    public SceneObject _Shape;

    /// <summary>What is seen when it is caught.</summary>
    public ParticleEmitter _Sparks;

    public Sound _CatchSound;

    /// <summary>How near to its middle a rider has to come.</summary>
    public float _Reach = 1.8f;

    public float _SecondsAway = 12f;

    /// <summary>For how long the wings beat harder, in seconds.</summary>
    public float _Boost = 3f;

    private float mBack;

    protected override void OnFrame()
    {
        Transform.Rotate(new Vector3(0f, TURN_SPEED * Runtime.Current.Time.Delta, 0f));
        float now = Runtime.Current.Time.Now;
        if (now < mBack)
        {
            return;
        }
        _Shape.IsActive = true;
        if (SanctuaryManager.pCurPetInstance is var pet && pet != null && pet.pIsMounted && Vector3.Distance(AvAvatar.position + Vector3.UnitY, Transform.Position) < _Reach)
        {
            mBack = now + _SecondsAway;
            _Shape.IsActive = false;
            _Sparks.Play();
            _CatchSound.Play();
            Hasten(pet);
        }
    }

    private void Hasten(SanctuaryPet pet)
    {
        pet.StartPowerUp(SanctuaryPowerUpType.SPEED, null);
        AvatarController? rider = pet.pAvatarController;
        if (rider != null)
        {
            rider.pFlyingFlapCooldownTimer = rider.pFlyingBoostTimer = _Boost;
        }
    }
}
