namespace Veltrix.Pet;

// How a pet is made from its record. Who loads it stays what it is: the pet is another object.
public partial class PsPet
{
    private const string HEAD_BONE = "MainRoot/Root/jChest/jShoulders/jHead";
    private const float SEARCH_STEP = 5f;

    private SceneObject? mPetModel;

    /// <summary>The user's pet is known.</summary>
    public void OnCurPetDataLoaded(PetDataPet pet)
    {
        if (!string.IsNullOrEmpty(pet.Geometry))
        {
            Init(pet);
        }
    }

    /// <summary>Loads a pet, which then follows the player's figure. Without its model or its texture there is none.</summary>
    public void Init(PetDataPet pdata)
    {
        if (_AvatarDistanceCheckInterval <= 0f)
        {
            _AvatarDistanceCheckInterval = SEARCH_STEP;
        }
        ForgetModel();
        mData = pdata;
        ResourceManager.LoadAssetFromBundle(pdata.Geometry, OnModelLoaded, typeof(SceneObject), inDontDestroy: true, inUserData: pdata);
    }

    protected override void OnDestroyed()
    {
        base.OnDestroyed();
        ForgetModel();
    }

    private void OnModelLoaded(string inURL, ResourceLoadEvent inEvent, float inProgress, object? inObject, object? inUserData)
    {
        if (inEvent == ResourceLoadEvent.COMPLETE && IsAwaited(inURL, inUserData))
        {
            mPetModel = (SceneObject)inObject!;
            ResourceManager.LoadAssetFromBundle(mData!.Texture, OnTextureLoaded, typeof(Texture), inDontDestroy: true, inUserData: mData);
        }
    }

    private void OnTextureLoaded(string inURL, ResourceLoadEvent inEvent, float inProgress, object? inObject, object? inUserData)
    {
        if (inEvent == ResourceLoadEvent.ERROR && inUserData == mData)
        {
            ForgetModel();
        }
        else if (inEvent == ResourceLoadEvent.COMPLETE && IsAwaited(inURL, inUserData))
        {
            CreatePet(mData!, (Texture)inObject!);
        }
    }

    /// <summary>Whether somebody still waits for what has come; otherwise it is given back.</summary>
    private bool IsAwaited(string url, object? pdata)
    {
        bool isAwaited = this != null && pdata == mData;
        if (!isAwaited)
        {
            ResourceManager.Unload(url);
        }
        return isAwaited;
    }

    private void ForgetModel()
    {
        if (mPetModel != null)
        {
            ResourceManager.Unload(mData!.Geometry);
        }
        mPetModel = null;
    }

    private void CreatePet(PetDataPet data, Texture texture)
    {
        SceneObject made = Instantiate(mPetModel!);
        mPetModel = null;
        BundleUser.Add(made, data.Geometry!);
        BundleUser.Add(made, data.Texture!);
        if (!made.TryGet(out PsPet? pet))
        {
            VlxDebug.LogError(data.Geometry + " is no pet.");
            Destroy(made);
            return;
        }
        (made.Name, made.Transform.Position, made.Transform.Rotation) = ("Pet", Vector3.Zero, Quaternion.Identity);
        (pet._Name, pet._Type, pet._PfName, pet._TexName) = (data.Name ?? "", data.Type ?? "", data.Geometry!, data.Texture!);
        (pet.mData, pet._SkinTexture, pet._FollowAvatar) = (data, texture, true);
        pet.ChangeTexture(texture);
        pet.SetHeadBone(HEAD_BONE);
        pet.SetAvatar(AvAvatar.pObject == null ? null : AvAvatar.pObject.Transform, false, false);
        pet.MoveToAvatar(postponed: false);
    }
}
