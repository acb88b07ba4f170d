using Veltrix.Pet;

namespace Veltrix.Store;

/// <summary>Describes the player's pet and creates pets for a preview.</summary>
public interface IPreviewPets
{
    /// <summary>Type of the player's pet, or null without a pet.</summary>
    int? pPetTypeID { get; }

    /// <summary>Whether the player's pet is too young to wear anything.</summary>
    bool pIsBaby { get; }

    /// <summary>Creates a copy of the player's pet. The callback receives it once its model is loaded, or null if there is none.</summary>
    void CopyPet(Action<SceneObject?> onCreated);

    /// <summary>Creates a pet of a type: a baby, or an adult that can wear items. The callback receives null if the type does not exist.</summary>
    void MakePet(int petTypeID, bool isGrown, Action<SceneObject?> onCreated);

    /// <summary>Puts an accessory on a pet, replacing the one that it wears there.</summary>
    void SetAccessory(SceneObject pet, RaisedPetAccType type, SceneObject accessory);

    /// <summary>Puts a bought accessory on the player's own pet for good.</summary>
    void AddBoughtAccessory(RaisedPetAccType type, ItemData item);
}

/// <summary>
/// Shows pets and what they can wear: on a copy of the player's pet if the item fits, otherwise on another pet. An <see
/// cref="IPreviewPets"/> on the same object creates them.
/// </summary>
public class PetPreview : FigurePreview
{
    /// <summary>Position and rotation of the pet.</summary>
    public Transform? _Marker;

    public float _Scale = 1f;

    private const string PET_TYPE = "PetTypeID";

    private SceneObject? mPet;

    /// <summary>Number of the latest request; a pet that was created for an earlier one is destroyed.</summary>
    private int mRequestNumber;

    private bool mIsLoading;

    public override StorePreviewCategory pCategory => StorePreviewCategory.RaisedPet;

    public override Transform? pFigure => mPet == null ? null : mPet.Transform;

    public override bool CanShow(ItemData item) =>
        Owner.TryGet<IPreviewPets>(out _) && (RaisedPetData.GetAccessoryType(item) != RaisedPetAccType.None || item.GetAttribute(PET_TYPE, -1) >= 0);

    /// <summary>Shows the player's pet until an item is selected.</summary>
    public override void Open(StoreItemData? selected)
    {
        if (mPet == null && Owner.TryGet(out IPreviewPets? previewPets))
        {
            ReplacePet(previewPets.CopyPet);
        }
    }

    public override void Close()
    {
        mRequestNumber++;
        ShowLoading(false);
        Destroy(mPet);
        mPet = null;
    }

    public override void ShowPreview(StorePreviewPage page)
    {
        if (!Owner.TryGet(out IPreviewPets? previewPets) || page.pCurrentItemData is not { } item)
        {
            return;
        }
        RaisedPetAccType type = RaisedPetData.GetAccessoryType(item);
        int petTypeID = item.GetAttribute(PET_TYPE, -1);
        ReplacePet(
            petTypeID < 0 || CanPetWear(previewPets, item)
                ? previewPets.CopyPet
                : onCreated => previewPets.MakePet(petTypeID, type != RaisedPetAccType.None, onCreated),
            pet => PutOn(previewPets, pet, type, page.pPreviewItemList.pList[0]));
    }

    public override void OnPurchaseItem(ItemData item)
    {
        if (Owner.TryGet(out IPreviewPets? previewPets) && CanPetWear(previewPets, item))
        {
            previewPets.AddBoughtAccessory(RaisedPetData.GetAccessoryType(item), item);
        }
    }

    public override void ProcessStoreExit() => Close();

    protected override void OnDestroyed() => Close();

    /// <summary>Whether the player's pet can wear an item. An item without a pet type fits all pets.</summary>
    private static bool CanPetWear(IPreviewPets previewPets, ItemData item)
    {
        int itemPetTypeID = item.GetAttribute(PET_TYPE, -1);
        return RaisedPetData.GetAccessoryType(item) != RaisedPetAccType.None
            && previewPets.pPetTypeID is { } ownPetTypeID
            && (itemPetTypeID <= 0 || (itemPetTypeID == ownPetTypeID && !previewPets.pIsBaby));
    }

    private static void PutOn(IPreviewPets previewPets, SceneObject pet, RaisedPetAccType type, PreviewItemData item)
    {
        if (type == RaisedPetAccType.None || item.p3DPrefab == null)
        {
            return;
        }
        SceneObject accessory = Instantiate(item.p3DPrefab);
        if (item.pTexture != null)
        {
            Utilities.SetObjectTexture(accessory, 0, item.pTexture);
        }
        previewPets.SetAccessory(pet, type, accessory);
    }

    /// <summary>Creates a pet that replaces the one on display.</summary>
    private void ReplacePet(Action<Action<SceneObject?>> make, Action<SceneObject>? onShown = null)
    {
        Close();
        int request = mRequestNumber;
        ShowLoading(true);
        make(pet =>
        {
            if (request != mRequestNumber || this == null)
            {
                Destroy(pet);
                return;
            }
            ShowLoading(false);
            mPet = pet;
            if (pet != null)
            {
                Place(pet);
                onShown?.Invoke(pet);
            }
        });
    }

    private void Place(SceneObject pet)
    {
        pet.Transform.LocalScale *= _Scale;
        if (_Marker != null)
        {
            pet.Transform.Position = _Marker.Position;
            pet.Transform.Rotation = _Marker.Rotation;
        }
    }

    private void ShowLoading(bool show)
    {
        if (show == mIsLoading)
        {
            return;
        }
        mIsLoading = show;
        if (Owner.TryGet(out UIStorePreview? preview) && preview._PreviewLoading != null)
        {
            preview._PreviewLoading.pVisible = show;
        }
    }
}
