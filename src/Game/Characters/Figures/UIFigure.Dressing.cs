using Brindlemoor.Creatures;

namespace Brindlemoor.Battles;

// What a creature wears.
public partial class UIFigure
{
    /// <summary>How long a new figure waits for its clothes before it is seen without them.</summary>
    private const float MOST_PATIENCE = 1f;

    private float mPatience;
    private UserItemData? mDressed;

    protected FigureOutfit pOutfit { get; } = new();

    /// <summary>Shows a character; a leader wears what its player has given it.</summary>
    public void ShowFigure(CharacterData character)
    {
        UserItemData? entry = character.pIsLeader ? character.pCharacterItemData : null;
        if (entry is null)
        {
            ShowFigure(character.GetBattlePoseName());
            return;
        }
        mDressed = entry;
        ShowBare(character.GetBattlePoseName());
        if (CommonInventoryData.pIsReady && CommonInventoryData.pInstance.FindItemByUserInventoryID(entry.UserInventoryID) == entry)
        {
            pOutfit.WearAs(entry);
        }
        else
        {
            BorrowClothes(entry);
        }
    }

    /// <summary>What the outfit shows has changed.</summary>
    protected virtual void OnDressed()
    {
    }

    protected override void OnLateFrame()
    {
        base.OnLateFrame();
        if (pOutfit.pIsStale)
        {
            pOutfit.Dress();
            OnDressed();
        }
        if (mPatience > 0f && mGraphic != null)
        {
            mPatience = pOutfit.pIsLoading ? mPatience - Runtime.Current.Time.Delta : 0f;
            mGraphic.Enabled = mPatience <= 0f;
        }
    }

    protected override void OnDestroyed()
    {
        pOutfit.Release();
        base.OnDestroyed();
    }

    protected void Undress()
    {
        mDressed = null;
        pOutfit.Clear();
    }

    /// <summary>Another player's creature wears what this player needn't have.</summary>
    private void BorrowClothes(UserItemData entry)
    {
        pOutfit.Wear(entry.Item, []);
        foreach (int id in WumbleData.Of(entry)?._EquippedItems ?? [])
        {
            ItemData.Load(
                id,
                (_, item, _) =>
                {
                    if (this != null && mDressed == entry && item is not null && !item.HasCategory(pOutfit.pSceneryCategory))
                    {
                        pOutfit.PutOn(entry.Item, item);
                    }
                });
        }
    }
}
