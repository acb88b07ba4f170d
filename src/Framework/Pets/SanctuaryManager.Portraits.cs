namespace Veltrix.Pet;

// Portraits of pets: a copy strikes a pose out of sight, and is photographed.
public partial class SanctuaryManager
{
    private const int PICTURE_SIZE = 256;
    private const string PHOTOGRAPHER = "PfPetPhotoMgr", POSE = "PhotoPose";

    /// <summary>Gets a picture of the next pet that is made.</summary>
    private SceneObject? mTakePictureReceiver;

    /// <summary>Makes a portrait, and tells the receiver "OnPetPictureDone" with it, or "OnPetPictureDoneFailed".</summary>
    /// <param name="source">The pet.</param>
    /// <param name="inReceiver">None for the manager itself.</param>
    /// <param name="inSendPicture">Has no effect.</param>
    public void TakePicture(SceneObject source, SceneObject? inReceiver, bool inSendPicture)
    {
        SceneObject receiver = inReceiver == null ? gameObject : inReceiver;
        SanctuaryPet? original = source.Get<SanctuaryPet>();
        if (original == null || original.pData is null)
        {
            receiver.Send("OnPetPictureDoneFailed");
            return;
        }
        SceneObject copy = Instantiate(source);
        copy.Transform.SetParent(null);
        (copy.Transform.Position, copy.Transform.Rotation) = (_PetOffScreenPosition, Quaternion.Identity);
        // It only has to look like the pet: neither its mind nor its record begin to live.
        copy.Get<SanctuaryPet>()!.Enabled = false;
        ClipPlayer? clips = copy.Get<ClipPlayer>();
        if (clips != null)
        {
            LearnClips(clips, original.animation!);
            StrikePose(clips, original._IdleAnimName);
        }
        string head = original._PictureTargetTransformName.Length > 0 ? original._PictureTargetTransformName : original.GetHeadBoneName();
        StartRoutine(TakePictureDelayed(copy, receiver, head, original.pCurAgeData?._HUDPictureCameraOffset ?? new PetAgeData()._HUDPictureCameraOffset));
    }

    /// <summary>The place of the present pet's portrait; it gets one if it has none.</summary>
    public int GetCurrentPetImagePosition()
    {
        if (mCurPetData is not { } pet)
        {
            return pNextRaisedPetIndex;
        }
        if (pet.ImagePosition is null)
        {
            pet.ImagePosition = pNextRaisedPetIndex++;
            pet.SaveDataReal();
        }
        return pet.ImagePosition.Value;
    }

    public void PetPicServiceEventHandler(string inType, ServiceEvent inEvent, float inProgress, object? inObject, object? inUserData)
    {
        if (inEvent == ServiceEvent.COMPLETE && IsGone(inObject) && pCurPetInstance != null)
        {
            TakePicture(pCurPetInstance.gameObject, null, false);
        }
    }

    /// <summary>What the pose leaves alone, such as eyelids, rests as in the clip beneath it, and not as the pet has it just now.</summary>
    private static void StrikePose(ClipPlayer clips, string idle)
    {
        clips.Play(idle, stopsAll: true);
        if (clips[POSE] is { } pose)
        {
            pose.Layer = 1;
            clips.Play(POSE);
        }
    }

    private static void LearnClips(ClipPlayer copy, ClipPlayer original)
    {
        foreach (PlayedClip clip in original.States)
        {
            if (!copy.Has(clip.Name))
            {
                copy.Add(clip.Clip, clip.Name);
            }
        }
    }

    private static IEnumerator TakePictureDelayed(SceneObject copy, SceneObject receiver, string head, Vector3 offset)
    {
        yield return Wait.EndOfFrame;
        yield return Wait.EndOfFrame;
        Texture? picture = copy == null ? null : Photograph(copy, head, offset);
        Destroy(copy);
        if (receiver == null)
        {
            yield break;
        }
        if (picture == null)
        {
            receiver.Send("OnPetPictureDoneFailed");
        }
        else
        {
            receiver.Send("OnPetPictureDone", picture);
        }
    }

    private static Texture? Photograph(SceneObject copy, string head, Vector3 offset)
    {
        Transform? bone = head.Length == 0 ? null : Utilities.FindChildTransform(copy, head);
        if (bone == null)
        {
            VlxDebug.LogError(head.Length == 0 ? "NO HEAD BONE NAME PROVIDED!!" : "NO HEAD BONE FOUND!!!");
            return null;
        }
        AvatarPhotoManager? photographer = AvatarPhotoManager.Init(PHOTOGRAPHER);
        if (photographer == null)
        {
            return null;
        }
        photographer._HeadShotCamOffset = offset;
        Texture? picture = new(PICTURE_SIZE, PICTURE_SIZE) { IsTarget = true };
        photographer.TakeAShot(copy, ref picture, bone);
        return picture;
    }
}
