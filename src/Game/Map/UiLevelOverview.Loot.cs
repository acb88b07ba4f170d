using System.Globalization;
using System.Linq;
using Brindlemoor.Items;
using Veltrix.Ui;

namespace Brindlemoor.Screens;

// The characters that a level can drop.
public partial class UiLevelOverview
{
    /// <summary>How many there are when common ones fill up the list.</summary>
    public int _MaxLootCountToShow = 6;

    /// <summary>Tells that the list did not arrive.</summary>
    public UIWidget? _LootMissing;

    private readonly List<CharacterData> mLootCharactersList = [];

    /// <summary>The level whose loot was asked for last.</summary>
    private LevelData? mPrevLevelData;
    private int mSpecialCardCount;

    /// <summary>A common one has joined the list, which is short from then on.</summary>
    private bool mRestrictCardShow;

    /// <summary>The player wants to see the level once more.</summary>
    public void AskForMissingLoot()
    {
        if (_LootMissing != null && _LootMissing.pVisible)
        {
            SetContent(LevelInfoTab.RARE_LOOT);
        }
    }

    private void InitLootDropList(LevelData level)
    {
        mLootDropMenu.ClearChildren();
        if (level == mPrevLevelData)
        {
            LoadThumbnailForLoot();
            return;
        }
        mPrevLevelData = level;
        mLootCharactersList.Clear();
        mSpecialCardCount = 0;
        mRestrictCardShow = false;
        UICursorManager.ShowExclusiveLoadingGear(true);
        new BoxContents<RarityLootData>(
            (item, row) =>
            {
                if (level == mPrevLevelData)
                {
                    OnLootItemReady(item, row);
                }
            },
            isComplete =>
            {
                UICursorManager.ShowExclusiveLoadingGear(false);
                if (this != null && level == mPrevLevelData)
                {
                    OnLootKnown(isComplete);
                }
            }).Look(level.GetRarityLootDataList().Select(static row => (row.itemID, row)));
    }

    private void OnLootKnown(bool isComplete)
    {
        if (isComplete)
        {
            LoadThumbnailForLoot();
            return;
        }
        // The next look at the level asks again.
        mPrevLevelData = null;
        SetVisible(_LootMissing, true);
    }

    /// <summary>Takes a character into the list: all special ones, and common ones only while there are few.</summary>
    /// <param name="row">The line of the loot table by which the character can drop.</param>
    private void OnLootItemReady(ItemData item, RarityLootData row)
    {
        if (!ItemCategory.IsCharacter(item))
        {
            return;
        }
        bool isSpecial = row.rarity is RarityType.RARE or RarityType.EPIC or RarityType.LEGENDARY;
        if (isSpecial)
        {
            mSpecialCardCount++;
        }
        else if (row.rarity == RarityType.COMMON && mSpecialCardCount < _MaxLootCountToShow)
        {
            mRestrictCardShow = true;
        }
        bool isFull = mRestrictCardShow ? mLootCharactersList.Count >= _MaxLootCountToShow : !isSpecial && mSpecialCardCount >= _MaxLootCountToShow;
        if (!isFull && CharacterData.GetDataForItemId(item.ItemID, 1, StarLevel.STAR_1) is { } character)
        {
            var best = new UserItemData { Item = item };
            ItemManager.SetMaxDroppedCharacterStats(best, row.itemID.ToString(CultureInfo.InvariantCulture));
            best.UserItemAttributes?.PrepareArray();
            character.pCharacterItemData = best;
            character.UpdateStats(DataManager.GetLevel(best), DataManager.GetStarLevel(best));
            mLootCharactersList.Add(character);
        }
    }

    private void LoadThumbnailForLoot()
    {
        foreach (CharacterData character in StrongestFirst(mLootCharactersList))
        {
            LoadCardThumbnail(character, mLootDropMenu);
        }
    }
}
