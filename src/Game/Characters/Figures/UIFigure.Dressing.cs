using Brindlemoor.Creatures;

namespace Brindlemoor.Battles;

// What a creature wears.
public partial class UIFigure
{
    /// <summary>Maximum seconds for which a new figure stays hidden while its clothes are loading.</summary>
    private const float MAX_SECONDS_HIDDEN = 1f;

    private float mHiddenSecondsLeft;
    private UserItemData? mDressedCharacter;

    protected FigureOutfit pOutfit { get; } = new();

    /// <summary>Shows a character. A leader wears what its player has chosen.</summary>
    public void ShowFigure(CharacterData character)
    {
        UserItemData? entry = character.pIsLeader ? character.pCharacterItemData : null;
        if (entry is null)
        {
            ShowFigure(character.GetBattlePoseName());
            return;
        }
        mDressedCharacter = entry;
        ReplaceFigure(character.GetBattlePoseName());
        if (CommonInventoryData.pIsReady && CommonInventoryData.pInstance.FindItemByUserInventoryID(entry.UserInventoryID) == entry)
        {
            pOutfit.WearSameAs(entry);
        }
        else
        {
            LoadClothes(entry);
        }
    }

    /// <summary>Called when the visible clothes have changed.</summary>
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
        if (mHiddenSecondsLeft > 0f && mGraphic != null)
        {
            mHiddenSecondsLeft = pOutfit.pIsLoading ? mHiddenSecondsLeft - Runtime.Current.Time.Delta : 0f;
            mGraphic.Enabled = mHiddenSecondsLeft <= 0f;
        }
    }

    protected override void OnDestroyed()
    {
        pOutfit.Release();
        base.OnDestroyed();
    }

    protected void Undress()
    {
        mDressedCharacter = null;
        pOutfit.Clear();
    }

    /// <summary>Dresses another player's creature in items that this player may not own.</summary>
    private void LoadClothes(UserItemData entry)
    {
        pOutfit.Wear(entry.Item, []);
        foreach (int id in WumbleData.Of(entry)?._EquippedItems ?? [])
        {
            ItemData.Load(
                id,
                (_, item, _) =>
                {
                    if (this != null && mDressedCharacter == entry && item is not null && !item.HasCategory(pOutfit.pSceneryCategory))
                    {
                        pOutfit.PutOn(entry.Item, item);
                    }
                });
        }
    }
}
