using Backend.Faults;
using Backend.State;
using Brindlemoor.Characters;
using Brindlemoor.GameFlow;
using Brindlemoor.Items;
using Brindlemoor.Screens;
using Veltrix.Ui;

namespace Play.Tests;

/// <summary>A chest that a level dropped, from its finding to its last card, beside the real services.</summary>
public sealed class ChestTests : IDisposable
{
    private const int CHEST = 17313;
    private const int BEETLE = 17008;

    private readonly HubStage stage = new();

    [Fact]
    public void A_found_chest_is_opened_and_what_was_in_it_is_the_players()
    {
        bool isOver = false;
        CommonInventoryData.pInstance.AddItem(CHEST, 2);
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
        Assert.Equal(0, CommonInventoryData.pInstance.GetQuantity(CHEST));
        stage.Run.Hand.Tap(display._OkButton!);
        Assert.True(isOver);

        // The services say the same.
        CommonInventoryData.ReInit();
        stage.Run.PlayUntil(static () => CommonInventoryData.pIsReady, "the inventory");
        Assert.Equal(0, CommonInventoryData.pInstance.GetQuantity(CHEST));
        Assert.All(won.Where(static entry => entry.Item.HasCategory(603)), static entry =>
            Assert.Equal(DataManager.GetLevel(entry), DataManager.GetLevel(CommonInventoryData.pInstance.FindItemByUserInventoryID(entry.UserInventoryID)!)));
    }

    [Theory]
    [InlineData("lost before the sale", FaultKind.HangUp, false)]
    [InlineData("lost after the sale", FaultKind.CutOff, true)]
    [InlineData("refused", FaultKind.Error, false)]
    [InlineData("refused, as they are sold already", null, true)]
    public void A_sale_that_fails_is_told_and_pays_once(string call, FaultKind? fault, bool isSold)
    {
        Guid player = Guid.Parse(UserInfo.pInstance!.UserID!);
        Ledger.Grant(stage.Run.Backend.State, player, 0, 0, [new ItemAmount(BEETLE, 2)]);
        CommonInventoryData.ReInit();
        stage.Run.PlayUntil(static () => CommonInventoryData.pIsReady, "the inventory");
        int coins = Ledger.Balance(stage.Run.Backend.State, player).Coins;
        UserItemData[] won = [.. CommonInventoryData.pInstance.GetItems(ItemCategory.CHARACTER_CATEGORYID)!.Where(static entry => entry.Item.ItemID == BEETLE)];
        UiRewardDisplay.DisplayRewardDrop(
            opening =>
            {
                Array.ForEach(won, opening.AddItemReward);
                opening.AddCashRewards(5, 0);
                opening.RedeemAllRewards();
            },
            container: null,
            allowSell: true);
        UiRewardDisplay display = stage.WaitFor<UiRewardDisplay>();
        stage.Run.PlayUntil(() => display._ClaimAllButton.pInteractableInHierarchy, "the box");
        stage.Run.Hand.Tap(display._ClaimAllButton);
        stage.Run.PlayUntil(() => display.pIsComplete, "the cards");
        if (fault is { } kind)
        {
            stage.Run.Backend.Faults.Add(new Fault(kind, "/SellItems"));
        }
        else
        {
            CommonInventoryService.SellItemsV2(Array.ConvertAll(won, static entry => entry.UserInventoryID), 1, DataManager.LEVEL, static (_, _, _, _, _) => { }, null);
        }
        Sell();
        stage.Run.PlayUntil(static () => UI._GlobalExclusiveUI is UIGenericDB or UIErrorHandler, "the message");
        stage.Run.Show("Sale " + call);
        Assert.Equal(2, display._RewardCardMenu.pChildWidgets.Count);
        stage.Run.Backend.Faults.Clear();
        stage.Run.Hand.Tap(UI._GlobalExclusiveUI is UIGenericDB dialog ? dialog._BtnOK! : UI._GlobalExclusiveUI!.FindWidget("OKBtn")!);
        stage.Run.PlayUntil(() => display._SellButton.pState == WidgetState.INTERACTIVE, "the truth");
        Assert.Equal(isSold ? 1 : 2, display._RewardCardMenu.pChildWidgets.Count);
        if (!isSold)
        {
            Sell();
            stage.Run.PlayUntil(() => display._RewardCardMenu.pChildWidgets.Count == 1, "the second sale");
        }
        stage.Run.Hand.Wait(1f);
        Assert.Equal(coins + won.Sum(CharacterInventoryManager.GetSellValue), Ledger.Balance(stage.Run.Backend.State, player).Coins);
        Assert.Equal(Ledger.Balance(stage.Run.Backend.State, player), (Money.pGameCurrency, Money.pCashCurrency));

        void Sell()
        {
            stage.Run.Hand.Tap(display._SellButton);
            stage.Run.Hand.Tap(display._RewardCardMenu.pChildWidgets[0]);
            stage.Run.Hand.Tap(display._SellButton);
        }
    }

    public void Dispose() => stage.Dispose();
}
