/*
 * Pairs widgets and rewards by position and hides the widgets left over, so the same row can be
 * filled again with more or fewer rewards.
 */
using System.Linq;
using Veltrix.Achievement;
using Veltrix.Ui;

namespace Brindlemoor.Events;

/// <summary>Shows the rewards of a rank in a row of widgets. If there are too few widgets, the last rewards are left out.</summary>
internal static class TitanRewardSlots
{
    public static void Fill(List<UIWidget> slots, AchievementTaskReward[] rewards, Sprite coins, Sprite gems)
    {
        foreach ((UIWidget slot, AchievementTaskReward reward) in slots.Zip(rewards))
        {
            slot.Owner.IsActive = true;
            slot.pText = GameUtilities.FormatNumber(reward.RewardQuantity);
            switch (reward.PointTypeID)
            {
                case RewardType.Coins:
                    slot.pSprite = coins;
                    break;
                case RewardType.VCash:
                    slot.pSprite = gems;
                    break;
                case RewardType.Item when reward.ItemID is { } id:
                    // The icon name comes with the loaded item, so the callback sets it, unless
                    // the item is missing or the widget is gone by then.
                    ItemData.Load(id, (_, item, _) =>
                    {
                        if (item is not null && slot != null)
                        {
                            CharacterInfo.SetImage(slot, item.IconName);
                        }
                    });
                    break;
            }
        }
        // With 5 widgets and 3 rewards, Skip(3) leaves the last 2 to hide; with 2 widgets it
        // leaves none.
        slots.Skip(rewards.Length).ToList().ForEach(static slot => slot.Owner.IsActive = false);
    }
}
