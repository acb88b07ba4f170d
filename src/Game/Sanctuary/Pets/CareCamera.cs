using Veltrix.Pet;

namespace Brindlemoor.Sanctuary;

/// <summary>Moves the camera close to the pet, which is shown above the bar, and afterwards back to the player's figure.</summary>
public class CareCamera : Component
{
    /// <summary>Distance in metres that the pet can move before the camera follows, which it does when the pet rests or is hidden.</summary>
    private const float FOLLOW_DISTANCE = 0.8f;

    /// <summary>How far above the middle of the screen the pet is shown, as a fraction of its distance.</summary>
    private const float VERTICAL_OFFSET = 0.275f;

    /// <summary>Radius in metres that has to be free around the camera's view.</summary>
    private const float CLEARANCE_RADIUS = 0.2f;

    /// <summary>Possible positions of the camera, in degrees from where the pet looks. The first one with a free view of the pet's head is used.</summary>
    private static readonly float[] CameraAngles = [36f, -36f, 80f, -80f, 144f, -144f];

    /// <summary>The visible parts of the figure, which are hidden because they would block the view.</summary>
    private readonly List<WorldRenderer> mHiddenParts = [];

    private SanctuaryPet? mPet;

    /// <summary>Whether the camera was moved to the pet. Stays true when the pet is removed.</summary>
    private bool mIsNear;

    private Vector3 mFollowedPosition;
    private Vector3 mLastPosition;

    private static AvatarCamera? pCamera => AvAvatar.pAvatarCam == null ? null : AvAvatar.pAvatarCam.Get<AvatarCamera>();

    /// <param name="pet">Null to return to the player's figure.</param>
    public void LookAt(SanctuaryPet? pet)
    {
        bool isNear = pet != null;
        AvatarCamera? camera = pCamera;
        if ((isNear == mIsNear && pet == mPet) || camera == null)
        {
            return;
        }
        (mPet, mIsNear) = (pet, isNear);
        // The camera looks at a point below the pet, which may lie in the ground, so that the pet is shown above the bar.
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
        // A figure that falls into the water meanwhile would otherwise take the camera back.
        camera.SetLayer(AvatarCamera.CameraLayer.LAYER_ENGAGEMENT, 0f);
        Vector3 position = mPet.transform.Position;
        bool isResting = Vector3.DistanceSquared(position, mLastPosition) < 1e-6f;
        mLastPosition = position;
        if (Vector3.Distance(position, mFollowedPosition) > FOLLOW_DISTANCE && (isResting || !HasFreeView(GetHeadPosition(mPet), camera.GetWorldPosition())))
        {
            Aim(camera, mPet);
        }
    }

    protected override void OnDestroyed() => LookAt(null);

    private static float GetPetHeight(SanctuaryPet pet) => pet.pCurAgeData?._ClickHeight ?? 1f;

    private static Vector3 GetHeadPosition(SanctuaryPet pet) => pet.transform.Position + new Vector3(0f, GetPetHeight(pet) * 0.8f, 0f);

    private static bool HasFreeView(Vector3 head, Vector3 cameraPosition) =>
        !Runtime.Current.Colliders.SweepBall(
            head, CLEARANCE_RADIUS, cameraPosition, out _, Utilities.GetGroundRayCheckLayers() & ~Utilities.GetLayerMask("Water"));

    private void HideFigure(bool isHidden)
    {
        // A blink would show closed eyes even on a hidden figure.
        Array.ForEach(AvAvatar.pObject == null ? [] : AvAvatar.pObject.GetAllBelow<AvatarBlink>(), blink => blink.Enabled = !isHidden);
        if (isHidden && mHiddenParts.Count == 0 && AvAvatar.pObject != null)
        {
            mHiddenParts.AddRange(Array.FindAll(AvAvatar.pObject.GetAllBelow<WorldRenderer>(), static part => part.Enabled));
        }
        foreach (WorldRenderer part in mHiddenParts)
        {
            if (part != null)
            {
                part.Enabled = !isHidden;
            }
        }
        if (!isHidden)
        {
            mHiddenParts.Clear();
        }
    }

    private void Aim(AvatarCamera camera, SanctuaryPet pet)
    {
        mFollowedPosition = pet.transform.Position;
        float height = GetPetHeight(pet);
        float distance = 1.3f + (2.7f * height);
        Vector3 head = GetHeadPosition(pet);
        Vector3 forward = Vector3.Normalize(pet.transform.Forward with { Y = 0f }) * distance;
        Vector3[] positions = Array.ConvertAll(
            CameraAngles, angle => head + Vector3.Transform(forward, Rotations.FromEuler(0f, angle, 0f)) + new Vector3(0f, 0.25f, 0f));
        int freeIndex = Array.FindIndex(positions, position => HasFreeView(head, position));
        camera.SetPosition(positions[Math.Max(0, freeIndex)], 0f, 0f, (height / 2f) - (VERTICAL_OFFSET * distance));
    }
}
