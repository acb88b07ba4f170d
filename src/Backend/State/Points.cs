using Veltrix.Accounts;
using Veltrix.Achievement;

namespace Backend.State;

/// <summary>The points that users have gathered, by type, and the ranks that they reach.</summary>
public static class Points
{
    private static readonly int[] AlwaysThere = [UserRankType.UserRank, UserRankType.SocialRank, UserRankType.PetRank];

    /// <summary>Makes the tables. What points a rank takes is content and lasts only as long as the store is open.</summary>
    public static void Prepare(StateStore state)
    {
        state.Upgrade(
            "points",
            $"CREATE TABLE points (user TEXT NOT NULL, type INTEGER NOT NULL, total INTEGER NOT NULL, PRIMARY KEY (user, type)) WITHOUT ROWID");
        state.Execute($"CREATE TEMP TABLE IF NOT EXISTS rank (type INTEGER NOT NULL, value INTEGER NOT NULL)");
    }

    /// <summary>Adds points, or takes some away; a total stays between 0 and the largest number that can be sent.</summary>
    public static void Add(StateStore state, Guid user, int pointType, int amount) => state.Execute(
        $"INSERT INTO points VALUES ({user.ToString()}, {pointType}, max({amount}, 0)) ON CONFLICT DO UPDATE SET total = min(max(total + {amount}, 0), {int.MaxValue})");

    /// <summary>Makes a total what it is to be.</summary>
    internal static void Set(StateStore state, Guid user, int pointType, int total) =>
        state.Execute($"INSERT INTO points VALUES ({user.ToString()}, {pointType}, {total}) ON CONFLICT DO UPDATE SET total = excluded.total WHERE total != excluded.total");

    internal static int TotalOf(StateStore state, Guid user, int pointType) =>
        state.Value<int>($"SELECT total FROM points WHERE user = {user.ToString()} AND type = {pointType}");

    /// <summary>A user's totals. Those whose ranks the game shows are there even when they are 0.</summary>
    public static IReadOnlyList<UserAchievementInfo> Of(StateStore state, Guid user)
    {
        Dictionary<int, int> totals = AlwaysThere.ToDictionary(static type => type, static _ => 0);
        foreach ((int type, int total) in state.Query($"SELECT type, total FROM points WHERE user = {user.ToString()}", static row => (row.GetInt32(0), row.GetInt32(1))))
        {
            totals[type] = total;
        }
        return [.. totals.OrderBy(static pair => pair.Key).Select(pair => new UserAchievementInfo
        {
            UserID = user,
            AchievementPointTotal = pair.Value,
            PointTypeID = pair.Key,
            RankID = Math.Max(1, (int)state.Value<long>($"SELECT count(*) FROM temp.rank WHERE type = {pair.Key} AND value <= {pair.Value}")),
        })];
    }

    /// <summary>Tells from how many points on the ranks are reached.</summary>
    internal static void SetRanks(StateStore state, IEnumerable<UserRank> ranks) => state.InTransaction(() =>
    {
        state.Execute($"DELETE FROM temp.rank");
        foreach (UserRank rank in ranks)
        {
            state.Execute($"INSERT INTO temp.rank VALUES ({rank.PointTypeID}, {rank.Value})");
        }
    });
}
