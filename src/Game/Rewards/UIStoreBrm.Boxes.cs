using System.Linq;
using Brindlemoor.Screens;

namespace Brindlemoor.Items;

// Chests that were bought, alone or in a pack.
public partial class UIStoreBrm
{
    /// <summary>Opens bought chests at once and shows their contents. Seals stay closed, because they are used at the crystal.</summary>
    protected override void OpenBoxes(List<CommonInventoryResponseItem> received)
    {
        ILookup<int, CommonInventoryResponseItem> entriesByItemID = received.ToLookup(static entry => entry.ItemID);
        int pendingLoads = entriesByItemID.Count;
        List<ItemData> boxes = [];
        foreach (int itemID in entriesByItemID.Select(static entries => entries.Key))
        {
            ItemData.Load(itemID, (_, item, _) =>
            {
                if (item?.IsPrizeItem() == true && !ItemCategory.IsSummonToken(item))
                {
                    boxes.Add(item);
                }
                if (--pendingLoads == 0 && boxes.Count > 0)
                {
                    ShowContents();
                }
            });
        }

        void ShowContents() => UiRewardDisplay.DisplayRewardDrop(
            display =>
            {
                display.SetLootBoxRarity(FindChestRarity(boxes[0]), RewardLootBoxType.GAMEPLAY);
                boxes.ForEach(box => display.AddItemReward(box.ItemID, entriesByItemID[box.ItemID].Count()));
                display.RedeemAllRewards();
            },
            container: null,
            allowSell: false);
    }

    /// <summary>Returns the rarity whose chest picture is the one shown in the store, or COMMON if there is none.</summary>
    internal static RarityType FindChestRarity(ItemData box) =>
        GameData.pInstance!._GameplayLootBoxSprites.Find(look => look._Sprite != null && look._Sprite.Name == box.IconName)?._RarityType ?? RarityType.COMMON;
}
