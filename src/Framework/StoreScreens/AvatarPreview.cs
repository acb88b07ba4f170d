using System.Linq;
using Veltrix.Pet;

namespace Veltrix.Store;

/// <summary>Dresses the avatar in a store. Items are only tried on until <see cref="AddBoughtItem"/> is called.</summary>
public interface IAvatarWardrobe
{
    bool CanWear(ItemData item);

    /// <summary>Creates a figure that looks like the player's avatar but does not act. Returns null if the player has no avatar.</summary>
    SceneObject? MakeFigure();

    void PutOn(SceneObject figure, ItemData item);

    /// <summary>Removes all items that are only tried on.</summary>
    void TakeOff(SceneObject figure);

    /// <summary>Adds a bought item to the clothes of the player's avatar.</summary>
    void AddBoughtItem(ItemData item);

    /// <summary>Dresses the player's own avatar in the bought items and sends them to the server.</summary>
    void Save();
}

/// <summary>
/// Shows clothes on a copy of the avatar, which replaces the avatar until the player leaves the store. An <see
/// cref="IAvatarWardrobe"/> on the same object dresses it.
/// </summary>
public class AvatarPreview : FigurePreview
{
    /// <summary>Position and rotation of the copy.</summary>
    public Transform? _Marker;

    public float _Scale = 1f;

    private const string DISPLAY_NAME = "DisplayName";

    private SceneObject? mFigure;

    /// <summary>The player's own avatar, which is hidden during the preview.</summary>
    private SceneObject? mPreviewAvatar;

    private Vector3 mPrevPosition;

    /// <summary>The player's pet, if it followed the avatar; it stops following during the preview.</summary>
    private SanctuaryPet? mFollower;

    private bool mModified;
    private StorePreviewPage? mPage;

    public override StorePreviewCategory pCategory => StorePreviewCategory.Avatar;

    public override Transform? pFigure => mFigure == null ? null : mFigure.Transform;

    /// <summary>Never null while there is a figure.</summary>
    private IAvatarWardrobe pWardrobe => Owner.Get<IAvatarWardrobe>()!;

    public override bool CanShow(ItemData item) => Owner.TryGet(out IAvatarWardrobe? wardrobe) && wardrobe.CanWear(item);

    public override void Open(StoreItemData? selected)
    {
        if (mFigure == null)
        {
            LoadAvatar();
        }
        else
        {
            mFigure.IsActive = true;
        }
    }

    public override void Close()
    {
        mPage = null;
        if (mFigure != null)
        {
            pWardrobe.TakeOff(mFigure);
            mFigure.IsActive = false;
        }
    }

    public override void ShowPreview(StorePreviewPage page)
    {
        if (mFigure == null)
        {
            return;
        }
        mPage = page;
        pWardrobe.TakeOff(mFigure);
        foreach (ItemData item in page.pPreviewItemList.pList.Select(static member => member.pItemData).OfType<ItemData>())
        {
            pWardrobe.PutOn(mFigure, item);
            foreach (ItemDataRelationship related in item.Relationship ?? [])
            {
                ItemData.Load(related.ItemId, (_, part, _) => OnPartLoaded(page, part));
            }
        }
    }

    public override void OnPurchaseItem(ItemData item)
    {
        if (Owner.TryGet(out IAvatarWardrobe? wardrobe))
        {
            wardrobe.AddBoughtItem(item);
            mModified = true;
        }
    }

    public override void ProcessStoreExit()
    {
        Close();
        RestoreAvatar();
        if (mModified && Owner.TryGet(out IAvatarWardrobe? wardrobe))
        {
            mModified = false;
            wardrobe.Save();
        }
    }

    protected override void OnDestroyed() => RestoreAvatar();

    private void LoadAvatar()
    {
        mFigure = Owner.TryGet(out IAvatarWardrobe? wardrobe) ? wardrobe.MakeFigure() : null;
        if (mFigure == null)
        {
            return;
        }
        mFigure.Name = "PfAvatarStore";
        mFigure.Transform.LocalScale = Vector3.One * _Scale;
        Transform? displayName = mFigure.Transform.Find(DISPLAY_NAME);
        if (displayName != null)
        {
            displayName.Owner.IsActive = false;
        }
        mPreviewAvatar = AvAvatar.pObject;
        if (mPreviewAvatar != null)
        {
            mPrevPosition = mPreviewAvatar.Transform.Position;
            mPreviewAvatar.IsActive = false;
        }
        AvAvatar.pObject = mFigure;
        if (_Marker != null)
        {
            mFigure.Transform.Rotation = _Marker.Rotation;
            AvAvatar.SetPosition(_Marker.Position);
        }
        SanctuaryPet? pet = SanctuaryManager.pCurPetInstance;
        mFollower = pet != null && pet._FollowAvatar ? pet : null;
        SetFollowing(false);
    }

    private void SetFollowing(bool follow)
    {
        if (mFollower != null)
        {
            mFollower.SetFollowAvatar(follow);
        }
    }

    private void OnPartLoaded(StorePreviewPage page, ItemData? part)
    {
        if (part is not null && page == mPage && mFigure != null)
        {
            pWardrobe.PutOn(mFigure, part);
        }
    }

    private void RestoreAvatar()
    {
        if (mFigure == null && mPreviewAvatar == null)
        {
            return;
        }
        // The figure may already have been destroyed with its scene, but the player's own avatar outlives scenes and must be shown
        // again.
        Destroy(mFigure);
        mFigure = null;
        AvAvatar.pObject = mPreviewAvatar;
        if (mPreviewAvatar != null)
        {
            mPreviewAvatar.IsActive = true;
            AvAvatar.SetPosition(mPrevPosition);
        }
        mPreviewAvatar = null;
        SetFollowing(true);
    }
}
