/*
 * Loads a pet's model, then its texture, and builds a new pet object once both are there. Init
 * starts the chain, OnModelLoaded asks for the texture, and OnTextureLoaded ends in CreatePet. The
 * record in mData also identifies the current load: callbacks carry the record they were started
 * with, and an asset that arrives for another record is unloaded. mPetModel is set only while a
 * loaded model waits for its texture, which tells UnloadModel whether there is anything to
 * release.
 */
namespace Veltrix.Pet;

// Creating a pet from its record. The pet becomes a new object; the one that loads it stays as it is.
public partial class PsPet
{
    private const string HEAD_BONE = "MainRoot/Root/jChest/jShoulders/jHead";
    private const float DISTANCE_CHECK_INTERVAL = 5f;

    private SceneObject? mPetModel;

    /// <summary>Called when the pet that follows the user is known.</summary>
    public void OnCurPetDataLoaded(PetDataPet pet)
    {
        // A record without a model path means that there is no pet to load, so nothing happens and
        // the current state is kept.
        if (!string.IsNullOrEmpty(pet.Geometry))
        {
            Init(pet);
        }
    }

    /// <summary>Loads a pet, which then follows the player's avatar. If its model or texture can't be loaded, no pet is created.</summary>
    public void Init(PetDataPet pdata)
    {
        if (_AvatarDistanceCheckInterval <= 0f)
        {
            _AvatarDistanceCheckInterval = DISTANCE_CHECK_INTERVAL;
        }
        // Must run before mData is replaced, because UnloadModel takes the path of the waiting
        // model from the old record.
        UnloadModel();
        mData = pdata;
        ResourceManager.LoadAssetFromBundle(pdata.Geometry, OnModelLoaded, typeof(SceneObject), inDontDestroy: true, inUserData: pdata);
    }

    protected override void OnDestroyed()
    {
        base.OnDestroyed();
        UnloadModel();
    }

    private void OnModelLoaded(string inURL, ResourceLoadEvent inEvent, float inProgress, object? inObject, object? inUserData)
    {
        if (inEvent == ResourceLoadEvent.COMPLETE && CheckIsNeeded(inURL, inUserData))
        {
            mPetModel = (SceneObject)inObject!;
            ResourceManager.LoadAssetFromBundle(mData!.Texture, OnTextureLoaded, typeof(Texture), inDontDestroy: true, inUserData: mData);
        }
    }

    private void OnTextureLoaded(string inURL, ResourceLoadEvent inEvent, float inProgress, object? inObject, object? inUserData)
    {
        // Releases the model that was waiting for this texture. An error of an older load is
        // ignored, as its record no longer matches.
        if (inEvent == ResourceLoadEvent.ERROR && inUserData == mData)
        {
            UnloadModel();
        }
        else if (inEvent == ResourceLoadEvent.COMPLETE && CheckIsNeeded(inURL, inUserData))
        {
            CreatePet(mData!, (Texture)inObject!);
        }
    }

    /// <summary>Returns whether a loaded asset is still needed; if not, unloads it.</summary>
    private bool CheckIsNeeded(string url, object? pdata)
    {
        // The loader may have been destroyed or given another record while the asset was loading.
        bool isNeeded = this != null && pdata == mData;
        if (!isNeeded)
        {
            ResourceManager.Unload(url);
        }
        return isNeeded;
    }

    private void UnloadModel()
    {
        if (mPetModel != null)
        {
            ResourceManager.Unload(mData!.Geometry);
        }
        mPetModel = null;
    }

    private void CreatePet(PetDataPet data, Texture texture)
    {
        SceneObject petObject = Instantiate(mPetModel!);
        // The new object now holds the bundle references, so the loader must forget the model;
        // otherwise its next UnloadModel would release a bundle still in use.
        mPetModel = null;
        BundleReference.Add(petObject, data.Geometry!);
        BundleReference.Add(petObject, data.Texture!);
        if (!petObject.TryGet(out PsPet? pet))
        {
            VlxDebug.LogError(data.Geometry + " has no PsPet component.");
            Destroy(petObject);
            return;
        }
        (petObject.Name, petObject.Transform.Position, petObject.Transform.Rotation) = ("Pet", Vector3.Zero, Quaternion.Identity);
        (pet._Name, pet._Type, pet._PfName, pet._TexName) = (data.Name ?? "", data.Type ?? "", data.Geometry!, data.Texture!);
        (pet.mData, pet._SkinTexture, pet._FollowAvatar) = (data, texture, true);
        pet.ChangeTexture(texture);
        pet.SetHeadBone(HEAD_BONE);
        pet.SetAvatar(AvAvatar.pObject == null ? null : AvAvatar.pObject.Transform, false, false);
        pet.MoveToAvatar(postponed: false);
    }
}
