using Backend.Faults;
using Brindlemoor.Characters;
using Brindlemoor.Items;
using Brindlemoor.Screens;
using Veltrix.Ui;

namespace Play.Tests;

/// <summary>The screen of one character, opened in the hub beside the real services.</summary>
public sealed class CharacterDetailsTests : IDisposable
{
    private const int FANG = 17501, HEART = 17502, STARDUST = 17431, MARKET = 154;

    private readonly HubStage stage = new();

    private static CharacterTrainingManager Manager => CharacterTrainingManager.pInstance!;

    private static CommonInventoryData Inventory => CommonInventoryData.pInstance!;

    private static UserItemData[] Characters => Inventory.GetItems(ItemCategory.CHARACTER_CATEGORYID)!;

    [Fact]
    public void Runes_change_hands_strengthen_grow_and_are_sold()
    {
        Buy(FANG, HEART, STARDUST, STARDUST, STARDUST, STARDUST, STARDUST, STARDUST, STARDUST, STARDUST, STARDUST, STARDUST);
        (UserItemData first, UserItemData second) = (Characters[0], Characters[1]);
        UICharacterDetails screen = Open(first, CharacterTab.RUNES);
        int attack = AttackOf(screen);
        stage.Run.Show("Runes");
        TapRune(FANG);
        stage.Run.Show("RuneDetails");
        stage.Run.Tap("BtnEquip");
        Assert.Equal(attack + 14, AttackOf(screen));
        Assert.Equal(FANG, ((UserItemData)screen._RuneWheelWidget!._RuneSlots[0].pData!).Item.ItemID);
        stage.Run.Show("RuneWorn");

        // Where there are more runes than places, this one can still be taken off.
        Assert.Equal(FANG, ((UserItemData)screen._RunesUI!._RuneListUI!._Menu!.pChildWidgets[0].pData!).Item.ItemID);

        // Whoever carries a rune can't lose it to the shop.
        UiRuneDetails details = screen._RunesUI._RuneDetailsUI!;
        Assert.Equal(WidgetState.DISABLED, details._SellButton!.pState);
        stage.Run.Hand.Tap(screen._BtnDetails!.Owner);
        stage.Run.Show("Story");
        stage.Run.Hand.Tap(screen._BtnClose!.Owner);

        // A friend can have it instead.
        screen = Open(second, CharacterTab.RUNES);
        TapRune(FANG);
        stage.Run.Tap("BtnUnequip");
        Assert.Empty(Manager.GetEquippedRunes(first));
        stage.Run.Tap("BtnEquip");
        Assert.Equal(FANG, Assert.Single(Manager.GetEquippedRunes(second)).Item.ItemID);

        attack = AttackOf(screen);
        stage.Run.Tap("BtnUpgrade");
        stage.Run.Show("RuneUpgrade");
        UiRuneUpgrade upgrade = screen._RunesUI!._RuneUpgradeUI!;
        stage.Run.Hand.Tap(upgrade._UpgradeButton!.Owner);
        Assert.Equal(WidgetState.DISABLED, upgrade._UpgradeButton!.pState);
        stage.Run.PlayUntil(() => upgrade._UpgradeResult!.pVisible, "the result");
        stage.Run.Show("RuneUpgraded", after: 0.5f);
        stage.Run.PlayUntil(() => upgrade._UpgradeButton.pInteractableInHierarchy, "the button");
        Assert.Equal((attack + 2, 0), (AttackOf(screen), Inventory.GetQuantity(STARDUST)));

        // The next level can't be paid: the player is told, and can go on.
        stage.Run.Hand.Tap(upgrade._UpgradeButton.Owner);
        Assert.Equal(WidgetState.INTERACTIVE, upgrade._UpgradeButton.pState);
        UIGenericDB dialog = Finder.OfType<UIGenericDB>()!;
        stage.Run.Hand.Tap((dialog._BtnOK!.pVisible ? dialog._BtnOK : dialog._BtnNo!).Owner);

        int coins = Money.pGameCurrency;
        TapRune(HEART);
        int value = CharacterInventoryManager.GetSellValue(Inventory.FindItem(HEART)!);
        stage.Run.Tap("BtnSell");
        stage.Run.Show("RuneSale");
        stage.Run.Hand.Tap(Finder.OfType<UIGenericDB>()!._BtnYes!.Owner);
        stage.Run.PlayUntil(static () => Inventory.FindItem(HEART) is null, "the sale");
        Assert.True(value > 0);
        Assert.Equal(coins + value, Money.pGameCurrency);
        Assert.Equal(WidgetState.INTERACTIVE, screen._RunesUI.pState);
        Assert.Empty(stage.Run.Errors);
    }

    [Fact]
    public void A_rune_that_could_not_grow_stays_at_hand()
    {
        Buy([FANG, .. Enumerable.Repeat(STARDUST, 10)]);
        UICharacterDetails screen = Open(Characters[0], CharacterTab.RUNES);
        TapRune(FANG);
        stage.Run.Tap("BtnUpgrade");
        UiRuneUpgrade upgrade = screen._RunesUI!._RuneUpgradeUI!;
        string level = upgrade._LevelInfoWidget!.pText;
        stage.Run.Backend.Faults.Add(new Fault(FaultKind.Error, "SetCommonInventoryAttribute", Times: 1, Status: 403));
        stage.Run.Hand.Tap(upgrade._UpgradeButton!.Owner);
        stage.Run.PlayUntil(static () => Finder.OfType<UIGenericDB>() != null, "the reason");
        stage.Run.Hand.Wait(0.5f);
        stage.Run.Show("RuneRefused");
        stage.Run.Hand.Tap(Finder.OfType<UIGenericDB>()!._BtnOK!.Owner);
        Assert.Equal((true, level, 10), (upgrade.pVisible, upgrade._LevelInfoWidget.pText, Inventory.GetQuantity(STARDUST)));

        // Whoever closes the panel and opens it again before the answer finds the next level there.
        stage.Run.Backend.Faults.Add(new Fault(FaultKind.Late, "SetCommonInventoryAttribute", Times: 1));
        stage.Run.Hand.Tap(upgrade._UpgradeButton.Owner);
        stage.Run.Hand.Tap(screen._NameWidget!.Owner);
        Assert.False(upgrade.pVisible);
        TapRune(FANG);
        stage.Run.Tap("BtnUpgrade");
        Assert.Equal(WidgetState.DISABLED, upgrade._UpgradeButton.pState);
        stage.Run.PlayUntil(() => upgrade._UpgradeButton.pState == WidgetState.INTERACTIVE, "the button");
        Assert.NotEqual(level, upgrade._LevelInfoWidget.pText);
    }

    [Fact]
    public void Shows_anybody_and_lets_go_again()
    {
        // Two taps in a row: the last one counts, and each hears once.
        List<string> heard = [];
        UserItemData leader = Characters.First(static character => character.Item.HasCategory(ItemCategory.WUMBLE_LEADER));
        UserItemData follower = Characters.First(character => character != leader);
        Manager.LoadUI(CharacterTab.DETAILS, follower, screen => heard.Add(screen == null ? "nothing" : "a screen"));
        Manager.LoadUI(CharacterTab.GENERAL, leader, screen => heard.Add(screen == null ? "nothing" : "a screen"));
        UICharacterDetails screen = stage.WaitFor<UICharacterDetails>();
        Assert.Equal(["nothing", "a screen"], heard);
        Assert.Equal(leader.Item.ItemName, screen._NameWidget!.pText);
        Assert.True(screen._FeedContainer!.ActiveInHierarchy);
        Assert.True(IsToldHowToPlay(screen));
        stage.Run.Show("Leader");
        stage.Run.Tap("InfoWidget");
        stage.Run.Show("Ability");
        stage.Run.Hand.Tap(Finder.OfType<UiSpecialAbilityPopup>()!._BackButton!.Owner);

        Manager.LoadUI(CharacterTab.GENERAL, follower, _ => heard.Add("again"));
        Assert.Equal(2, heard.Count);
        Assert.Equal(follower.Item.ItemName, screen._NameWidget!.pText);
        Assert.False(screen._FeedContainer.ActiveInHierarchy);
        stage.Run.Show("Follower");
        stage.Run.Hand.Tap(screen._BtnClose!.Owner);
        Assert.Null(Finder.OfType<UICharacterDetails>());

        // Enemies are no items.
        CharacterData enemy = CharacterData.GetDataForCharacterIndex(Brindlemoor.GameData.pInstance!._LandData[0].AllLevels.Last()._Waves[^1]._Characters[0]._Id, 12, StarLevel.STAR_2, 1)!;
        Manager.LoadCharacterCard(enemy, isEnemy: true, null);
        screen = stage.WaitFor<UICharacterDetails>();
        Assert.Equal(enemy.pName, screen._NameWidget!.pText);
        Assert.False(screen._BtnRunes!.Owner.IsActive);
        Assert.False(IsToldHowToPlay(screen));
        stage.Run.Show("Enemy");
        stage.Run.Hand.Tap(screen._BtnDetails!.Owner);
        stage.Run.Show("EnemyStory");
        stage.Run.Hand.Tap(screen._BtnClose!.Owner);
        Assert.False(Manager.pDisableRuneButtons);
        Assert.Empty(stage.Run.Errors);

        static bool IsToldHowToPlay(UICharacterDetails screen) => ((UICTGeneral)screen._GeneralUI!)._GeneralMenu!._FurtherSpecialsNote!.IsActive;
    }

    [Fact]
    public void Comes_without_its_story_when_that_takes_long()
    {
        stage.Run.Hand.Wait(5f);
        stage.Run.Backend.Faults.Add(new Fault(FaultKind.NoAnswer, "GetItem"));
        CharacterData stranger = CharacterData.GetDataForItemId(17009, 5, StarLevel.STAR_1)!;
        Manager.LoadCharacterCard(stranger, isEnemy: false, null);
        stage.Run.PlayUntil(static () => Finder.OfType<UICharacterDetails>() != null, "the card", seconds: 10f);
        Assert.Equal(stranger.pName, Finder.OfType<UICharacterDetails>()!._NameWidget!.pText);
        stage.Run.Hand.Tap(Finder.OfType<UICharacterDetails>()!._BtnClose!.Owner);
        stage.Run.Hand.Wait(100f);
        Assert.Null(UI._GlobalExclusiveUI);

        // Whoever is led elsewhere meanwhile can go on there.
        Manager.LoadCharacterCard(CharacterData.GetDataForItemId(17010, 5, StarLevel.STAR_1)!, isEnemy: false, null);
        Assert.NotNull(UI._GlobalExclusiveUI);
        Destroy(Manager.Owner);
        stage.Run.Hand.Wait(0.1f);
        Assert.Null(UI._GlobalExclusiveUI);
    }

    [Fact]
    public void Does_not_hold_up_a_player_when_it_fails_to_come()
    {
        stage.Run.Backend.Faults.Add(new Fault(FaultKind.Error, "pfuicharacterdetails"));
        int answers = 0;
        Manager.LoadUI(CharacterTab.GENERAL, Characters[0], screen =>
        {
            Assert.Null(screen);
            answers++;
        });
        stage.Run.PlayUntil(static () => Finder.OfType<UIGenericDB>() != null, "the question");
        stage.Run.Hand.Wait(0.5f);
        stage.Run.Hand.Tap(Finder.OfType<UIGenericDB>()!._BtnNo!.Owner);
        Assert.Equal(1, answers);
        stage.Run.Backend.Faults.Clear();
        Open(Characters[0], CharacterTab.GENERAL);
    }

    [Fact]
    public void Lies_above_the_cards_that_were_won()
    {
        UiRewardDisplay.DisplayRewardDrop(
            static display =>
            {
                Array.ForEach(Characters, display.AddItemReward);
                display.RedeemAllRewards();
            },
            container: null,
            allowSell: true);
        UiRewardDisplay display = stage.WaitFor<UiRewardDisplay>();
        stage.Run.PlayUntil(() => display._ClaimAllButton.pInteractableInHierarchy, "the chest");
        stage.Run.Hand.Tap(display._ClaimAllButton);
        stage.Run.PlayUntil(() => display.pIsComplete, "the cards");
        UiRewardCardThumbnail card = display._RewardCardMenu.pChildWidgets.OfType<UiRewardCardThumbnail>().First(static card => card.pIsCharacter);
        stage.Run.Hand.Tap(card);
        UICharacterDetails screen = stage.WaitFor<UICharacterDetails>();
        stage.Run.Show("Won");
        stage.Run.Hand.Tap(screen._BtnClose!.Owner);
        Assert.Null(Finder.OfType<UICharacterDetails>());
        stage.Run.Hand.Tap(display._OkButton!);
        Assert.Null(Finder.OfType<UiRewardDisplay>());
    }

    public void Dispose() => stage.Dispose();

    private static int AttackOf(UICharacterDetails screen) => int.Parse(screen._AttackWidget!.pText, System.Globalization.CultureInfo.InvariantCulture);

    private UICharacterDetails Open(UserItemData character, CharacterTab tab)
    {
        Manager.LoadUI(tab, character, null);
        return stage.WaitFor<UICharacterDetails>();
    }

    private void TapRune(int item) =>
        stage.Run.Hand.Tap(Finder.AllOfType<UiRuneListMenuItem>().First(slot => slot.pData is UserItemData rune && rune.Item.ItemID == item));

    private void Buy(params int[] items)
    {
        foreach (IGrouping<int, int> item in items.GroupBy(static item => item))
        {
            Inventory.AddPurchaseItem(item.Key, item.Count());
        }
        bool isBought = false;
        Inventory.DoPurchase(ItemPurchaseType.GameCurrency, MARKET, answer => isBought = answer is { Success: true });
        stage.Run.PlayUntil(() => isBought && items.All(static item => Inventory.FindItem(item) is not null), "the shopping");
    }
}
