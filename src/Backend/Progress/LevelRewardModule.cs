/*
 * Pays a player for the outcome of a level and for the ranks reached since the last payment. AddTo
 * prepares the tables, reads both reward tables once and registers ApplyRewards, whose handler
 * looks up a row by game, difficulty, level and occasion. The occasion comes from GetRewardType,
 * which replaces what the game claims about a victory with what wonLevel shows. The level's
 * rewards are paid before PayRanks looks at the rank, so points earned by the level can bring a
 * rank gift in the same call. The balance is read last and so includes both payments.
 */
using System.Xml.Serialization;
using Backend.Content;
using Backend.Services;
using Backend.State;
using Veltrix.Accounts;
using Veltrix.Achievement;
using Veltrix.Currency;
using Veltrix.Items;

namespace Backend.Progress;

/// <summary>The table of rewards for levels.</summary>
public sealed class LevelRewards
{
    [XmlElement("LevelReward")]
    public List<LevelReward> Rows = [];
}

/// <summary>The rewards of a level for one outcome, such as the first victory.</summary>
public sealed class LevelReward : ApplyRewardsRequest
{
    /// <summary>
    /// These are looked up by the GameID, LevelDifficultyID, LevelID and LevelRewardType inherited
    /// from the request type, so a table row and a request share the same key fields.
    /// </summary>
    [XmlElement("ARS")]
    public List<AchievementReward> Rewards = [];
}

/// <summary>The table of gifts for reaching ranks.</summary>
public sealed class RankGifts
{
    [XmlElement("RankGift")]
    public List<RankGift> Rows = [];
}

/// <summary>The items that a player gets for reaching a rank. The game shows them after the level's own rewards.</summary>
public sealed class RankGift
{
    /// <summary>
    /// The gift is paid when this lies above the last paid rank and not above the current one.
    /// </summary>
    [XmlAttribute]
    public int Rank;

    [XmlElement("AR")]
    public List<AchievementReward> Rewards = [];
}

/// <summary>Pays the rewards for levels. The backend itself records first victories and doesn't rely on what the game reports.</summary>
internal sealed class LevelRewardModule : IServiceModule
{
    public void AddTo(ServiceRoutes routes)
    {
        Ledger.CreateTables(routes.State);
        Points.CreateTables(routes.State);
        routes.State.Upgrade(
            "levels",
            $"""
            CREATE TABLE wonLevel (
                user TEXT NOT NULL, land INTEGER NOT NULL, difficulty INTEGER NOT NULL, level INTEGER NOT NULL,
                PRIMARY KEY (user, land, difficulty, level)) WITHOUT ROWID
            """);
        routes.State.Upgrade("rankGifts", $"CREATE TABLE paidRank (user TEXT PRIMARY KEY, rank INTEGER NOT NULL) WITHOUT ROWID");
        List<RankGift> gifts = ServerTable.Read<RankGifts>(routes.Options, "RankGifts").Rows;
        // ToDictionary throws if two rows have the same four-part key, so a duplicate in the table
        // stops the start instead of silently hiding one row.
        Dictionary<(int Land, int Difficulty, int Level, LevelRewardType Occasion), List<AchievementReward>> table =
            ServerTable.Read<LevelRewards>(routes.Options, "LevelRewards").Rows
                .ToDictionary(static row => (row.GameID, row.LevelDifficultyID, row.LevelID, row.LevelRewardType), static row => row.Rewards);

        routes.Add(new WebMethod(ServiceFamily.ContentV2, "ApplyRewards", call =>
        {
            Guid user = call.User!.Value;
            ApplyRewardsRequest request = call.GetRecord<ApplyRewardsRequest>("request");
            var response = new ApplyRewardsResponse { Status = Status.InvalidGameMetaData, UserID = user };
            // The FirstTime row serves as proof that the level exists. It is tested first because
            // GetRewardType can write to wonLevel, and an unknown level must not be recorded as
            // won. If this row or the one for the actual occasion is missing, nothing is paid and
            // the status stays InvalidGameMetaData.
            if (table.ContainsKey((request.GameID, request.LevelDifficultyID, request.LevelID, LevelRewardType.FirstTime))
                && table.TryGetValue(
                    (request.GameID, request.LevelDifficultyID, request.LevelID, GetRewardType(call.State, user, request)),
                    out List<AchievementReward>? rewards))
            {
                response.Status = Status.Success;
                response.AchievementRewards = RewardPayer.Pay(call.State, user, rewards);
                // A failure can still earn points. A rank reached that way stays unpaid, because
                // paidRank is left alone, and its gift comes with the next outcome that isn't a
                // failure.
                if (request.LevelRewardType != LevelRewardType.LevelFailure)
                {
                    response.AchievementRewards = [.. response.AchievementRewards, .. PayRanks(call.State, user, gifts)];
                }
                (int coins, int gems) = Ledger.GetBalance(call.State, user);
                response.CommonInventoryResponse = new CommonInventoryResponse
                {
                    Success = true,
                    UserGameCurrency = new UserGameCurrency(coins, gems) { UserID = user },
                };
            }
            return ServiceResponse.Xml(response);
        }));
    }

    /// <summary>Pays the gifts for all ranks reached since the last victory, including those reached by other means than levels.</summary>
    private static AchievementReward[] PayRanks(StateStore state, Guid user, List<RankGift> gifts)
    {
        // With 3 as the last paid rank and 5 as the current one, the gifts for ranks 4 and 5 are
        // paid and 5 is stored.
        int lastPaidRank = state.QueryValue<int>($"SELECT rank FROM paidRank WHERE user = {user.ToString()}");
        int currentRank = Points.GetTotals(state, user).First(static total => total.PointTypeID == UserRankType.UserRank).RankID;
        if (currentRank <= lastPaidRank)
        {
            return [];
        }
        // The row only ever rises, because lower or equal ranks have returned above. A player
        // whose rank falls and climbs again gets no gift twice.
        state.Execute($"INSERT OR REPLACE INTO paidRank VALUES ({user.ToString()}, {currentRank})");
        return RewardPayer.Pay(
            state, user, [.. gifts.Where(gift => gift.Rank > lastPaidRank && gift.Rank <= currentRank).SelectMany(static gift => gift.Rewards)]);
    }

    /// <summary>
    /// Decides which row of the table applies, and records the victory as a side effect, so it must
    /// run just once for each request.
    /// </summary>
    private static LevelRewardType GetRewardType(StateStore state, Guid user, ApplyRewardsRequest request)
    {
        // Only the two kinds of victory are checked against wonLevel. Other outcomes pass through
        // unchanged and record nothing.
        if (request.LevelRewardType is not (LevelRewardType.FirstTime or LevelRewardType.LevelCompletion))
        {
            return request.LevelRewardType;
        }
        // The insert is ignored if the key exists, so testing and recording are one statement. The
        // first victory at a level changes a row and gives FirstTime; the second changes none and
        // gives LevelCompletion, even if the game reports FirstTime again.
        bool isNew =
            state.Execute($"INSERT OR IGNORE INTO wonLevel VALUES ({user.ToString()}, {request.GameID}, {request.LevelDifficultyID}, {request.LevelID})") > 0;
        return isNew ? LevelRewardType.FirstTime : LevelRewardType.LevelCompletion;
    }
}
