using Veltrix.Pet;
using Veltrix.Sounds;

namespace Brindlemoor.Sanctuary;

/// <summary>A star in the air. A pet becomes faster when the player rides it through the star, which comes back after a while.</summary>
public class SpeedStar : Component
{
    private const float TURN_DEGREES_PER_SECOND = 90f;

    /// <summary>The visible part of the star, hidden after it was caught.</summary>
    public SceneObject _Shape;

    /// <summary>The effect when the star is caught.</summary>
    public ParticleEmitter _Sparks;

    public Sound _CatchSound;

    /// <summary>Distance in metres from the centre at which a rider catches the star.</summary>
    public float _CatchRadius = 1.8f;

    public float _RespawnSeconds = 12f;

    /// <summary>Seconds for which the pet flies faster.</summary>
    public float _BoostSeconds = 3f;

    private float mRespawnTime;

    protected override void OnFrame()
    {
        Transform.Rotate(new Vector3(0f, TURN_DEGREES_PER_SECOND * Runtime.Current.Time.Delta, 0f));
        float now = Runtime.Current.Time.Now;
        if (now < mRespawnTime)
        {
            return;
        }
        _Shape.IsActive = true;
        if (SanctuaryManager.pCurPetInstance is var pet
            && pet != null
            && pet.pIsMounted
            && Vector3.Distance(AvAvatar.position + Vector3.UnitY, Transform.Position) < _CatchRadius)
        {
            mRespawnTime = now + _RespawnSeconds;
            _Shape.IsActive = false;
            _Sparks.Play();
            _CatchSound.Play();
            StartBoost(pet);
        }
    }

    private void StartBoost(SanctuaryPet pet)
    {
        pet.StartPowerUp(SanctuaryPowerUpType.SPEED, null);
        AvatarController? rider = pet.pAvatarController;
        if (rider != null)
        {
            rider.pFlyingFlapCooldownTimer = rider.pFlyingBoostTimer = _BoostSeconds;
        }
    }
}
