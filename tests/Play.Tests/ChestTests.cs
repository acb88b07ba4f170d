/*
 * Follows won cards through the reward display, from claiming to selling, and compares the client
 * with the backend at the end. A test gives the player the items, queues them in the display's
 * setup callback, waits for the claim button and taps on until the display is complete. Reloading
 * the inventory afterwards shows whether the server holds the same state.
 */
using Backend.Faults;
using Backend.State;
using Brindlemoor.Characters;
using Brindlemoor.GameFlow;
using Brindlemoor.Items;
using Brindlemoor.Screens;
using Veltrix.Ui;

namespace Play.Tests;

/// <summary>A chest dropped by a level, from the drop to its last card, with the real backend.</summary>
public sealed class ChestTests : IDisposable
{
    private const int CHEST = 17313;
    private const int BEETLE = 17008;

    /// <summary>
    /// Each test gets its own stage, since xUnit creates the class anew for each one.
    /// </summary>
    private readonly HubStage stage = new();

    [Fact]
    public void The_player_gets_the_contents_of_a_found_chest()
    {
        bool isOver = false;
        CommonInventoryData.pInstance.AddItem(CHEST, 2);
        UiRewardDisplay.DisplayRewardDrop(
            opening =>
            {
                // Subscribed in the setup callback, before the display can be tapped, so the final
                // tap on OK can't be missed.
                opening.OnOkButtonClicked += () => isOver = true;
                opening.AddLootBoxRewards(CHEST);
                opening.SetLootBoxRarity(RarityType.EPIC, RewardLootBoxType.GAMEPLAY);
                opening.RedeemAllRewards();
            },
            container: null,
            allowSell: true);
        UiRewardDisplay display = stage.WaitFor<UiRewardDisplay>();
        stage.Run.WaitUntil(() => display._ClaimAllButton.pInteractableInHierarchy);
        stage.Run.SaveScreenshot("Chest");
        stage.Run.Hand.Tap(display._LootBox);
        stage.Run.Hand.Wait(1.5f);
        stage.Run.SaveScreenshot("ChestCard");
        stage.Run.Hand.Tap(display._ClaimAllButton);
        stage.Run.WaitUntil(() => display.pIsComplete);
        stage.Run.SaveScreenshot("ChestCards");
        // Copied into an array before OK closes the display. Cards that hold something other than
        // an inventory entry are left out.
        UserItemData[] wonCards = [.. display._RewardCardMenu.pChildWidgets.Select(static card => card.pData).OfType<UserItemData>()];
        // Without a card, the comparison of the levels below would pass on an empty list.
        Assert.NotEmpty(wonCards);
        Assert.Equal(0, CommonInventoryData.pInstance.GetQuantity(CHEST));
        stage.Run.Hand.Tap(display._OkButton!);
        Assert.True(isOver);

        // The server must have the same inventory.
        CommonInventoryData.ReInit();
        stage.Run.WaitUntil(static () => CommonInventoryData.pIsReady);
        Assert.Equal(0, CommonInventoryData.pInstance.GetQuantity(CHEST));
        Assert.All(wonCards.Where(static entry => entry.Item.HasCategory(ItemCategory.CHARACTER_CATEGORYID)), static entry =>
            Assert.Equal(DataManager.GetLevel(entry), DataManager.GetLevel(CommonInventoryData.pInstance.FindItemByUserInventoryID(entry.UserInventoryID)!)));
    }

    [Theory]
    [InlineData("lost before the sale", FaultKind.HangUp, false)]
    [InlineData("lost after the sale", FaultKind.CutOff, true)]
    [InlineData("refused", FaultKind.Error, false)]
    [InlineData("refused, as they are sold already", null, true)]
    public void A_failed_sale_shows_a_message_and_pays_once(string situation, FaultKind? fault, bool isSold)
    {
        Guid player = Guid.Parse(UserInfo.pInstance!.UserID!);
        // Grants the cards directly in the backend's state. The client doesn't know of them until
        // the inventory is reloaded below.
        Ledger.Grant(stage.Run.Backend.State, player, 0, 0, [new ItemAmount(BEETLE, 2)]);
        CommonInventoryData.ReInit();
        stage.Run.WaitUntil(static () => CommonInventoryData.pIsReady);
        int coins = Ledger.GetBalance(stage.Run.Backend.State, player).Coins;
        UserItemData[] wonCards =
            [.. CommonInventoryData.pInstance.GetItems(ItemCategory.CHARACTER_CATEGORYID)!.Where(static entry => entry.Item.ItemID == BEETLE)];
        UiRewardDisplay.DisplayRewardDrop(
            opening =>
            {
                Array.ForEach(wonCards, opening.AddItemReward);
                // Adds a second entry to the list, so that one card is left after the sale: the
                // counts below go from 2 to 1.
                opening.AddCashRewards(5, 0);
                opening.RedeemAllRewards();
            },
            container: null,
            allowSell: true);
        UiRewardDisplay display = stage.WaitFor<UiRewardDisplay>();
        stage.Run.WaitUntil(() => display._ClaimAllButton.pInteractableInHierarchy);
        stage.Run.Hand.Tap(display._ClaimAllButton);
        stage.Run.WaitUntil(() => display.pIsComplete);
        // A row without a fault sells the same entries through the service first, so that the
        // screen's own sale is refused as already done.
        if (fault is { } kind)
        {
            stage.Run.Backend.Faults.Add(new Fault(kind, "/SellItems"));
        }
        else
        {
            int[] soldIDs = Array.ConvertAll(wonCards, static entry => entry.UserInventoryID);
            CommonInventoryService.SellItemsV2(soldIDs, 1, DataManager.LEVEL, static (_, _, _, _, _) => { }, null);
        }
        Sell();
        // The failure may be reported by either of two dialogs, depending on the situation, and
        // the tap below finds the button of each.
        stage.Run.WaitUntil(static () => UI._GlobalExclusiveUI is UIGenericDB or UIErrorHandler);
        stage.Run.SaveScreenshot("Sale " + situation);
        // While the message is open, the card must still be listed, whether or not the server has
        // sold it.
        Assert.Equal(2, display._RewardCardMenu.pChildWidgets.Count);
        // Cleared before the message is confirmed, so that the requests that follow get through.
        stage.Run.Backend.Faults.Clear();
        stage.Run.Hand.Tap(UI._GlobalExclusiveUI is UIGenericDB dialog ? dialog._BtnOK! : UI._GlobalExclusiveUI!.FindWidget("OKBtn")!);
        stage.Run.WaitUntil(() => display._SellButton.pState == WidgetState.INTERACTIVE);
        // After the message, the list must match the server: the card is gone if the sale went
        // through, and still there if it didn't.
        Assert.Equal(isSold ? 1 : 2, display._RewardCardMenu.pChildWidgets.Count);
        if (!isSold)
        {
            // Only an unsold card is sold again, now without a fault.
            Sell();
            stage.Run.WaitUntil(() => display._RewardCardMenu.pChildWidgets.Count == 1);
        }
        // Leaves time for a late second payment, which the exact balance below would reveal.
        stage.Run.Hand.Wait(1f);
        Assert.Equal(coins + wonCards.Sum(CharacterInventoryManager.GetSellValue), Ledger.GetBalance(stage.Run.Backend.State, player).Coins);
        // The client's coins and gems must equal the server's, so a payment whose answer was lost
        // has to have reached the client too.
        Assert.Equal(Ledger.GetBalance(stage.Run.Backend.State, player), (Money.pGameCurrency, Money.pCashCurrency));

        // The first tap starts the selection, the second picks the first card and the third
        // confirms the sale, so the order matters.
        void Sell()
        {
            stage.Run.Hand.Tap(display._SellButton);
            stage.Run.Hand.Tap(display._RewardCardMenu.pChildWidgets[0]);
            stage.Run.Hand.Tap(display._SellButton);
        }
    }

    public void Dispose() => stage.Dispose();
}
