namespace Veltrix.Avatars;

// Portraits of players: a figure is dressed like each of them, far away, and goes when its picture is taken.
public partial class AvatarPhotoManager
{
    private static readonly Vector3 OutOfSight = new(0f, -5000f, 0f);

    /// <summary>Where figures go that have had their picture taken.</summary>
    private static readonly Vector3 Aside = new(100f, 0f, 0f);

    private readonly List<AvPhotoLoader> mLoaders = [];

    /// <summary>What the camera goes on drawing, and what dresses it.</summary>
    private SceneObject? mLiveAvatar;
    private AvatarData.InstanceInfo? mAvatarInstance;

    /// <summary>The finished pictures by their players. Only good ones are kept.</summary>
    public Dictionary<string, Texture> pPictureCache { get; } = [];

    /// <summary>Begins to dress a figure like a player.</summary>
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

    /// <summary>Gives a player's picture to the callback, at once if it is there.</summary>
    /// <param name="userID">The player.</param>
    /// <param name="defaultImage">What the picture shows if it can't be taken; it has the size of all pictures.</param>
    /// <param name="cbk">Gets the picture.</param>
    /// <param name="udata">Handed to the callback.</param>
    public void TakePhotoUI(string userID, Texture? defaultImage, AvPhotoCallback? cbk, object? udata)
    {
        if (pPictureCache.TryGetValue(userID, out Texture? taken))
        {
            cbk?.Invoke(taken, udata);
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
    /// <param name="dstTex">Where the picture is drawn; none for the camera's own target, which the next one overwrites.</param>
    /// <param name="cbk">Gets the picture.</param>
    /// <param name="udata">Handed to the callback.</param>
    public void TakePhoto(string userID, Texture? dstTex, AvPhotoCallback? cbk, object? udata)
    {
        DestroyLiveShot();
        if (pPictureCache.TryGetValue(userID, out Texture? taken))
        {
            cbk?.Invoke(taken, udata);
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

    /// <summary>Takes a picture of a figure, which is gone afterwards unless the camera goes on drawing it.</summary>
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
        avatar.Transform.LocalPosition = Aside;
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

    /// <summary>Lets go of the figure that the camera goes on drawing.</summary>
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
            // Its callback may have asked for the next one.
            i = Math.Min(i, mLoaders.Count);
            if (!mLoaders.Exists(other => other.pAvatarInst == loader.pAvatarInst))
            {
                LetGo(loader);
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

    /// <summary>What a figure has worn is let go after its picture, never while it is still being dressed.</summary>
    private void LetGo(AvPhotoLoader done)
    {
        if (mLiveAvatar != null && mLiveAvatar == done.pAvatarInst.mAvatar)
        {
            mAvatarInstance = done.pAvatarInst;
            return;
        }
        done.pAvatarInst.Release();
        if (!done.pAvatarInst.mInitializedFromPreviousSave)
        {
            // The services did not tell what the player looks like: the next one who asks may have more luck.
            pPictureCache.Remove(done._UserID);
        }
    }
}
