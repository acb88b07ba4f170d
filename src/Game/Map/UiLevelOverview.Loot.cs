using System.Globalization;
using System.Linq;
using Brindlemoor.Items;
using Veltrix.Ui;

namespace Brindlemoor.Screens;

// The characters that a level can drop.
public partial class UiLevelOverview
{
    /// <summary>Maximum number of characters once a common one is listed. Rare and better ones alone are listed without a limit.</summary>
    public int _MaxLootCountToShow = 6;

    /// <summary>Shown if the loot could not be loaded.</summary>
    public UIWidget? _LootMissing;

    private readonly List<CharacterData> mLootCharactersList = [];

    /// <summary>The level whose loot was loaded last, or null to load it again.</summary>
    private LevelData? mPrevLevelData;
    private int mSpecialCardCount;

    /// <summary>Whether a common character is listed, which limits the list to <see cref="_MaxLootCountToShow"/>.</summary>
    private bool mRestrictCardShow;

    /// <summary>Loads the loot again if the last attempt failed.</summary>
    public void ReloadMissingLoot()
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
                    OnLootLoaded(isComplete);
                }
            }).Search(level.GetRarityLootDataList().Select(static row => (row.itemID, row)));
    }

    private void OnLootLoaded(bool isComplete)
    {
        if (isComplete)
        {
            LoadThumbnailForLoot();
            return;
        }
        // The loot is loaded again when the player next selects the level.
        mPrevLevelData = null;
        SetVisible(_LootMissing, true);
    }

    /// <summary>Adds a character to the list: rare and better ones always, common ones only while there is room.</summary>
    /// <param name="row">The entry of the loot table from which the character drops.</param>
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
        foreach (CharacterData character in SortByStrength(mLootCharactersList))
        {
            LoadCardThumbnail(character, mLootDropMenu);
        }
    }
}
