using Veltrix.Pet;
using Veltrix.Sounds;

namespace Brindlemoor.Sanctuary;

// Opening the egg, seen from close by.
public partial class PetNest
{
    /// <summary>Shown until the pet has hatched.</summary>
    public SceneObject _Egg;

    /// <summary>The part of the egg that comes off.</summary>
    public Transform _Lid;
    public ParticleEmitter _Sparks;
    public AudioClip? _KnockSound;
    public AudioClip? _OpenSound;

    /// <summary>The camera that shows the nest while the egg opens.</summary>
    public Camera _View;

    /// <summary>Where the pet appears when it hatches.</summary>
    public SceneObject _Place;

    /// <summary>Where the pet is placed when it leaves the nest.</summary>
    public Transform _Way;

    private const float SHAKE_SECONDS = 2.4f, OPENING_SECONDS = 0.5f, SHAKE_ANGLE = 9f, SECONDS_BEFORE_NAMING = 1.6f;

    /// <summary>Seconds to wait for the pet. After that the egg opens, and the pet appears later.</summary>
    private const float MAX_WAIT_SECONDS = 15f;

    private bool mIsOpening;
    private bool mIsReloaded;

    /// <summary>Whether the player was asked for the pet's name. If the screen for that failed to load, the player is asked another time.</summary>
    private bool mHasAskedForName;

    /// <summary>Called by a message when the pet has been loaded.</summary>
    public void OnPetReloaded(bool hasPet) => mIsReloaded = true;

    /// <summary>Shows how the egg opens, creates the pet and asks for its name. The player's figure is paused meanwhile.</summary>
    private IEnumerator Hatch(RaisedPetData egg, SanctuaryManager sanctuary)
    {
        mIsOpening = true;
        _News.pVisible = false;
        sanctuary.PauseAvatar();
        _View.Enabled = true;
        yield return ShakeEgg();
        // The egg may be due by now and need no ticket.
        Hatchery.HatchEgg(egg, egg.pHatchEndTime > ServerTime.pCurrentTime ? mTicketID : 0);
        mTicketID = 0;
        CreatePet(egg, sanctuary);
        float deadline = Runtime.Current.Time.Now + MAX_WAIT_SECONDS;
        yield return Wait.Until(() => mIsReloaded || Runtime.Current.Time.Now > deadline);
        yield return OpenEgg();
        SanctuaryPet? pet = SanctuaryManager.pCurPetInstance;
        if (pet != null)
        {
            yield return Wait.Seconds(SECONDS_BEFORE_NAMING);
            yield return AskForName(sanctuary);
        }
        _View.Enabled = false;
        sanctuary.EnableAvatar();
        if (pet != null)
        {
            pet.SetPosition(_Way.Position);
        }
        // The manager then makes the pet follow the player's figure.
        sanctuary.pSetFollowAvatar = false;
        mIsOpening = false;
    }

    /// <summary>Creates the pet in the nest, where it stays until it has a name.</summary>
    private void CreatePet(RaisedPetData egg, SanctuaryManager sanctuary)
    {
        mIsReloaded = false;
        SanctuaryManager.SetAndSaveCurrentType(egg.PetTypeID);
        SanctuaryManager.pPetStartMarkerName = _Place.Name;
        sanctuary.pSetFollowAvatar = true;
        sanctuary.ReloadPet(resetFollowFlag: false, Owner);
    }

    private IEnumerator AskForName(SanctuaryManager sanctuary)
    {
        mHasAskedForName = true;
        sanctuary.LoadPetNameSelectionScreen();
        yield return Wait.While(static () => AvAvatar.pState == AvatarState.PAUSED);
        // Only a pet that has just hatched starts in the nest.
        SanctuaryManager.pPetStartMarkerName = "";
        sanctuary._PetStartMarker = null;
    }

    private IEnumerator ShakeEgg()
    {
        PlaySound(_KnockSound);
        for (float time = 0f; time < SHAKE_SECONDS; time += Runtime.Current.Time.Delta)
        {
            // The egg shakes three times, each time a little harder.
            float strength = MathF.Max(0f, MathF.Sin(time / SHAKE_SECONDS * 3f * MathF.Tau)) * (0.4f + (time / SHAKE_SECONDS));
            _Egg.Transform.LocalEulerAngles = new Vector3(0f, 0f, SHAKE_ANGLE * strength * MathF.Sin(time * 40f));
            yield return null;
        }
        _Egg.Transform.LocalEulerAngles = Vector3.Zero;
    }

    private IEnumerator OpenEgg()
    {
        _Sparks.Play();
        PlaySound(_OpenSound);
        Vector3 lidPosition = _Lid.LocalPosition;
        for (float time = 0f; time < OPENING_SECONDS; time += Runtime.Current.Time.Delta)
        {
            float fraction = time / OPENING_SECONDS;
            _Lid.LocalPosition = lidPosition + new Vector3(0.5f * fraction, (1.6f * fraction) - (1.8f * fraction * fraction), 0f);
            _Lid.LocalEulerAngles = new Vector3(0f, 0f, -160f * fraction);
            yield return null;
        }
        _Egg.IsActive = false;
        (_Lid.LocalPosition, _Lid.LocalEulerAngles) = (lidPosition, Vector3.Zero);
    }

    private static void PlaySound(AudioClip? sound)
    {
        if (sound != null)
        {
            SoundChannel.Play(sound, "SFX_Pool");
        }
    }
}
