namespace Veltrix.Pet;

/// <summary>
/// Loads the model of a pet, and a set of motions for it. The message object hears "OnPetCreated" with the pet, which tells it
/// "OnPetReady" when it has its looks; if there can't be a pet, it hears "OnPetFailed" with the record.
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

    /// <param name="UserID">The owner.</param>
    /// <param name="pdata">Tells what the pet looks like.</param>
    /// <param name="position">Where it appears.</param>
    /// <param name="rotation">How it stands.</param>
    /// <param name="messageObject">Hears what becomes of it.</param>
    /// <param name="animSet">The name of the motions; empty for those of the model.</param>
    /// <param name="poolFerruns">Without it no pet is made.</param>
    public SanctuaryPetItemData(string UserID, RaisedPetData pdata, Vector3 position, Quaternion rotation, SceneObject? messageObject, string animSet, bool poolFerruns)
    {
        (mUserID, mPetData, mPos, mRot) = (UserID, pdata, position, rotation);
        (mMessageObject, mAnimSet, mPoolFerruns) = (messageObject, animSet, poolFerruns);
        m3DData.Init(ItemPath(pdata.Geometry));
    }

    public string mUserID { get; }

    /// <summary>The pet, once it is made.</summary>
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

    /// <summary>Gives a pet the motions that were loaded, each by its own name.</summary>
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
        FinishWhenLoaded();
    }

    protected override void OnAllDownloaded()
    {
        pIsReady = true;
        SanctuaryPet? pet = MakePet();
        if (pet == null)
        {
            VlxDebug.LogError("Pet instance cant create");
            Tell("OnPetFailed", mPetData);
            return;
        }
        pPet = pet;
        pet._MessageObject = mMessageObject;
        pet._AnimBundles = mAnimBundles;
        mPetData.pTexture = null;
        mPetData.pTextureBMP = null;
        pet.Init(mPetData, SanctuaryManager.pInstance != null && SanctuaryManager.pInstance._NoHat);
        Tell("OnPetCreated", pet);
        if (pet.TryGet(out NavAgent? agent))
        {
            agent.Enabled = true;
        }
    }

    /// <summary>The path of something of a pet in the one form; none for one that leads elsewhere, as other players' records may have.</summary>
    internal static string? ItemPath(string? path) => AvatarDataPart.IsResourceValid(path) ? ResourceManager.FormatBundleURL(path!) : null;

    private SanctuaryPet? MakePet()
    {
        string[] bundles = mAnimBundles.Count > 0 ? [.. _BundleNames, mAnimURL] : [.. _BundleNames];
        if (m3DData._Prefab == null || !mPoolFerruns || mPetData.pAbortCreation)
        {
            Array.ForEach(bundles, static bundle => ResourceManager.Unload(bundle));
            return null;
        }
        SceneObject model = Instantiate(m3DData._Prefab.Owner);
        (model.Transform.Position, model.Transform.Rotation) = (mPos, mRot);
        Array.ForEach(bundles, bundle => BundleUser.Add(model, bundle));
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
        FinishWhenLoaded();
    }

    private void FinishWhenLoaded()
    {
        if (!mAreAnimsLoading && mCurLoadingBundleIdx == mNumBundles)
        {
            OnAllDownloaded();
        }
    }

    /// <summary>Also a sleeping object hears it.</summary>
    private void Tell(string message, object argument)
    {
        if (mMessageObject == null)
        {
            return;
        }
        bool isAwake = mMessageObject.ActiveInHierarchy;
        mMessageObject.IsActive |= !isAwake;
        mMessageObject.Send(message, argument);
        if (!isAwake && mMessageObject != null)
        {
            mMessageObject.IsActive = false;
        }
    }
}

/// <summary>Loads something that a pet wears.</summary>
public class SanctuaryPetAccData : BundleItemData
{
    private readonly ItemPrefabResData m3DData = new();
    private readonly Action<SanctuaryPetAccData>? mAction;

    /// <param name="adata">What the pet wears.</param>
    /// <param name="action">Called when there is no more to load.</param>
    public SanctuaryPetAccData(RaisedPetAccessory adata, Action<SanctuaryPetAccData>? action)
        : base(SanctuaryPetItemData.ItemPath(RaisedPetData.GetAccessoryTexture(adata)), null)
    {
        (mAccData, mAction) = (adata, action);
        m3DData.Init(SanctuaryPetItemData.ItemPath(RaisedPetData.GetAccessoryGeometry(adata)));
    }

    public RaisedPetAccessory mAccData { get; }

    /// <summary>The object, if it has one.</summary>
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
            _BundleNames.ForEach(bundle => BundleUser.Add(mObj, bundle));
            if (mTex != null)
            {
                Utilities.SetObjectTexture(mObj, 0, mTex);
            }
        }
        mAction?.Invoke(this);
    }
}
