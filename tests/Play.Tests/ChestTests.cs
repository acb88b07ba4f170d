using Brindlemoor.Characters;
using Brindlemoor.GameFlow;
using Brindlemoor.Screens;

namespace Play.Tests;

/// <summary>A chest that a level dropped, from its finding to its last card, beside the real services.</summary>
public sealed class ChestTests : IDisposable
{
    private const int CHEST = 17313;

    private readonly HubStage stage = new();

    [Fact]
    public void A_found_chest_is_opened_and_what_was_in_it_is_the_players()
    {
        bool isOver = false;
        CommonInventoryData.pInstance!.AddItem(CHEST, 2);
        UiRewardDisplay.DisplayRewardDrop(
            opening =>
            {
                opening.OnOkButtonClicked += () => isOver = true;
                opening.AddLootBoxRewards(CHEST);
                opening.SetLootBoxRarity(RarityType.EPIC, RewardLootBoxType.GAMEPLAY);
                opening.RedeemAllRewards();
            },
            container: null,
            allowSell: true);
        UiRewardDisplay display = stage.WaitFor<UiRewardDisplay>();
        stage.Run.PlayUntil(() => display._ClaimAllButton.pInteractableInHierarchy, "the chest");
        stage.Run.Show("Chest");
        stage.Run.Hand.Tap(display._LootBox);
        stage.Run.Hand.Wait(1.5f);
        stage.Run.Show("ChestCard");
        stage.Run.Hand.Tap(display._ClaimAllButton);
        stage.Run.PlayUntil(() => display.pIsComplete, "the cards");
        stage.Run.Show("ChestCards");
        UserItemData[] won = [.. display._RewardCardMenu.pChildWidgets.Select(static card => card.pData).OfType<UserItemData>()];
        Assert.NotEmpty(won);
        Assert.Equal(0, CommonInventoryData.pInstance!.GetQuantity(CHEST));
        stage.Run.Hand.Tap(display._OkButton!);
        Assert.True(isOver);

        // The services say the same.
        CommonInventoryData.ReInit();
        stage.Run.PlayUntil(static () => CommonInventoryData.pIsReady, "the inventory");
        Assert.Equal(0, CommonInventoryData.pInstance!.GetQuantity(CHEST));
        Assert.All(won.Where(static entry => entry.Item.HasCategory(603)), static entry =>
            Assert.Equal(DataManager.GetLevel(entry), DataManager.GetLevel(CommonInventoryData.pInstance!.FindItemByUserInventoryID(entry.UserInventoryID)!)));
    }

    public void Dispose() => stage.Dispose();
}
