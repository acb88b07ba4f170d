using Veltrix.Pet;

namespace Brindlemoor.Sanctuary;

/// <summary>Has the camera look at the pet from near by, above the bar. Afterwards it goes back to the player's figure.</summary>
public class CareView : Component
{
    /// <summary>How far the pet may go before the camera comes after it: when it rests, or when something hides it.</summary>
    private const float FREEDOM = 0.8f;

    /// <summary>How far above the middle of the screen the pet is seen, as a share of the distance.</summary>
    private const float RAISED = 0.275f;

    /// <summary>How much room the camera needs.</summary>
    private const float ROOM = 0.2f;

    /// <summary>Where the camera may stand, in degrees from where the pet looks. It takes the first place from which it sees the pet's head.</summary>
    private static readonly float[] Sides = [36f, -36f, 80f, -80f, 144f, -144f];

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
        AvatarCamera? camera = pCamera;
        if (camera == null)
        {
            return;
        }
        // A figure that falls into the water meanwhile would take the camera back.
        camera.SetLayer(AvatarCamera.CameraLayer.LAYER_ENGAGEMENT, 0f);
        Vector3 place = mPet.transform.Position;
        bool isResting = Vector3.DistanceSquared(place, mLast) < 1e-6f;
        mLast = place;
        if (Vector3.Distance(place, mPlace) > FREEDOM && (isResting || !IsSeen(FindHead(mPet), camera.GetWorldPosition())))
        {
            Aim(camera, mPet);
        }
    }

    protected override void OnDestroyed() => LookAt(null);

    private static float FindHeight(SanctuaryPet pet) => pet.pCurAgeData?._ClickHeight ?? 1f;

    private static Vector3 FindHead(SanctuaryPet pet) => pet.transform.Position + new Vector3(0f, FindHeight(pet) * 0.8f, 0f);

    private static bool IsSeen(Vector3 head, Vector3 from) =>
        !Runtime.Current.Colliders.SweepBall(head, ROOM, from, out _, Utilities.GetGroundRayCheckLayers() & ~Utilities.GetLayerMask("Water"));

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
        float height = FindHeight(pet);
        float distance = 1.3f + (2.7f * height);
        Vector3 head = FindHead(pet);
        Vector3 ahead = Vector3.Normalize(pet.transform.Forward with { Y = 0f }) * distance;
        Vector3[] places = Array.ConvertAll(Sides, side => head + Vector3.Transform(ahead, Rotations.FromEuler(0f, side, 0f)) + new Vector3(0f, 0.25f, 0f));
        int free = Array.FindIndex(places, place => IsSeen(head, place));
        camera.SetPosition(places[Math.Max(0, free)], 0f, 0f, (height / 2f) - (RAISED * distance));
    }
}
