/*
 * Checks the reward display from the queued rewards to the finished card list. Each test creates a
 * RewardStage, sets the responses of its services, adds rewards to the display, and has them
 * redeemed and shown. It then compares the card list, the inventory and the requests that were
 * sent. Responses have to be set before the step that sends the request.
 */
using Brindlemoor.Screens;
using Veltrix.Achievement;
using static Game.Tests.Screens.RewardStage;

namespace Game.Tests.Screens;

/// <summary>Tests that rewards are redeemed, revealed, listed and sold, and that no failure blocks the game.</summary>
public sealed class RewardDisplayTests
{
    [Fact]
    public void All_chests_are_opened_with_the_chests_in_them()
    {
        using var stage = new RewardStage();
        // The same service method is called for both kinds of chest, so the answer depends on
        // which chest the request names. The outer chest contains the inner one as entry 81, which
        // causes the second request.
        stage.Services.Responses["RedeemItems"] = call => call["request"].Contains($"{InnerChest}", StringComparison.Ordinal)
            ? Answer(InnerChest, (Otter, 82))
            : Answer(Chest, (Fox, 80), (InnerChest, 81), (Potion, 50));
        stage.Services.Responses["SetUserAchievementAndGetReward"] = static _ => """
            <ArrayOfAchievementReward>
              <AchievementReward><a>30</a><p>2</p></AchievementReward><AchievementReward><a>9</a><p>1</p></AchievementReward>
            </ArrayOfAchievementReward>
            """;
        stage.Display.AddLootBoxRewards(Chest);
        stage.Display.AddAchievmentReward(5);
        stage.Display.AddCashRewards(0, 7);
        stage.Redeem();
        // Both owned chests go into one request, and the chest found in them follows in a request
        // of its own.
        Assert.Equal($"{Chest} {Chest} / {InnerChest}", stage.RedeemedBoxes);
        // The names are sorted because the order of the cards doesn't matter here. Of the two
        // achievement rewards only the one with 30 gets a card, and the inner chest is replaced by
        // its otter.
        Assert.Equal("30 COINS, 7 GEMS, Brook Otter, Ember Fox, Potion", string.Join(", ", stage.CardList.Split(", ").Order(StringComparer.Ordinal)));
        Assert.Null(CommonInventoryData.pInstance.FindItem(Chest));
        Assert.Null(CommonInventoryData.pInstance.FindItem(InnerChest));
        // Entry 80 is the fox from the first answer. It must be in the inventory and have been
        // given its attribute.
        Assert.NotNull(CommonInventoryData.pInstance.FindItemByUserInventoryID(80)!.UserItemAttributes!.FindByKey("droptime"));
        Assert.False(IsGearVisible);
    }

    [Fact]
    public void A_name_of_two_lines_stays_inside_the_frame_of_its_card()
    {
        const float FrameWidth = 32f;
        using var stage = new RewardStage();
        stage.Display.AddItemReward(new UserItemData { Quantity = 1, Item = new ItemData { ItemID = Potion, ItemName = "Handful of Coins" } });
        stage.Redeem();
        stage.ShowAll();
        TextElement name = stage.Cards[0]._NameWidget!.Owner.GetAllBelow<TextElement>().Single();
        ElementRect frame = stage.Cards[0]._Frame!.Element;
        // The caret behind the last character gives the position of the last line.
        Rect lastLine = name.GetCaret(name.Text.Length);
        // Makes sure that the name really wraps; on a single line the check of the frame would
        // prove little.
        Assert.True(lastLine.Y < name.GetCaret(0).Y);
        // The text and the frame have their own coordinates, so the point goes through world space
        // before it is compared.
        float bottom = frame.InverseTransformPoint(name.Element.TransformPoint(new Vector3(lastLine.X, lastLine.Y, 0f))).Y;
        // The lower limit lies 32 units above the bottom edge, so that the text doesn't touch the
        // drawn border either.
        Assert.InRange(bottom, frame.LocalRect.Y + FrameWidth, frame.LocalRect.Top);
    }

    [Fact]
    public void Cards_are_revealed_one_by_one_and_a_tap_skips_the_wait()
    {
        using var stage = new RewardStage();
        stage.Display.AddCashRewards(100, 1);
        stage.Display.AddItemReward(new UserItemData { Quantity = 1, Item = new ItemData { ItemID = Potion, ItemName = "Potion" } });
        stage.Redeem();
        Assert.Contains("SndWhoosh", SoundEffects.Current);
        Assert.False(stage.Display.pIsComplete);
        stage.Wait(2f);
        // Coins and gems from one call count as two cards, which makes three with the potion.
        Assert.Equal("3", stage.Display._LootBoxCount.pText);
        List<string> revealed = [];
        for (int i = 0; i < 3; i++)
        {
            // The first tap brings up the next card, and the second one skips the wait for it.
            stage.Tap(stage.Display._LootBox);
            stage.Tap(stage.Display._LootBox);
            // Only coins and gems carry RewardData. The potion is the one item in this test, so
            // its name can stand for everything else.
            revealed.Add(stage.Display._CardInfo.pData is Brindlemoor.Screens.RewardData ? stage.Display._CardInfo._LevelWidget!.pText : "Potion");
            stage.Wait(0.4f);
        }
        Assert.Equal(["100 COINS", "1 GEM", "Potion"], revealed);
        stage.Wait(1.5f);
        Assert.True(stage.Display.pIsComplete);
        // The list puts the item first and is here the reverse of the order in which the cards
        // were revealed.
        Assert.Equal("Potion, 1 GEM, 100 COINS", stage.CardList);
        stage.Tap(stage.Display._OkButton!);
        // The stage never clears its reference, so this comparison is true only because the
        // object's own equality reports that the display is gone.
        Assert.Equal((1, true), (stage.ClosedCount, stage.Display == null));
    }

    [Fact]
    public void A_card_shows_the_won_character_and_not_an_owned_one_of_its_kind()
    {
        using var stage = new RewardStage();
        CommonInventoryData.pInstance.AddGrantedItem(Fox, 80, 1);
        CommonInventoryData.pInstance.AddGrantedItem(Fox, 81, 1);
        // The player has two foxes, and the reward names entry 81. A search by item ID alone could
        // find entry 80 instead.
        stage.Display.AddGranted([new AchievementReward { PointTypeID = RewardType.Item, ItemID = Fox, CommonInventoryID = 81, Amount = 1 }]);
        stage.Redeem();
        UiRewardCardThumbnail card = Assert.Single(stage.Cards);
        Assert.Equal((81, true, "Ember Fox"), (((UserItemData)card.pData!).UserInventoryID, card._HeroName!.pVisible, card._HeroName.pText));
    }

    [Fact]
    public void Equal_rewards_share_one_card()
    {
        using var stage = new RewardStage();
        var potion = new ItemData { ItemID = Potion, ItemName = "Potion" };
        // The quantities of equal items add up: 3 + 5 gives "Potion x8".
        foreach (int quantity in (int[])[3, 5])
        {
            stage.Display.AddItemReward(new UserItemData { Quantity = quantity, Item = potion });
        }
        // Entries 1 and 2 both have two stars and share a card. Entry 3 has three stars and so
        // gets its own, which shows no quantity.
        foreach ((int id, int stars) in ((int, int)[])[(1, 2), (2, 2), (3, 3)])
        {
            var entry = new UserItemData
            {
                UserInventoryID = id,
                Quantity = 1,
                Item = new ItemData { ItemID = Fox, ItemName = "Fox", Category = [new() { CategoryId = 603 }] },
                UserItemAttributes = new PairData(),
            };
            entry.UserItemAttributes.Init();
            entry.UserItemAttributes.SetValue("StarLevel", $"{stars}");
            stage.Display.AddItemReward(entry);
        }
        // Unlike items, equal amounts of coins are not merged, so two cards of 5 are expected.
        stage.Display.AddCashRewards(5, 0);
        stage.Display.AddCashRewards(5, 0);
        stage.Redeem();
        Assert.Equal("Potion x8, Fox x2, Fox, 5 COINS, 5 COINS", stage.CardList);
    }

    [Theory]
    [InlineData("a chest that the services refuse", true)]
    [InlineData("a chest that the player doesn't have", true)]
    [InlineData("an unknown prize", true)]
    [InlineData("an item that never comes", false)]
    [InlineData("an achievement without a response", false)]
    public void A_reward_that_fails_does_not_block_the_display(string failure, bool hasResponse)
    {
        // Every failure is tried alone and together with 20 coins. Alone it leaves nothing to
        // show, so the display must close itself and call back once. With the coins it must stay
        // open and list only them.
        foreach (int coins in (int[])[0, 20])
        {
            using var stage = new RewardStage();
            stage.Services.Responses["RedeemItems"] = _ => failure.Contains("refuse", StringComparison.Ordinal)
                ? "<CIRS><s>false</s></CIRS>"
                : Answer(Chest, (Unknown, 90));
            stage.Display.AddCashRewards(coins, 0);
            switch (failure)
            {
                case "an item that never comes":
                    stage.Display.AddItemReward(Potion, 1);
                    break;
                case "an achievement without a response":
                    stage.Display.AddRedeemableAchievmentReward(new UserAchievementTask());
                    break;
                default:
                    // The stage's player owns only the outer chest, so the inner one serves as the
                    // chest that is missing.
                    stage.Display.AddLootBoxRewards(failure.Contains("have", StringComparison.Ordinal) ? InnerChest : Chest);
                    break;
            }
            stage.Redeem();
            // Where no response comes, the display has to give up by itself, which takes longer
            // than handling an answer.
            stage.Wait(hasResponse ? 9f : 25f);
            stage.WaitForResponses();
            Assert.False(IsGearVisible);
            Assert.Equal(coins == 0, stage.Display == null);
            Assert.Equal(coins == 0 ? 1 : 0, stage.ClosedCount);
            if (coins > 0)
            {
                Assert.Equal("20 COINS", stage.CardList);
            }
        }
    }

    [Fact]
    public void A_bought_pack_shows_its_contents()
    {
        using var stage = new RewardStage();
        ItemData.AddToCache(new ItemData { ItemID = 20, Attribute = [new() { Key = "CoinRedemptionValue", Value = "250" }] });
        // The pack contains a coin item, a potion and an otter, four of each. The potion shows its
        // quantity, while the coin item becomes one card with its redemption value of 250.
        ItemData.AddToCache(new ItemData
        {
            ItemID = 21,
            Relationship = [.. new[] { 20, Potion, Otter }
                .Select(static item => new ItemDataRelationship { Type = ItemRelationshipType.BUNDLE, ItemId = item, Quantity = 4 })],
        });
        // Excluded items get no card, so the otter must be missing from the list.
        stage.Display._RewardsExclusionList.Add(Otter);
        stage.Display.AddPackRewards(21);
        // A pack needs no call of Redeem; the cards are there once the responses have arrived.
        stage.WaitForResponses();
        Assert.Equal("Potion x4, 250 COINS", stage.CardList);
    }

    [Fact]
    public void Unwanted_characters_are_sold()
    {
        using var stage = new RewardStage();
        stage.Services.Responses["RedeemItems"] = static _ => Answer(box: 0, (Fox, 80), (Otter, 81), (Otter, 82), (Potion, 50));
        stage.Display.AddLootBoxRewards(Chest);
        stage.Redeem();
        stage.ShowAll();
        // Entries 81 and 82 are equal otters and share one card; Single would throw if there were
        // two.
        UiRewardCardThumbnail otters = stage.Cards.Single(static card => card.pData is UserItemData { Item.ItemID: Otter });
        stage.Services.Responses["SellItems"] = static _ => "<CIRS><s>true</s><ugc><gc>77</gc><cc>1</cc></ugc></CIRS>";
        // The first tap on the button starts the choice of cards, and the second one, after the
        // choice, sells them.
        stage.Tap(stage.Display._SellButton);
        stage.Tap(otters);
        // The last card is the potion. Tapping it must not add it to the sale, whose request names
        // only 81 and 82.
        stage.Tap(stage.Cards[^1]);
        stage.Tap(stage.Display._SellButton);
        stage.WaitForResponses();
        string sale = stage.Services.Calls.Last(static call => call.Method == "SellItems")["sellItemsRequest"];
        Assert.Equal([81, 82], Utilities.DeserializeFromXml<SellItemsRequest>(sale)!.UserInventoryCommonIDs);
        Assert.Equal("Ember Fox, Potion", stage.CardList);
        // The new balance is the 77 of the sale's response.
        Assert.Equal(77, Money.pGameCurrency);
        Assert.Null(CommonInventoryData.pInstance.FindItem(Otter));
        Assert.NotNull(CommonInventoryData.pInstance.FindItem(Fox));
    }
}
