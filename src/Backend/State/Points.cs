using Veltrix.Accounts;
using Veltrix.Achievement;

namespace Backend.State;

/// <summary>The points that users have collected, by type, and the ranks that these reach.</summary>
public static class Points
{
    private static readonly int[] DefaultPointTypes = [UserRankType.UserRank, UserRankType.SocialRank, UserRankType.PetRank];

    /// <summary>Creates the tables. The points needed for the ranks are content, so they are only kept while the state is open.</summary>
    public static void CreateTables(StateStore state)
    {
        state.Upgrade(
            "points",
            $"CREATE TABLE points (user TEXT NOT NULL, type INTEGER NOT NULL, total INTEGER NOT NULL, PRIMARY KEY (user, type)) WITHOUT ROWID");
        state.Execute($"CREATE TEMP TABLE IF NOT EXISTS rank (type INTEGER NOT NULL, value INTEGER NOT NULL)");
    }

    /// <summary>Adds points, or removes some if the amount is negative. The total stays between 0 and int.MaxValue.</summary>
    public static void Add(StateStore state, Guid user, int pointType, int amount) => state.Execute(
        $"""
        INSERT INTO points VALUES ({user.ToString()}, {pointType}, max({amount}, 0))
        ON CONFLICT DO UPDATE SET total = min(max(total + {amount}, 0), {int.MaxValue})
        """);

    /// <summary>Sets a total, unless it has not changed.</summary>
    internal static void Set(StateStore state, Guid user, int pointType, int total) => state.Execute(
        $"""
        INSERT INTO points VALUES ({user.ToString()}, {pointType}, {total})
        ON CONFLICT DO UPDATE SET total = excluded.total WHERE total != excluded.total
        """);

    internal static int GetTotal(StateStore state, Guid user, int pointType) =>
        state.QueryValue<int>($"SELECT total FROM points WHERE user = {user.ToString()} AND type = {pointType}");

    /// <summary>Returns a user's totals. Types whose ranks the game shows are included even if the total is 0.</summary>
    public static IReadOnlyList<UserAchievementInfo> GetTotals(StateStore state, Guid user)
    {
        Dictionary<int, int> totals = DefaultPointTypes.ToDictionary(static type => type, static _ => 0);
        foreach ((int type, int total) in state.Query(
            $"SELECT type, total FROM points WHERE user = {user.ToString()}", static row => (row.GetInt32(0), row.GetInt32(1))))
        {
            totals[type] = total;
        }
        return [.. totals.OrderBy(static pair => pair.Key).Select(pair => new UserAchievementInfo
        {
            UserID = user,
            AchievementPointTotal = pair.Value,
            PointTypeID = pair.Key,
            RankID = Math.Max(1, (int)state.QueryValue<long>($"SELECT count(*) FROM temp.rank WHERE type = {pair.Key} AND value <= {pair.Value}")),
        })];
    }

    /// <summary>Sets the points needed for each rank.</summary>
    internal static void SetRanks(StateStore state, IEnumerable<UserRank> ranks) => state.InTransaction(() =>
    {
        state.Execute($"DELETE FROM temp.rank");
        foreach (UserRank rank in ranks)
        {
            state.Execute($"INSERT INTO temp.rank VALUES ({rank.PointTypeID}, {rank.Value})");
        }
    });
}
