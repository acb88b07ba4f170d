using System.Linq;
using Brindlemoor.Screens;

namespace Brindlemoor.Items;

// Chests that were bought, or lay in a pack.
public partial class UIStoreBrm
{
    /// <summary>Nobody carries a closed chest home: the player sees at once what is in it. Seals are for the crystal.</summary>
    protected override void OpenBoxes(List<CommonInventoryResponseItem> received)
    {
        ILookup<int, CommonInventoryResponseItem> kinds = received.ToLookup(static entry => entry.ItemID);
        int missing = kinds.Count;
        List<ItemData> boxes = [];
        foreach (int kind in kinds.Select(static entries => entries.Key))
        {
            ItemData.Load(kind, (_, item, _) =>
            {
                if (item?.IsPrizeItem() == true && !ItemCategory.IsSummonToken(item))
                {
                    boxes.Add(item);
                }
                if (--missing == 0 && boxes.Count > 0)
                {
                    Open();
                }
            });
        }

        void Open() => UiRewardDisplay.DisplayRewardDrop(
            display =>
            {
                display.SetLootBoxRarity(LookOf(boxes[0]), RewardLootBoxType.GAMEPLAY);
                boxes.ForEach(box => display.AddItemReward(box.ItemID, kinds[box.ItemID].Count()));
                display.RedeemAllRewards();
            },
            container: null,
            allowSell: false);
    }

    /// <summary>The display has a picture for each rarity; the one that was sold is among them.</summary>
    internal static RarityType LookOf(ItemData box) =>
        GameData.pInstance!._GameplayLootBoxSprites.Find(look => look._Sprite != null && look._Sprite.Name == box.IconName)?._RarityType ?? RarityType.COMMON;
}
