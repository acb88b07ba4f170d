namespace Veltrix.Avatars;

// Pictures of players: a figure far outside the scene is dressed like the player, and destroyed after its picture is taken.
public partial class AvatarPhotoManager
{
    private static readonly Vector3 OutOfSight = new(0f, -5000f, 0f);

    /// <summary>Position of a figure between its picture and its destruction.</summary>
    private static readonly Vector3 DiscardPosition = new(100f, 0f, 0f);

    private readonly List<AvPhotoLoader> mLoaders = [];

    /// <summary>The figure that the camera keeps drawing, and its avatar data.</summary>
    private SceneObject? mLiveAvatar;
    private AvatarData.InstanceInfo? mAvatarInstance;

    /// <summary>Finished pictures by user ID. Failed ones are not kept.</summary>
    public Dictionary<string, Texture> pPictureCache { get; } = [];

    /// <summary>Creates a figure and starts to dress it like the player.</summary>
    public static AvatarData.InstanceInfo LoadAvatar(string userID)
    {
        var instance = new AvatarData.InstanceInfo { mMergeWithDefault = true };
        SceneObject? figure = AvAvatar.MakeFigure("Photo Avatar " + userID);
        if (figure != null)
        {
            (figure.Tag, figure.Transform.Position) = ("Untagged", OutOfSight);
            figure.IsActive = true;
            if (figure.TryGet(out AvatarController? controller))
            {
                controller._ControlMode = AvatarControlMode.NONE;
                controller.pState = AvatarState.PAUSED;
                controller.DoUpdate();
            }
            if (figure.TryGet(out AvatarBlink? eyes))
            {
                eyes.Enabled = false;
            }
            instance.mAvatar = figure;
        }
        AvatarData.Load(instance, userID);
        return instance;
    }

    public void TakePhotoUI(string userID, AvPhotoCallback? cbk, object? udata) => TakePhotoUI(userID, null, cbk, udata);

    /// <summary>Passes a player's picture to the callback, at once if it is cached.</summary>
    /// <param name="userID">The player.</param>
    /// <param name="defaultImage">Shown if the picture can't be taken; must have the size of the pictures.</param>
    /// <param name="cbk">Receives the picture.</param>
    /// <param name="udata">Passed to the callback.</param>
    public void TakePhotoUI(string userID, Texture? defaultImage, AvPhotoCallback? cbk, object? udata)
    {
        if (pPictureCache.TryGetValue(userID, out Texture? cachedPicture))
        {
            cbk?.Invoke(cachedPicture, udata);
            return;
        }
        Texture? picture = mLoaders.Find(loader => loader._UserID == userID)?._DstTexture;
        if (picture == null)
        {
            picture = NewPicture();
            if (defaultImage != null && defaultImage.Pixels.Length == picture.Pixels.Length)
            {
                defaultImage.Pixels.CopyTo(picture.Pixels, 0);
            }
        }
        TakePhoto(userID, picture, cbk, udata);
    }

    /// <param name="userID">The player.</param>
    /// <param name="dstTex">Texture that receives the picture; null for the camera's own target, which the next picture overwrites.</param>
    /// <param name="cbk">Receives the picture.</param>
    /// <param name="udata">Passed to the callback.</param>
    public void TakePhoto(string userID, Texture? dstTex, AvPhotoCallback? cbk, object? udata)
    {
        DestroyLiveShot();
        if (pPictureCache.TryGetValue(userID, out Texture? cachedPicture))
        {
            cbk?.Invoke(cachedPicture, udata);
            return;
        }
        if (dstTex != null)
        {
            dstTex.Name = "PhotoManager-" + userID;
        }
        mLoaders.Add(new AvPhotoLoader
        {
            _UserID = userID,
            _Callback = cbk,
            _UserData = udata,
            _Manager = this,
            _DstTexture = dstTex,
            pAvatarInst = mLoaders.Find(loader => loader._UserID == userID)?.pAvatarInst ?? LoadAvatar(userID),
            pFrameCounter = _WaitFrames,
        });
    }

    /// <summary>Takes a picture of a figure and destroys the figure, unless the camera keeps drawing it.</summary>
    public virtual Texture? TakeAShot(SceneObject? avatar, Texture? dstTexture, string userID, bool isMovingAllowed)
    {
        if (avatar == null)
        {
            return null;
        }
        SwitchLight(true);
        if (isMovingAllowed)
        {
            avatar.Transform.SetParent(Transform);
            (avatar.Transform.LocalPosition, avatar.Transform.LocalRotation) = (Vector3.Zero, Quaternion.Identity);
        }
        Transform? head = _IsHeadShot ? avatar.Transform.Find(AvatarData.pBoneSettings.HAT_PARENT_BONE) : null;
        if (head != null)
        {
            Vector3 offset = _HeadShotCamOffset with { Y = _HeadShotCamOffset.Y * avatar.Transform.LocalScale.Y };
            _AvatarCam.transform.Position = head.TransformPoint(offset);
            _AvatarCam.transform.LookAt(head.Position + Vector3.Transform(offset with { Z = 0f }, Transform.Rotation));
        }
        if (_LiveShot)
        {
            mLiveAvatar = avatar;
            mCameraComp.Enabled = true;
            return mCameraComp.Target;
        }
        _AvatarCam.OnTakePicture(avatar, lookAtCamera: false);
        avatar.Transform.LocalPosition = DiscardPosition;
        Destroy(avatar);
        SwitchLight(false);
        if (dstTexture == null)
        {
            return mCameraComp.Target;
        }
        if (_AvatarCam.OnCopyRenderBuffer(dstTexture))
        {
            pPictureCache[userID] = dstTexture;
        }
        return dstTexture;
    }

    /// <summary>Destroys the figure that the camera keeps drawing.</summary>
    public virtual void DestroyLiveShot()
    {
        SwitchLight(false);
        mAvatarInstance?.Release();
        mAvatarInstance = null;
        if (mLiveAvatar != null)
        {
            mCameraComp.Enabled = false;
            Destroy(mLiveAvatar);
            mLiveAvatar = null;
        }
    }

    protected override void OnFrame()
    {
        for (int i = mLoaders.Count - 1; i >= 0; i--)
        {
            AvPhotoLoader loader = mLoaders[i];
            if (!loader.Update())
            {
                continue;
            }
            mLoaders.Remove(loader);
            if (!mLoaders.Exists(other => other.pAvatarInst == loader.pAvatarInst))
            {
                ReleaseClothes(loader);
            }
        }
    }

    protected override void OnDestroyed()
    {
        DestroyLiveShot();
        mLoaders.ForEach(static loader => loader.pAvatarInst.Release());
        mLoaders.Clear();
        Destroy(mCameraComp.Target);
    }

    /// <summary>Releases a figure's clothes after its picture, never while it is still being dressed.</summary>
    private void ReleaseClothes(AvPhotoLoader finishedLoader)
    {
        if (mLiveAvatar != null && mLiveAvatar == finishedLoader.pAvatarInst.mAvatar)
        {
            mAvatarInstance = finishedLoader.pAvatarInst;
            return;
        }
        finishedLoader.pAvatarInst.Release();
        if (!finishedLoader.pAvatarInst.mInitializedFromPreviousSave)
        {
            // The player's avatar data could not be loaded. The picture is not kept, so that the next request tries again.
            pPictureCache.Remove(finishedLoader._UserID);
        }
    }
}
