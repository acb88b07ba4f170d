namespace Veltrix.Pet;

// Portraits of pets: a copy of the pet takes a pose out of sight and is photographed.
public partial class SanctuaryManager
{
    private const int PICTURE_SIZE = 256;
    private const string PHOTOGRAPHER = "PfPetPhotoMgr", POSE = "PhotoPose";

    /// <summary>Object that receives a picture of the next pet that is created.</summary>
    private SceneObject? mTakePictureReceiver;

    /// <summary>Makes a portrait, and sends it to the receiver as "OnPetPictureDone". If that fails, it sends "OnPetPictureDoneFailed".</summary>
    /// <param name="source">The pet.</param>
    /// <param name="inReceiver">Null for the manager itself.</param>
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
        // The copy only has to look like the pet, so its AI and its other logic stay disabled.
        copy.Get<SanctuaryPet>()!.Enabled = false;
        ClipPlayer? clips = copy.Get<ClipPlayer>();
        if (clips != null)
        {
            CopyMissingClips(clips, original.animation!);
            PlayPose(clips, original._IdleAnimName);
        }
        string headBoneName = original._PictureTargetTransformName.Length > 0 ? original._PictureTargetTransformName : original.GetHeadBoneName();
        StartRoutine(
            TakePictureDelayed(copy, receiver, headBoneName, original.pCurAgeData?._HUDPictureCameraOffset ?? new PetAgeData()._HUDPictureCameraOffset));
    }

    /// <summary>Returns the number of the current pet's portrait; if it has none, it gets the next free one.</summary>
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

    /// <summary>Makes a portrait of the current pet if the server has none.</summary>
    public void PetPicServiceEventHandler(string inType, ServiceEvent inEvent, float inProgress, object? inObject, object? inUserData)
    {
        if (inEvent == ServiceEvent.COMPLETE && IsNullOrDestroyed(inObject) && pCurPetInstance != null)
        {
            TakePicture(pCurPetInstance.gameObject, null, false);
        }
    }

    /// <summary>
    /// Plays the pose on top of the idle clip. Parts that the pose doesn't move, such as eyelids, then don't stay as they happen to
    /// be at the moment.
    /// </summary>
    private static void PlayPose(ClipPlayer clips, string idle)
    {
        clips.Play(idle, stopsAll: true);
        if (clips[POSE] is { } pose)
        {
            pose.Layer = 1;
            clips.Play(POSE);
        }
    }

    private static void CopyMissingClips(ClipPlayer copy, ClipPlayer original)
    {
        foreach (PlayedClip clip in original.States)
        {
            if (!copy.Has(clip.Name))
            {
                copy.Add(clip.Clip, clip.Name);
            }
        }
    }

    private static IEnumerator TakePictureDelayed(SceneObject copy, SceneObject receiver, string headBoneName, Vector3 offset)
    {
        yield return Wait.EndOfFrame;
        yield return Wait.EndOfFrame;
        Texture? picture = copy == null ? null : Photograph(copy, headBoneName, offset);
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

    private static Texture? Photograph(SceneObject copy, string headBoneName, Vector3 offset)
    {
        Transform? bone = headBoneName.Length == 0 ? null : Utilities.FindChildTransform(copy, headBoneName);
        if (bone == null)
        {
            VlxDebug.LogError(headBoneName.Length == 0 ? "NO HEAD BONE NAME PROVIDED!!" : "NO HEAD BONE FOUND!!!");
            return null;
        }
        AvatarPhotoManager? photographer = AvatarPhotoManager.Init(PHOTOGRAPHER);
        if (photographer == null)
        {
            return null;
        }
        photographer._HeadShotCamOffset = offset;
        Texture? picture = new(PICTURE_SIZE, PICTURE_SIZE) { IsRenderTarget = true };
        photographer.TakeAShot(copy, ref picture, bone);
        return picture;
    }
}
