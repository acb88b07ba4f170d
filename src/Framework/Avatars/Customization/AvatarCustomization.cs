using Veltrix.Pet;

namespace Veltrix.Avatars;

/// <summary>
/// Dresses the player's figure. Meanwhile a copy stands in its place, which shows everything at once. In the end either the
/// figure is dressed like the copy, and the services are told, or it comes back as it was.
/// </summary>
public partial class AvatarCustomization
{
    private SceneObject? mPrevAvatar;
    private SceneObject? mSubstanceAvatar;
    private AvatarData? mAvatarDataInstance;
    private Vector3 mPrevPostion;
    private CustomAvatarState? mCustomAvatar;

    public AvatarCustomization()
    {
        if (AvatarData.pInstance is { } record)
        {
            Read(record);
        }
    }

    /// <summary>The player's own figure, which is hidden meanwhile.</summary>
    public SceneObject? pPrevAvatar => mPrevAvatar;

    /// <summary>Where the player's own figure will stand.</summary>
    public Vector3 pPrevPosition
    {
        set => mPrevPostion = value;
    }

    /// <summary>What the copy looks like.</summary>
    public CustomAvatarState? pCustomAvatar => mCustomAvatar;

    /// <summary>Whether parts are on their way, and nothing else can be put on.</summary>
    public bool pIsLoading => mItemsToDownload > 0 || !AvatarData.pIsReady;

    public void SetAvatarData(AvatarData? data) => mAvatarDataInstance = data;

    /// <summary>Takes off what was only tried on.</summary>
    public virtual void RestoreAvatar(bool restoreAllTextures, bool isDirty)
    {
        AvatarData.RestoreDefault();
        if (mCustomAvatar is null || AvatarData.pInstance is not { } record)
        {
            return;
        }
        mCustomAvatar.FromAvatarData(record, bVersionCheck: true);
        if (AvAvatar.pObject != null)
        {
            mCustomAvatar.UpdateShaders(AvAvatar.pObject);
        }
        if (restoreAllTextures)
        {
            mCustomAvatar.RestoreAll();
        }
        mCustomAvatar.mIsDirty |= isDirty;
    }

    public virtual void ResetCustomAvatar() => mCustomAvatar = null;

    public virtual void CacheTextures() => mCustomAvatar?.CacheState();

    /// <summary>Puts the copy in the player's place; the first time it is made.</summary>
    public virtual SceneObject? LoadAvatarForPreview(bool isMale, string avatarName, Vector3 avatarPos, Vector3 avatarScale, out bool inFirstTime)
    {
        if (mAvatarDataInstance is not null)
        {
            Read(mAvatarDataInstance);
        }
        inFirstTime = mSubstanceAvatar == null;
        if (mSubstanceAvatar == null)
        {
            mSubstanceAvatar = AvAvatar.MakeFigure(avatarName);
            if (mSubstanceAvatar == null)
            {
                return null;
            }
            SceneObject? own = AvAvatar.pObject;
            AvAvatar.pObject = mSubstanceAvatar;
            AvatarData.ApplyCurrent(mSubstanceAvatar);
            AvAvatar.pObject = own;
        }
        ProcessLoadedAvatar(mSubstanceAvatar, isMale, inFirstTime, avatarName, avatarPos, avatarScale);
        return mSubstanceAvatar;
    }

    /// <summary>Has a figure do nothing but be seen, in the player's place.</summary>
    public virtual void ProcessLoadedAvatar(SceneObject inObject, bool inMale, bool inFirstTime, string avatarName, Vector3 pos, Vector3 scale)
    {
        AvAvatar.HoldStill(inObject);
        if (AvAvatar.pObject != null && AvAvatar.pObject != inObject)
        {
            AvAvatar.CacheAvatar();
            mPrevAvatar = AvAvatar.pObject;
            mPrevAvatar.IsActive = false;
        }
        inObject.Name = avatarName;
        inObject.Transform.LocalScale = scale;
        AvAvatar.pObject = inObject;
        AvAvatar.SetPosition(pos);
        AvatarData.pInstanceInfo.mAvatar = inObject;
        AvAvatar.SetDisplayNameVisible(false);
        if (mSubstanceAvatar != null)
        {
            mSubstanceAvatar.IsActive = true;
        }
        if (mCustomAvatar is not null)
        {
            mCustomAvatar.mIsDirty = true;
        }
    }

    /// <summary>Brings the player's own figure back.</summary>
    public virtual void SwapAvatars()
    {
        if (mPrevAvatar == null || AvAvatar.pObject == null)
        {
            return;
        }
        SceneObject own = mPrevAvatar;
        SceneObject copy = AvAvatar.pObject;
        mPrevAvatar = null;
        own.IsActive = true;
        AvAvatar.pObject = own;
        Destroy(copy);
        DestroyCustomAvatar();
        AvAvatar.SetPosition(mPrevPostion);
        AvatarData.pInstanceInfo.mAvatar = own;
        SanctuaryPet? pet = SanctuaryManager.pCurPetInstance;
        if (own.TryGet(out AvatarController? controller) && controller.pPlayerMounted && pet != null && pet.mAvatar != own.Transform)
        {
            pet.SetAvatar(own.Transform, spawnTeleportEffect: false, teleportPet: true);
        }
    }

    /// <summary>Dresses the player's own figure like the copy, for good.</summary>
    public virtual void SaveCustomAvatar()
    {
        SwapAvatars();
        AvatarData.InstanceInfo own = AvatarData.pInstanceInfo;
        mCustomAvatar?.ToAvatarData(own);
        AvatarData.SaveWhenReady();
        own.RemovePart();
        if (own.pIsReady)
        {
            own.LoadBundlesAndUpdateAvatar();
        }
    }

    public virtual void DestroyCustomAvatar()
    {
        Destroy(mSubstanceAvatar);
        mSubstanceAvatar = null;
        mCustomAvatar?.RemoveAllTextureProperty();
        if (CustomAvatarState.mCurrentInstance == mCustomAvatar)
        {
            CustomAvatarState.mCurrentInstance = null;
        }
    }

    public virtual void DestroyPreviousAvatar()
    {
        Destroy(mPrevAvatar);
        mPrevAvatar = null;
    }

    public virtual void Update() => DoUpdate();

    /// <summary>Shows what has changed. Whoever dresses the figure calls it in each frame.</summary>
    public virtual void DoUpdate()
    {
        if (mInstanceInfo is { pIsReady: false } || mItemsToDownload > 0)
        {
            return;
        }
        if (mCustomAvatar is { mIsDirty: true } && mSubstanceAvatar != null)
        {
            mCustomAvatar.UpdateShaders(mSubstanceAvatar);
            mCustomAvatar.mIsDirty = false;
        }
        OnAllItemsDownloaded? callback = mOnItemsDownloaded;
        mOnItemsDownloaded = null;
        callback?.Invoke();
    }

    private void Read(AvatarData record)
    {
        mCustomAvatar = new CustomAvatarState();
        mCustomAvatar.FromAvatarData(record, bVersionCheck: true);
        // So it hears of each part that arrives.
        CustomAvatarState.mCurrentInstance = mCustomAvatar;
    }
}
