using Veltrix.Pet;

namespace Veltrix.Avatars;

/// <summary>
/// Dresses the player's figure. Meanwhile a copy replaces it and shows every change at once. In the end either the changes are
/// applied to the figure and saved, or the figure comes back unchanged.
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
        if (AvatarData.pInstance is { } avatarData)
        {
            ReadLook(avatarData);
        }
    }

    /// <summary>The player's own figure, which is hidden while the copy is shown.</summary>
    public SceneObject? pPrevAvatar => mPrevAvatar;

    /// <summary>Position to which the player's own figure returns.</summary>
    public Vector3 pPrevPosition
    {
        set => mPrevPostion = value;
    }

    /// <summary>The look of the copy.</summary>
    public CustomAvatarState? pCustomAvatar => mCustomAvatar;

    /// <summary>Whether parts are still loading, so that nothing else can be put on.</summary>
    public bool pIsLoading => mItemsToDownload > 0 || !AvatarData.pIsReady;

    public void SetAvatarData(AvatarData? data) => mAvatarDataInstance = data;

    /// <summary>Removes what was only tried on.</summary>
    public virtual void RestoreAvatar(bool restoreAllTextures, bool isDirty)
    {
        AvatarData.RestoreDefault();
        if (mCustomAvatar is null || AvatarData.pInstance is not { } avatarData)
        {
            return;
        }
        mCustomAvatar.FromAvatarData(avatarData, bVersionCheck: true);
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

    /// <summary>Shows the copy in place of the player's figure; creates it the first time.</summary>
    public virtual SceneObject? LoadAvatarForPreview(bool isMale, string avatarName, Vector3 avatarPos, Vector3 avatarScale, out bool inFirstTime)
    {
        if (mAvatarDataInstance is not null)
        {
            ReadLook(mAvatarDataInstance);
        }
        inFirstTime = mSubstanceAvatar == null;
        if (mSubstanceAvatar == null)
        {
            mSubstanceAvatar = AvAvatar.MakeFigure(avatarName);
            if (mSubstanceAvatar == null)
            {
                return null;
            }
            SceneObject? ownFigure = AvAvatar.pObject;
            AvAvatar.pObject = mSubstanceAvatar;
            AvatarData.ApplyCurrent(mSubstanceAvatar);
            AvAvatar.pObject = ownFigure;
        }
        ProcessLoadedAvatar(mSubstanceAvatar, isMale, inFirstTime, avatarName, avatarPos, avatarScale);
        return mSubstanceAvatar;
    }

    /// <summary>Shows another figure in place of the player's own. It can't be steered.</summary>
    public virtual void ProcessLoadedAvatar(SceneObject inObject, bool inMale, bool inFirstTime, string avatarName, Vector3 pos, Vector3 scale)
    {
        AvAvatar.MakeDisplayOnly(inObject);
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

    /// <summary>Shows the player's own figure again and destroys the copy.</summary>
    public virtual void SwapAvatars()
    {
        if (mPrevAvatar == null || AvAvatar.pObject == null)
        {
            return;
        }
        SceneObject ownFigure = mPrevAvatar;
        SceneObject copy = AvAvatar.pObject;
        mPrevAvatar = null;
        ownFigure.IsActive = true;
        AvAvatar.pObject = ownFigure;
        Destroy(copy);
        DestroyCustomAvatar();
        AvAvatar.SetPosition(mPrevPostion);
        AvatarData.pInstanceInfo.mAvatar = ownFigure;
        SanctuaryPet? pet = SanctuaryManager.pCurPetInstance;
        if (ownFigure.TryGet(out AvatarController? controller) && controller.pPlayerMounted && pet != null && pet.mAvatar != ownFigure.Transform)
        {
            pet.SetAvatar(ownFigure.Transform, spawnTeleportEffect: false, teleportPet: true);
        }
    }

    /// <summary>Applies the copy's look to the player's own figure and saves it.</summary>
    public virtual void SaveCustomAvatar()
    {
        SwapAvatars();
        AvatarData.InstanceInfo ownFigure = AvatarData.pInstanceInfo;
        mCustomAvatar?.ToAvatarData(ownFigure);
        AvatarData.SaveWhenReady();
        ownFigure.RemovePart();
        if (ownFigure.pIsReady)
        {
            ownFigure.LoadBundlesAndUpdateAvatar();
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

    /// <summary>Shows the latest changes. Must be called in each frame while the figure is being dressed.</summary>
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

    private void ReadLook(AvatarData avatarData)
    {
        mCustomAvatar = new CustomAvatarState();
        mCustomAvatar.FromAvatarData(avatarData, bVersionCheck: true);
        // Marks this look as changed whenever a part has loaded.
        CustomAvatarState.mCurrentInstance = mCustomAvatar;
    }
}
