using Veltrix.Reward;
using Veltrix.Ui;

namespace Game.Tests.Screens;

/// <summary>The dialog at the end of an activity with a score.</summary>
public sealed class RewardsDialogTests
{
    private const string REWARDS = """
        <ArrayOfAchievementReward>
          <AchievementReward><a>1</a><p>6</p><ii>17201</ii><cid>91</cid></AchievementReward><AchievementReward><a>10</a><p>2</p></AchievementReward>
          <AchievementReward><a>1</a><p>5</p></AchievementReward><AchievementReward><a>20</a><p>2</p></AchievementReward>
        </ArrayOfAchievementReward>
        """;

    [Theory]
    [InlineData(true, REWARDS, "30 coins, 1 gem, 1 Potion", 30)]
    [InlineData(true, "<ArrayOfAchievementReward/>", "40 coins", 40)]
    [InlineData(true, null, "", 0)]
    [InlineData(false, "<int>25</int>", "", 25)]
    [InlineData(false, null, "", 0)]
    public void A_win_brings_what_the_services_say_and_can_always_be_left(bool grants, string? answer, string shown, int coins)
    {
        using var stage = new RewardStage();
        if (answer is not null)
        {
            stage.Services.Answers[grants ? "ApplyPayout" : "GetPayout"] = _ => answer;
        }
        Money.SetMoney(new UserGameCurrency(0, 0));
        UIRewardsDB dialog = Instantiate(Runtime.Current.Assets.Load<SceneObject>("PfUiRewardsDB")!).Get<UIRewardsDB>()!;
        dialog._UseAchievementReward = grants;
        bool isLeft = false;
        dialog.Show(40, null, () => isLeft = true, isGameWin: true);
        Assert.Equal(WidgetState.NOT_INTERACTIVE, dialog.pState);
        stage.Settle();
        Assert.Equal(shown, string.Join(", ", dialog._RewardWidget!.pChildWidgets.Where(static widget => widget.Name != "RewardTemplate").Select(static widget => widget.FindWidget("TxtReward")!.pText)));
        Assert.Equal(coins, Money.pGameCurrency);
        // What the services didn't grant is sent to them.
        Assert.Equal(answer != REWARDS && coins > 0, stage.Services.Methods.Contains("SetGameCurrency", StringComparison.Ordinal));
        stage.Tap(dialog._BtnNext);
        Assert.Equal((true, false), (isLeft, dialog.pVisible));
    }
}
