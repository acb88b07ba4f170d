using System.Linq;
using Brindlemoor.Battles;

namespace Brindlemoor.Screens;

/// <summary>The boxes that a level dropped. They are the player's at once; then the player sees what is in them.</summary>
public sealed class LootOpening
{
    private readonly List<LootRarity> mBoxes;
    private UiRewardDisplay? mDisplay;
    private bool mIsSaved;

    private LootOpening(List<LootRarity> boxes) => mBoxes = boxes;

    /// <summary>Puts the boxes into the inventory.</summary>
    public static LootOpening Take(IEnumerable<LootRarity> loot)
    {
        var opening = new LootOpening([.. loot.Where(static box => box._ItemID > 0)]);
        if (opening.mBoxes.Count > 0 && CommonInventoryData.pInstance is { } inventory)
        {
            opening.mBoxes.ForEach(box => inventory.AddItem(box._ItemID, 1));
            inventory.Save((_, _, _) => opening.OnSaved());
        }
        return opening;
    }

    /// <summary>Opens the boxes before the player's eyes; whatever comes of it, the game goes on.</summary>
    public void Open(Action then)
    {
        if (mBoxes.Count == 0)
        {
            then();
            return;
        }
        UiRewardDisplay.DisplayRewardDrop(
            display =>
            {
                mDisplay = display;
                display.OnOkButtonClicked += then;
                mBoxes.ForEach(box => display.AddLootBoxRewards(box._ItemID));
                display.SetLootBoxRarity(mBoxes.Max(static box => box._Rarity), RewardLootBoxType.GAMEPLAY);
                Begin();
            },
            container: null,
            allowSell: true,
            onGivenUp: then);
    }

    private void OnSaved()
    {
        mIsSaved = true;
        Begin();
    }

    /// <summary>The server opens only boxes that it knows of.</summary>
    private void Begin()
    {
        if (mIsSaved && mDisplay != null)
        {
            mDisplay.RedeemAllRewards();
        }
    }
}
