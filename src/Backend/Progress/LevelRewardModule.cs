using System.Xml.Serialization;
using Backend.Content;
using Backend.Services;
using Backend.State;
using Veltrix.Accounts;
using Veltrix.Achievement;
using Veltrix.Currency;
using Veltrix.Items;

namespace Backend.Progress;

/// <summary>The table of what levels give.</summary>
public sealed class LevelRewards
{
    [XmlElement("LevelReward")]
    public List<LevelReward> Rows = [];
}

/// <summary>What a level gives on one occasion.</summary>
public sealed class LevelReward : ApplyRewardsRequest
{
    [XmlElement("ARS")]
    public List<AchievementReward> Rewards = [];
}

/// <summary>The table of what a player gets for reaching a rank.</summary>
public sealed class RankGifts
{
    [XmlElement("RankGift")]
    public List<RankGift> Rows = [];
}

/// <summary>What comes with a rank: items, which the game shows after the level's own rewards.</summary>
public sealed class RankGift
{
    [XmlAttribute]
    public int Rank;

    [XmlElement("AR")]
    public List<AchievementReward> Rewards = [];
}

/// <summary>Pays for levels. Whether one was won for the first time is known here, whatever the game says.</summary>
internal sealed class LevelRewardModule : IServiceModule
{
    public void AddTo(ServiceRoutes routes)
    {
        Ledger.Prepare(routes.State);
        Points.Prepare(routes.State);
        routes.State.Upgrade(
            "levels",
            $"CREATE TABLE wonLevel (user TEXT NOT NULL, land INTEGER NOT NULL, difficulty INTEGER NOT NULL, level INTEGER NOT NULL, PRIMARY KEY (user, land, difficulty, level)) WITHOUT ROWID");
        routes.State.Upgrade("rankGifts", $"CREATE TABLE paidRank (user TEXT PRIMARY KEY, rank INTEGER NOT NULL) WITHOUT ROWID");
        List<RankGift> gifts = ServerTable.Read<RankGifts>(routes.Options, "RankGifts").Rows;
        Dictionary<(int Land, int Difficulty, int Level, LevelRewardType Occasion), List<AchievementReward>> table = ServerTable.Read<LevelRewards>(routes.Options, "LevelRewards").Rows
            .ToDictionary(static row => (row.GameID, row.LevelDifficultyID, row.LevelID, row.LevelRewardType), static row => row.Rewards);

        routes.Add(new WebMethod(ServiceFamily.ContentV2, "ApplyRewards", call =>
        {
            Guid user = call.User!.Value;
            ApplyRewardsRequest played = call.GetRecord<ApplyRewardsRequest>("request");
            var answer = new ApplyRewardsResponse { Status = Status.InvalidGameMetaData, UserID = user };
            if (table.ContainsKey((played.GameID, played.LevelDifficultyID, played.LevelID, LevelRewardType.FirstTime))
                && table.TryGetValue((played.GameID, played.LevelDifficultyID, played.LevelID, OccasionOf(call.State, user, played)), out List<AchievementReward>? rewards))
            {
                answer.Status = Status.Success;
                answer.AchievementRewards = RewardPayer.Pay(call.State, user, rewards);
                if (played.LevelRewardType != LevelRewardType.LevelFailure)
                {
                    answer.AchievementRewards = [.. answer.AchievementRewards, .. PayRanks(call.State, user, gifts)];
                }
                (int coins, int gems) = Ledger.Balance(call.State, user);
                answer.CommonInventoryResponse = new CommonInventoryResponse { Success = true, UserGameCurrency = new UserGameCurrency(coins, gems) { UserID = user } };
            }
            return WebAnswer.Xml(answer);
        }));
    }

    /// <summary>Pays for all ranks that were reached since the last victory, also by other ways.</summary>
    private static AchievementReward[] PayRanks(StateStore state, Guid user, List<RankGift> gifts)
    {
        int paid = state.Value<int>($"SELECT rank FROM paidRank WHERE user = {user.ToString()}");
        int reached = Points.Of(state, user).First(static total => total.PointTypeID == UserRankType.UserRank).RankID;
        if (reached <= paid)
        {
            return [];
        }
        state.Execute($"INSERT OR REPLACE INTO paidRank VALUES ({user.ToString()}, {reached})");
        return RewardPayer.Pay(state, user, [.. gifts.Where(gift => gift.Rank > paid && gift.Rank <= reached).SelectMany(static gift => gift.Rewards)]);
    }

    private static LevelRewardType OccasionOf(StateStore state, Guid user, ApplyRewardsRequest played)
    {
        if (played.LevelRewardType is not (LevelRewardType.FirstTime or LevelRewardType.LevelCompletion))
        {
            return played.LevelRewardType;
        }
        bool isNew = state.Execute($"INSERT OR IGNORE INTO wonLevel VALUES ({user.ToString()}, {played.GameID}, {played.LevelDifficultyID}, {played.LevelID})") > 0;
        return isNew ? LevelRewardType.FirstTime : LevelRewardType.LevelCompletion;
    }
}
