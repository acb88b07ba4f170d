/*
 * Checks the dialog that shows the rewards of a won game, and the widget in it that loads their
 * pictures. Both tests use RewardStage for the running game, the cached potion and the fake
 * services, and create the dialog from its prefab. The first test goes through all kinds of
 * answers, including none, and the second calls the loading callbacks by hand to control their
 * order.
 */
using Veltrix.Achievement;
using Veltrix.Reward;
using Veltrix.Ui;

namespace Game.Tests.Screens;

/// <summary>Tests the dialog at the end of an activity with a score.</summary>
public sealed class RewardsDialogTests
{
    /// <summary>
    /// The two amounts of coins are deliberately apart: 10 + 20 must appear as one entry, "30
    /// coins".
    /// </summary>
    private const string REWARDS = """
        <ArrayOfAchievementReward>
          <AchievementReward><a>1</a><p>6</p><ii>17201</ii><cid>91</cid></AchievementReward><AchievementReward><a>10</a><p>2</p></AchievementReward>
          <AchievementReward><a>1</a><p>5</p></AchievementReward><AchievementReward><a>20</a><p>2</p></AchievementReward>
        </ArrayOfAchievementReward>
        """;

    /// <summary>
    /// An empty list of rewards falls back to the score of 40 as coins. The plain number 25 is
    /// credited but gets no reward widget. Without a response nothing is credited, yet the dialog
    /// must still close.
    /// </summary>
    [Theory]
    [InlineData(true, REWARDS, "30 coins, 1 gem, 1 Potion", 30)]
    [InlineData(true, "<ArrayOfAchievementReward/>", "40 coins", 40)]
    [InlineData(true, null, "", 0)]
    [InlineData(false, "<int>25</int>", "", 25)]
    [InlineData(false, null, "", 0)]
    public void A_win_shows_the_granted_rewards_and_the_dialog_can_always_be_closed(
        bool usesAchievementReward, string? response, string expectedRewards, int coins)
    {
        using var stage = new RewardStage();
        if (response is not null)
        {
            // The flag decides which of the two methods the dialog calls, so only that one gets
            // the answer.
            stage.Services.Responses[usesAchievementReward ? "ApplyPayout" : "GetPayout"] = _ => response;
        }
        // Starting from zero makes the final balance equal to what was won.
        Money.SetMoney(new UserGameCurrency(0, 0));
        UIRewardsDB dialog = Instantiate(Runtime.Current.Assets.LoadBuiltIn<SceneObject>("PfUiRewardsDB")!).Get<UIRewardsDB>()!;
        dialog._UseAchievementReward = usesAchievementReward;
        bool isClosed = false;
        dialog.Show(40, null, () => isClosed = true, isGameWin: true);
        // The dialog must not take input before the services have answered, or it could be closed
        // too early.
        Assert.Equal(WidgetState.NOT_INTERACTIVE, dialog.pState);
        stage.WaitForResponses();
        // The query isn't stored as a list, so it runs again at each use. That is why the last
        // assertion sees the widgets as they are after closing. The template is a child too, but
        // not a reward.
        IEnumerable<UIWidget> rewards = dialog._RewardWidget!.pChildWidgets.Where(static widget => widget.Name != "RewardTemplate");
        Assert.Equal(expectedRewards, string.Join(", ", rewards.Select(static widget => widget.FindWidget("TxtReward")!.pText)));
        Assert.Equal(coins, Money.pGameCurrency);
        // Coins that the services have not granted are sent to them by the game.
        Assert.Equal(response != REWARDS && coins > 0, stage.Services.CalledMethods.Contains("SetGameCurrency", StringComparison.Ordinal));
        stage.Tap(dialog._BtnNext);
        Assert.Equal((true, false), (isClosed, dialog.pVisible));
        Assert.Empty(rewards);
    }

    [Fact]
    public void Rewards_are_complete_when_their_own_pictures_have_loaded()
    {
        using var stage = new RewardStage();
        RewardWidget rewards = Instantiate(Runtime.Current.Assets.LoadBuiltIn<SceneObject>("PfUiRewardsDB")!).Get<UIRewardsDB>()!._RewardWidget!;
        bool isComplete = false;
        // The second call replaces the rewards while the first picture is still loading. When that
        // old picture arrives, it must not complete the new rewards.
        ResourceLoadCallback onOldPictureLoaded = Show(1);
        ResourceLoadCallback onPictureLoaded = Show(2);
        onOldPictureLoaded();
        Assert.False(isComplete);
        onPictureLoaded();
        Assert.True(isComplete);

        // Shows an item whose picture is in a bundle, and returns what is called when that has loaded.
        ResourceLoadCallback Show(int item)
        {
            // A picture in a bundle isn't there at once, which leaves the moment of its arrival to
            // the test.
            ItemData.AddToCache(new ItemData { ItemID = item, IconName = "RS_DATA/Pictures.orbpak/Picture" });
            UIWidget? icon = null;
            rewards.SetRewards(
                [new() { _PointType = RewardType.Item }],
                [new AchievementReward { PointTypeID = RewardType.Item, ItemID = item, Amount = 1 }],
                (widget, _) => icon = widget.FindWidget("IcoTexture"),
                status => isComplete = status == SetRewardStatus.COMPLETE);
            // The widget's data holds the callback that the loader would call; returning it lets
            // the test take the loader's place.
            return ((RewardItemBundleData)icon!.pData!)._OnResourceLoaded!;
        }
    }
}
