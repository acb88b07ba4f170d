using Veltrix.Pet;

namespace Veltrix.Store;

/// <summary>Knows the player's pet and makes others.</summary>
public interface IPetKeeper
{
    /// <summary>The kind of the player's pet; none without a pet.</summary>
    int? pPetTypeID { get; }

    /// <summary>Whether the player's pet is too little to wear anything.</summary>
    bool pIsBaby { get; }

    /// <summary>Makes a pet that looks like the player's, and tells it when its model is there.</summary>
    void CopyPet(Action<SceneObject?> whenMade);

    /// <summary>Makes a pet of a kind, a little one or one that can wear something; none when there is no such kind.</summary>
    void MakePet(int petTypeID, bool isGrown, Action<SceneObject?> whenMade);

    /// <summary>Puts something on a pet, in place of what it wears there.</summary>
    void SetAccessory(SceneObject pet, RaisedPetAccType type, SceneObject accessory);

    /// <summary>The player's pet wears from now on what was bought for it.</summary>
    void GiveAccessory(RaisedPetAccType type, ItemData item);
}

/// <summary>
/// Shows pets, and what they can wear: on one like the player's where it fits, else on another. An <see cref="IPetKeeper"/>
/// on the same object makes them.
/// </summary>
public class PetPreview : FigurePreview
{
    /// <summary>Where the pet stands.</summary>
    public Transform? _Marker;

    public float _Scale = 1f;

    private const string PET_TYPE = "PetTypeID";

    private SceneObject? mPet;

    /// <summary>Counts what was asked for: a pet that comes late is let go.</summary>
    private int mRequest;

    private bool mIsLoading;

    public override StorePreviewCategory pCategory => StorePreviewCategory.RaisedPet;

    public override Transform? pFigure => mPet == null ? null : mPet.Transform;

    public override bool CanShow(ItemData item) => Owner.TryGet<IPetKeeper>(out _) && (RaisedPetData.GetAccessoryType(item) != RaisedPetAccType.None || item.GetAttribute(PET_TYPE, -1) >= 0);

    /// <summary>Shows the player's pet until it is known what to show.</summary>
    public override void Open(StoreItemData? selected)
    {
        if (mPet == null && Owner.TryGet(out IPetKeeper? keeper))
        {
            Bring(keeper.CopyPet);
        }
    }

    public override void Close()
    {
        mRequest++;
        ShowLoading(false);
        Destroy(mPet);
        mPet = null;
    }

    public override void ShowPreview(StorePreviewPage page)
    {
        if (!Owner.TryGet(out IPetKeeper? keeper) || page.pCurrentItemData is not { } item)
        {
            return;
        }
        RaisedPetAccType type = RaisedPetData.GetAccessoryType(item);
        int petTypeID = item.GetAttribute(PET_TYPE, -1);
        Bring(
            petTypeID < 0 || Fits(keeper, item) ? keeper.CopyPet : whenMade => keeper.MakePet(petTypeID, type != RaisedPetAccType.None, whenMade),
            pet => PutOn(keeper, pet, type, page.pPreviewItemList.pList[0]));
    }

    public override void OnPurchaseItem(ItemData item)
    {
        if (Owner.TryGet(out IPetKeeper? keeper) && Fits(keeper, item))
        {
            keeper.GiveAccessory(RaisedPetData.GetAccessoryType(item), item);
        }
    }

    public override void ProcessStoreExit() => Close();

    protected override void OnDestroyed() => Close();

    /// <summary>Whether the player's pet can wear an item; what is for no certain kind fits all.</summary>
    private static bool Fits(IPetKeeper keeper, ItemData item)
    {
        int kind = item.GetAttribute(PET_TYPE, -1);
        return RaisedPetData.GetAccessoryType(item) != RaisedPetAccType.None && keeper.pPetTypeID is { } own && (kind <= 0 || (kind == own && !keeper.pIsBaby));
    }

    private static void PutOn(IPetKeeper keeper, SceneObject pet, RaisedPetAccType type, PreviewItemData item)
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
        keeper.SetAccessory(pet, type, accessory);
    }

    /// <summary>Lets a pet be made in place of the one that is shown.</summary>
    private void Bring(Action<Action<SceneObject?>> make, Action<SceneObject>? whenThere = null)
    {
        Close();
        int request = mRequest;
        ShowLoading(true);
        make(pet =>
        {
            if (request != mRequest || this == null)
            {
                Destroy(pet);
                return;
            }
            ShowLoading(false);
            mPet = pet;
            if (pet != null)
            {
                Place(pet);
                whenThere?.Invoke(pet);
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
