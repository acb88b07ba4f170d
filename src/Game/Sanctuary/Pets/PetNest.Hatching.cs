using Veltrix.Pet;
using Veltrix.Sounds;

namespace Brindlemoor.Sanctuary;

// How the egg opens, seen from near by.
public partial class PetNest
{
    /// <summary>It is seen until the pet is out of it.</summary>
    public SceneObject _Egg;

    /// <summary>The part of the egg that comes off.</summary>
    public Transform _Lid;
    public ParticleEmitter _Sparks;
    public AudioClip? _KnockSound;
    public AudioClip? _OpenSound;

    /// <summary>Looks at the nest meanwhile.</summary>
    public Camera _View;

    /// <summary>Where the pet is when it comes out of its egg.</summary>
    public SceneObject _Place;

    /// <summary>Where the pet goes when it leaves the nest.</summary>
    public Transform _Way;

    private const float SHAKING = 2.4f, OPENING = 0.5f, WOBBLE = 9f, WONDER = 1.6f;

    /// <summary>A pet that takes longer comes when it comes.</summary>
    private const float LONGEST_WAIT = 15f;

    private bool mIsOpening;
    private bool mIsReloaded;

    /// <summary>Without the screen for it, a pet gets its name another time.</summary>
    private bool mHasAskedForName;

    /// <summary>The message that the pet has come.</summary>
    public void OnPetReloaded(bool hasPet) => mIsReloaded = true;

    private IEnumerator Hatch(RaisedPetData egg, SanctuaryManager sanctuary)
    {
        mIsOpening = true;
        _News.pVisible = false;
        sanctuary.PauseAvatar();
        _View.Enabled = true;
        yield return Shake();
        // By now it may hatch without one.
        Hatchery.Open(egg, egg.pHatchEndTime > ServerTime.pCurrentTime ? mTicket : 0);
        mTicket = 0;
        BringPet(egg, sanctuary);
        float end = Runtime.Current.Time.Now + LONGEST_WAIT;
        yield return Wait.Until(() => mIsReloaded || Runtime.Current.Time.Now > end);
        yield return Open();
        SanctuaryPet? pet = SanctuaryManager.pCurPetInstance;
        if (pet != null)
        {
            yield return Wait.Seconds(WONDER);
            yield return AskForName(sanctuary);
        }
        _View.Enabled = false;
        sanctuary.EnableAvatar();
        if (pet != null)
        {
            pet.SetPosition(_Way.Position);
        }
        sanctuary.pSetFollowAvatar = false;
        mIsOpening = false;
    }

    /// <summary>Has the pet made in the nest, where it stays until it has its name.</summary>
    private void BringPet(RaisedPetData egg, SanctuaryManager sanctuary)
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
        // Only the egg leaves a pet here.
        SanctuaryManager.pPetStartMarkerName = "";
        sanctuary._PetStartMarker = null;
    }

    private IEnumerator Shake()
    {
        Play(_KnockSound);
        for (float time = 0f; time < SHAKING; time += Runtime.Current.Time.Delta)
        {
            // It knocks three times, each time a little stronger.
            float strength = MathF.Max(0f, MathF.Sin(time / SHAKING * 3f * MathF.Tau)) * (0.4f + (time / SHAKING));
            _Egg.Transform.LocalEulerAngles = new Vector3(0f, 0f, WOBBLE * strength * MathF.Sin(time * 40f));
            yield return null;
        }
        _Egg.Transform.LocalEulerAngles = Vector3.Zero;
    }

    private IEnumerator Open()
    {
        _Sparks.Play();
        Play(_OpenSound);
        Vector3 place = _Lid.LocalPosition;
        for (float time = 0f; time < OPENING; time += Runtime.Current.Time.Delta)
        {
            float part = time / OPENING;
            _Lid.LocalPosition = place + new Vector3(0.5f * part, (1.6f * part) - (1.8f * part * part), 0f);
            _Lid.LocalEulerAngles = new Vector3(0f, 0f, -160f * part);
            yield return null;
        }
        _Egg.IsActive = false;
        (_Lid.LocalPosition, _Lid.LocalEulerAngles) = (place, Vector3.Zero);
    }

    private static void Play(AudioClip? sound)
    {
        if (sound != null)
        {
            SoundChannel.Play(sound, "SFX_Pool");
        }
    }
}
