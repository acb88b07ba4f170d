using Veltrix.Pet;

namespace Brindlemoor.Sanctuary;

/// <summary>Has the camera look at the pet from near by, above the bar. Afterwards it goes back to the player's figure.</summary>
public class CareView : Component
{
    /// <summary>Where the camera stands, in degrees from where the pet looks.</summary>
    private const float SIDE = 36f;

    /// <summary>How far the pet may go before the camera comes after it.</summary>
    private const float FREEDOM = 0.8f;

    /// <summary>How far above the middle of the screen the pet is seen, as a share of the distance.</summary>
    private const float RAISED = 0.275f;

    /// <summary>What is seen of the figure, which would stand in the way.</summary>
    private readonly List<WorldRenderer> mHidden = [];

    private SanctuaryPet? mPet;

    /// <summary>The camera is with the pet, or was when that went.</summary>
    private bool mIsNear;

    private Vector3 mPlace;
    private Vector3 mLast;

    private static AvatarCamera? pCamera => AvAvatar.pAvatarCam == null ? null : AvAvatar.pAvatarCam.Get<AvatarCamera>();

    public void LookAt(SanctuaryPet? pet)
    {
        bool isNear = pet != null;
        AvatarCamera? camera = pCamera;
        if ((isNear == mIsNear && pet == mPet) || camera == null)
        {
            return;
        }
        (mPet, mIsNear) = (pet, isNear);
        // It looks at a place below the pet, so that this is seen above the bar.
        camera._IgnoreCollision = isNear;
        HideFigure(isNear);
        if (pet != null)
        {
            camera.SetLayer(AvatarCamera.CameraLayer.LAYER_ENGAGEMENT, 0f);
            camera.SetMode(AvatarCamera.CameraMode.MODE_ABSOLUTE);
            camera.SetLookAt(pet.transform, null, 0f);
            Aim(camera, pet);
        }
        else
        {
            camera.SetLayer(AvatarCamera.CameraLayer.LAYER_AVATAR, 0f);
        }
    }

    protected override void OnFrame()
    {
        if (mPet == null)
        {
            LookAt(null);
            return;
        }
        Vector3 place = mPet.transform.Position;
        bool isResting = Vector3.DistanceSquared(place, mLast) < 1e-6f;
        mLast = place;
        if (isResting && Vector3.Distance(place, mPlace) > FREEDOM && pCamera is var camera && camera != null)
        {
            Aim(camera, mPet);
        }
    }

    protected override void OnDestroyed() => LookAt(null);

    private void HideFigure(bool isHidden)
    {
        // A blink shows closed eyes, also of who can't be seen.
        Array.ForEach(AvAvatar.pObject == null ? [] : AvAvatar.pObject.GetAllBelow<AvatarBlink>(), blink => blink.Enabled = !isHidden);
        if (isHidden && mHidden.Count == 0 && AvAvatar.pObject != null)
        {
            mHidden.AddRange(Array.FindAll(AvAvatar.pObject.GetAllBelow<WorldRenderer>(), static part => part.Enabled));
        }
        foreach (WorldRenderer part in mHidden)
        {
            if (part != null)
            {
                part.Enabled = !isHidden;
            }
        }
        if (!isHidden)
        {
            mHidden.Clear();
        }
    }

    private void Aim(AvatarCamera camera, SanctuaryPet pet)
    {
        mPlace = pet.transform.Position;
        float height = pet.pCurAgeData?._ClickHeight ?? 1f;
        float distance = 1.3f + (2.7f * height);
        Vector3 ahead = pet.transform.Forward with { Y = 0f };
        Vector3 way = Vector3.Transform(Vector3.Normalize(ahead) * distance, Rotations.FromEuler(0f, SIDE, 0f));
        camera.SetPosition(mPlace + way + (Vector3.UnitY * ((height * 0.8f) + 0.25f)), 0f, 0f, (height / 2f) - (RAISED * distance));
    }
}
