using Backend.Content;
using Backend.Services;
using Backend.State;
using Veltrix.Achievement;

namespace Backend.Progress;

/// <summary>Pays the rewards for achievements, each as often as its rules allow, and for scores.</summary>
internal sealed class AchievementModule : IServiceModule
{
    public void AddTo(ServiceRoutes routes)
    {
        Ledger.CreateTables(routes.State);
        Points.CreateTables(routes.State);
        routes.State.Upgrade(
            "achievements",
            $"CREATE TABLE achievement (user TEXT NOT NULL, id INTEGER NOT NULL, period INTEGER NOT NULL, PRIMARY KEY (user, id, period)) WITHOUT ROWID");
        Dictionary<int, AchievementRules> achievements =
            ServerTable.Read<Achievements>(routes.Options, "Achievements").Rules.ToDictionary(static rules => rules.ID);
        List<Payout> payouts = ServerTable.Read<Payouts>(routes.Options, "Payouts").Rows;

        routes.Add(new WebMethod(ServiceFamily.Achievement, "SetUserAchievementAndGetReward", call => Pay(call, ClaimRewards(call, achievements))));
        routes.Add(new WebMethod(ServiceFamily.Achievement, "ApplyPayout", call => Pay(call, GetPayoutRewards(call, payouts))));
        routes.Add(new WebMethod(ServiceFamily.Mission, "GetPayout", AuthenticationKind.Token, call =>
        {
            IEnumerable<AchievementReward> coins = GetPayoutRewards(call, payouts).Where(static reward => reward.PointTypeID == RewardType.Coins);
            return ServiceResponse.Xml(coins.Sum(static reward => reward.Amount ?? 0));
        }));
    }

    /// <summary>Pays rewards and returns them. Without rewards it returns an empty list, because the game can't handle an empty body.</summary>
    private static ServiceResponse Pay(WebCall call, List<AchievementReward> rewards) =>
        ServiceResponse.Xml(RewardPayer.Pay(call.State, call.User!.Value, rewards));

    /// <summary>Returns the rewards of an achievement and records them as paid; none if they were paid before in this period.</summary>
    private static List<AchievementReward> ClaimRewards(WebCall call, Dictionary<int, AchievementRules> achievements)
    {
        if (!achievements.TryGetValue(call.GetNumber("achievementID"), out AchievementRules? rules))
        {
            return [];
        }
        long period = rules.GetPeriod(call.Clock.GetUtcNow());
        bool isNew = call.State.Execute($"INSERT OR IGNORE INTO achievement VALUES ({call.User!.Value.ToString()}, {rules.ID}, {period})") > 0;
        return isNew ? rules.Rewards : [];
    }

    /// <summary>Returns the rewards of the highest payout whose score was reached.</summary>
    private static List<AchievementReward> GetPayoutRewards(WebCall call, List<Payout> payouts)
    {
        int points = call.GetNumber("points");
        string module = call.Find("ModuleName") ?? "";
        return payouts.Where(payout => payout.Module == module && payout.Points <= points).MaxBy(static payout => payout.Points)?.Rewards ?? [];
    }
}
