using System.Linq;
using Veltrix.Pet;

namespace Veltrix.Store;

/// <summary>Dresses the player's figure. What is put on is only tried, until it is kept.</summary>
public interface IAvatarWardrobe
{
    bool CanWear(ItemData item);

    /// <summary>Makes a figure that looks like the player's and does nothing else; none when the player has none.</summary>
    SceneObject? MakeFigure();

    void PutOn(SceneObject figure, ItemData item);

    /// <summary>The figure wears again what is the player's.</summary>
    void TakeOff(SceneObject figure);

    /// <summary>What was bought is the player's from now on.</summary>
    void Keep(ItemData item);

    /// <summary>Dresses the player's own figure in what was kept, and tells the server.</summary>
    void Save();
}

/// <summary>
/// Shows clothes on a figure like the player's, which takes that one's place until the player leaves the store. An
/// <see cref="IAvatarWardrobe"/> on the same object dresses it.
/// </summary>
public class AvatarPreview : FigurePreview
{
    /// <summary>Where the figure stands.</summary>
    public Transform? _Marker;

    public float _Scale = 1f;

    private const string DISPLAY_NAME = "DisplayName";

    private SceneObject? mFigure;

    /// <summary>The player's own, which is hidden meanwhile.</summary>
    private SceneObject? mPreviewAvatar;

    private Vector3 mPrevPosition;

    /// <summary>The player's pet, if it followed the figure; it waits meanwhile.</summary>
    private SanctuaryPet? mFollower;

    private bool mModified;
    private StorePreviewPage? mPage;

    public override StorePreviewCategory pCategory => StorePreviewCategory.Avatar;

    public override Transform? pFigure => mFigure == null ? null : mFigure.Transform;

    /// <summary>Is there when there is a figure.</summary>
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
                ItemData.Load(related.ItemId, (_, part, _) => PutOnLater(page, part));
            }
        }
    }

    public override void OnPurchaseItem(ItemData item)
    {
        if (Owner.TryGet(out IAvatarWardrobe? wardrobe))
        {
            wardrobe.Keep(item);
            mModified = true;
        }
    }

    public override void ProcessStoreExit()
    {
        Close();
        SwapBack();
        if (mModified && Owner.TryGet(out IAvatarWardrobe? wardrobe))
        {
            mModified = false;
            wardrobe.Save();
        }
    }

    protected override void OnDestroyed() => SwapBack();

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
        LetFollow(false);
    }

    private void LetFollow(bool follow)
    {
        if (mFollower != null)
        {
            mFollower.SetFollowAvatar(follow);
        }
    }

    private void PutOnLater(StorePreviewPage page, ItemData? part)
    {
        if (part is not null && page == mPage && mFigure != null)
        {
            pWardrobe.PutOn(mFigure, part);
        }
    }

    private void SwapBack()
    {
        if (mFigure == null && mPreviewAvatar == null)
        {
            return;
        }
        // It may have gone with its scene already, which the player's own figure outlives.
        Destroy(mFigure);
        mFigure = null;
        AvAvatar.pObject = mPreviewAvatar;
        if (mPreviewAvatar != null)
        {
            mPreviewAvatar.IsActive = true;
            AvAvatar.SetPosition(mPrevPosition);
        }
        mPreviewAvatar = null;
        LetFollow(true);
    }
}
