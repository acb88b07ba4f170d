namespace Veltrix.Pet;

/// <summary>
/// Loads the model of a pet and a set of animations for it. The message object receives "OnPetCreated" with the pet, and later
/// "OnPetReady" from the pet itself. If no pet can be created, it receives "OnPetFailed" with the record.
/// </summary>
public class SanctuaryPetItemData : BundleItemData
{
    private readonly ItemPrefabResData m3DData = new();
    private readonly RaisedPetData mPetData;
    private readonly Vector3 mPos;
    private readonly Quaternion mRot;
    private readonly SceneObject? mMessageObject;
    private readonly string mAnimSet;
    private readonly bool mPoolFerruns;

    private readonly List<AssetBundle> mAnimBundles = [];
    private string mAnimURL = "";
    private bool mAreAnimsLoading;

    public SanctuaryPetItemData(RaisedPetData pdata, Vector3 position, Quaternion rotation, SceneObject? messageObject, string animSet, bool poolFerruns)
        : this("", pdata, position, rotation, messageObject, animSet, poolFerruns)
    {
    }

    /// <param name="UserID">User ID of the owner.</param>
    /// <param name="pdata">Record with the pet's looks.</param>
    /// <param name="position">Where it appears.</param>
    /// <param name="rotation">Its initial rotation.</param>
    /// <param name="messageObject">Object that is notified of the result.</param>
    /// <param name="animSet">Name of the animation set; empty for the animations of the model.</param>
    /// <param name="poolFerruns">If false, no pet is created.</param>
    public SanctuaryPetItemData(
        string UserID, RaisedPetData pdata, Vector3 position, Quaternion rotation, SceneObject? messageObject, string animSet, bool poolFerruns)
    {
        (mUserID, mPetData, mPos, mRot) = (UserID, pdata, position, rotation);
        (mMessageObject, mAnimSet, mPoolFerruns) = (messageObject, animSet, poolFerruns);
        m3DData.Init(NormalizePath(pdata.Geometry));
    }

    public string mUserID { get; }

    /// <summary>The pet, once it has been created.</summary>
    public SanctuaryPet? pPet { get; private set; }

    public override void LoadResource()
    {
        mAnimURL = mAnimSet.Length > 0 && SanctuaryData.FindSanctuaryPetTypeInfo(mPetData.PetTypeID) is { _HasAllMotions: false } type
            ? $"RS_SHARED/Hollet{type._Name}Anim{mAnimSet}.orbpak"
            : "";
        mAreAnimsLoading = mAnimURL.Length > 0;
        base.LoadResource();
        m3DData.LoadBundle(this);
        if (mAreAnimsLoading)
        {
            ResourceManager.Load(mAnimURL, OnAnimsLoaded, ResourceType.ASSET_BUNDLE);
        }
        else if (mNumBundles == 0)
        {
            OnAllDownloaded();
        }
    }

    /// <summary>Adds the loaded animations to a pet, under their own names.</summary>
    public void ApplyAnimBundles(SanctuaryPet? pet)
    {
        if (pet != null)
        {
            mAnimBundles.ForEach(bundle => Utilities.AddAnimationClipsFromBundle(pet.gameObject, bundle));
        }
    }

    protected override void OnBundleReady(string url, AssetBundle? bd)
    {
        m3DData.OnBundleReady(url, bd);
        _ItemRVOData.OnBundleReady(url, bd);
        mCurLoadingBundleIdx++;
        FinishIfLoaded();
    }

    protected override void OnAllDownloaded()
    {
        pIsReady = true;
        SanctuaryPet? pet = CreatePet();
        if (pet == null)
        {
            VlxDebug.LogError("Pet instance cant create");
            NotifyReceiver("OnPetFailed", mPetData);
            return;
        }
        pPet = pet;
        pet._MessageObject = mMessageObject;
        pet._AnimBundles = mAnimBundles;
        mPetData.pTexture = null;
        mPetData.pTextureBMP = null;
        pet.Init(mPetData, SanctuaryManager.pInstance != null && SanctuaryManager.pInstance._NoHat);
        NotifyReceiver("OnPetCreated", pet);
        if (pet.TryGet(out NavAgent? agent))
        {
            agent.Enabled = true;
        }
    }

    /// <summary>
    /// Returns the path of a pet's resource in the standard form. Returns null for an invalid path, which other players' records may
    /// contain.
    /// </summary>
    internal static string? NormalizePath(string? path) => AvatarDataPart.IsResourceValid(path) ? ResourceManager.FormatBundleURL(path!) : null;

    private SanctuaryPet? CreatePet()
    {
        string[] bundles = mAnimBundles.Count > 0 ? [.. _BundleNames, mAnimURL] : [.. _BundleNames];
        if (m3DData._Prefab == null || !mPoolFerruns || mPetData.pAbortCreation)
        {
            Array.ForEach(bundles, static bundle => ResourceManager.Unload(bundle));
            return null;
        }
        SceneObject model = Instantiate(m3DData._Prefab.Owner);
        (model.Transform.Position, model.Transform.Rotation) = (mPos, mRot);
        Array.ForEach(bundles, bundle => BundleReference.Add(model, bundle));
        if (model.TryGet(out SanctuaryPet? pet))
        {
            return pet;
        }
        Destroy(model);
        return null;
    }

    private void OnAnimsLoaded(string inURL, ResourceLoadEvent inEvent, float inProgress, object? inObject, object? inUserData)
    {
        if (!inEvent.IsFinal())
        {
            return;
        }
        if (inObject is AssetBundle bundle)
        {
            mAnimBundles.Add(bundle);
        }
        else
        {
            VlxDebug.LogError("Missing bundle: " + inURL);
        }
        mAreAnimsLoading = false;
        FinishIfLoaded();
    }

    private void FinishIfLoaded()
    {
        if (!mAreAnimsLoading && mCurLoadingBundleIdx == mNumBundles)
        {
            OnAllDownloaded();
        }
    }

    /// <summary>Sends a message. An inactive receiver is active meanwhile.</summary>
    private void NotifyReceiver(string message, object argument)
    {
        if (mMessageObject == null)
        {
            return;
        }
        bool wasActive = mMessageObject.IsActive;
        mMessageObject.IsActive = true;
        mMessageObject.Send(message, argument);
        if (!wasActive && mMessageObject != null)
        {
            mMessageObject.IsActive = false;
        }
    }
}

/// <summary>Loads an accessory of a pet.</summary>
public class SanctuaryPetAccData : BundleItemData
{
    private readonly ItemPrefabResData m3DData = new();
    private readonly Action<SanctuaryPetAccData>? mAction;

    /// <param name="adata">The accessory to load.</param>
    /// <param name="action">Called when everything has been loaded or has failed to load.</param>
    public SanctuaryPetAccData(RaisedPetAccessory adata, Action<SanctuaryPetAccData>? action)
        : base(SanctuaryPetItemData.NormalizePath(RaisedPetData.GetAccessoryTexture(adata)), null)
    {
        (mAccData, mAction) = (adata, action);
        m3DData.Init(SanctuaryPetItemData.NormalizePath(RaisedPetData.GetAccessoryGeometry(adata)));
    }

    public RaisedPetAccessory mAccData { get; }

    /// <summary>The object of the accessory; null if it has none.</summary>
    public SceneObject? mObj { get; private set; }

    public Texture? mTex { get; private set; }

    public override void LoadResource()
    {
        base.LoadResource();
        m3DData.LoadBundle(this);
        if (mNumBundles == 0)
        {
            OnAllDownloaded();
        }
    }

    protected override void OnBundleReady(string url, AssetBundle? bd)
    {
        m3DData.OnBundleReady(url, bd);
        base.OnBundleReady(url, bd);
    }

    protected override void OnAllDownloaded()
    {
        pIsReady = true;
        mTex = _IconTexture;
        if (m3DData._Prefab != null)
        {
            mObj = Instantiate(m3DData._Prefab.Owner);
            (mObj.Transform.Position, mObj.Transform.Rotation) = (Vector3.Zero, Quaternion.Identity);
            _BundleNames.ForEach(bundle => BundleReference.Add(mObj, bundle));
            if (mTex != null)
            {
                Utilities.SetObjectTexture(mObj, 0, mTex);
            }
        }
        mAction?.Invoke(this);
    }
}
