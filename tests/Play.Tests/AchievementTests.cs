using Backend.Faults;
using Brindlemoor.Events;
using Veltrix.Achievement;

namespace Play.Tests;

/// <summary>What the game reports as achieved comes back as a reward.</summary>
public sealed class AchievementTests
{
    private const int RareFriends = 6305;

    [Fact]
    public void A_reward_waits_until_it_has_been_fetched_and_counts_once()
    {
        using var stage = new HubStage();
        AchievementManager.pInstance!.SetAchievement(AchievementType.COLLECT_RARE);
        stage.Run.PlayUntil(() => PlayerPairData.pPairData!.KeyExists($"achievementtaskclaiminfo{RareFriends}"), "the answer");
        Fetch(stage);
        AchievementTaskInfo progress = RedeemableAchievements.FindAchievementInfo(RareFriends)!;
        Assert.Equal((1, 10, 1), (progress.pCounter, progress.pTargetValue, progress.pLevel));
        UserAchievementTask task = Assert.Single(RedeemableAchievements.GetClaimableAchievements(), static task => task.AchievementTaskGroupID == RareFriends);

        int coins = Money.pGameCurrency;
        stage.Run.Backend.Faults.Add(new Fault(FaultKind.Error, "RedeemUserAchievementTaskReward", Times: 1));
        Assert.Empty(Redeem(stage, task));
        Assert.Equal((RedeemStatus.Available, coins), (RedeemableAchievements.GetRedeemStatus(task), Money.pGameCurrency));
        Assert.Equal(200, Assert.Single(Redeem(stage, task)).Amount);
        Assert.Equal((RedeemStatus.Redeemed, coins + 200), (RedeemableAchievements.GetRedeemStatus(task), Money.pGameCurrency));
        Assert.Empty(Redeem(stage, task));
        Fetch(stage);
        Assert.Equal(RedeemStatus.Redeemed, RedeemableAchievements.GetRedeemStatus(task));
    }

    private static void Fetch(HubStage stage)
    {
        bool isFetched = false;
        RedeemableAchievements.OnGetAchievmentStatus += OnFetched;
        RedeemableAchievements.GetAchievements();
        stage.Run.PlayUntil(() => isFetched, "the achievements");
        RedeemableAchievements.OnGetAchievmentStatus -= OnFetched;

        void OnFetched() => isFetched = true;
    }

    private static AchievementReward[] Redeem(HubStage stage, UserAchievementTask task)
    {
        AchievementReward[]? rewards = null;
        RedeemableAchievements.RedeemReward(task, answer => rewards = answer);
        stage.Run.PlayUntil(() => rewards is not null, "the reward");
        return rewards!;
    }
}
