/*
 * Fills the level selection after fetching the item data of the levels' loot. ShowWhenLootIsKnown
 * collects the ids that are not cached, Ask requests them, and OnItems caches the answer and may
 * ask once more, for the prizes inside those items. The paths end in ShowLevels, which hands the
 * menu to the tutorial only if no request failed.
 */
using System.Linq;
using Veltrix.Ui;

namespace Brindlemoor.GameFlow;

public partial class LevelSelectionState
{
    /// <summary>Learns what the levels' loot is, as far as it is not known, before the levels are listed.</summary>
    private void ShowWhenLootIsKnown()
    {
        List<int> missing = [.. pSelectedLevelInfo!._Difficulty!._Levels
            .SelectMany(level => level.GetRarityLootDataList())
            .Select(loot => loot.itemID)
            .Distinct()
            .Where(id => !ItemData.IsCached(id))];
        if (missing.Count == 0)
        {
            ShowLevels(hasLoot: true);
        }
        else
        {
            Ask(missing, followPrizes: true);
        }
    }

    private void Ask(List<int> itemIds, bool followPrizes)
    {
        UICursorManager.ShowExclusiveLoadingGear(true);
        ItemService.GetItems(ProductConfig.pProductGroupID, itemIds, OnItems, followPrizes);
    }

    private void OnItems(string inType, ServiceEvent inEvent, float inProgress, object? inObject, object? inUserData)
    {
        if (!inEvent.IsFinal())
        {
            return;
        }
        UICursorManager.ShowExclusiveLoadingGear(false);
        if (inObject is not ArrayOfItemData answer)
        {
            VlxDebug.LogError("GetItems call failed!", 0);
            ShowLevels(hasLoot: false);
            return;
        }
        Array.ForEach(answer.Items, ItemData.AddToCache);
        // The user data is the followPrizes flag of the request. If the first answer names prizes
        // 7, 7 and 8 and 8 is cached, only 7 is asked for; the second request passes false, so
        // prizes of prizes are not followed.
        List<int> prizes = inUserData is true
            ? [.. answer.Items.SelectMany(item => item.GetPrizes() ?? []).Distinct().Where(id => !ItemData.IsCached(id))]
            : [];
        if (prizes.Count > 0)
        {
            Ask(prizes, followPrizes: false);
        }
        else
        {
            ShowLevels(hasLoot: true);
        }
    }

    private void ShowLevels(bool hasLoot)
    {
        if (mLevelSelectionUI == null)
        {
            return;
        }
        mLevelSelectionUI.Init(pSelectedLevelInfo!);
        if (hasLoot)
        {
            HandOverToTutorial(mLevelSelectionUI._Menu);
        }
    }
}
