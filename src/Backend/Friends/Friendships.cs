using Backend.Accounts;
using Backend.State;
using Veltrix.Accounts;
using Veltrix.Friends;

namespace Backend.Friends;

/// <summary>
/// Who knows whom. Each of two players has a row of its own, which tells how the friendship stands for that player; one who has
/// added another without being asked for leave is the only one with a row.
/// </summary>
internal static class Friendships
{
    /// <summary>How many friends a player of the first rank may have. With each further rank it is one more; the game reckons alike.</summary>
    public const int FirstCap = 15;

    public static void Prepare(StateStore state)
    {
        AccountAccess.Prepare(state);
        Points.Prepare(state);
        state.Upgrade(
            "friends",
            $"CREATE TABLE friend (user TEXT NOT NULL, other TEXT NOT NULL, status INTEGER NOT NULL, isBest INTEGER NOT NULL DEFAULT 0, since INTEGER NOT NULL, PRIMARY KEY (user, other)) WITHOUT ROWID");
    }

    /// <summary>All whom a player knows, but for those whose accounts are gone.</summary>
    public static List<Buddy> Of(StateStore state, Guid user) => state.Query(
        $"SELECT other, status, isBest, since FROM friend JOIN child ON child.id = other WHERE user = {user.ToString()} AND NOT isDeleted ORDER BY since, number",
        row => new Buddy
        {
            UserID = row.GetString(0),
            DisplayName = AccountAccess.NameOf(state, Guid.Parse(row.GetString(0))),
            Status = (BuddyStatus)row.GetInt32(1),
            BestBuddy = row.GetBoolean(2),
            CreateDate = DateTimeOffset.FromUnixTimeSeconds(row.GetInt64(3)).UtcDateTime,
        });

    /// <summary>The friends alone: neither requests nor blocked players.</summary>
    public static List<Guid> FriendsOf(StateStore state, Guid user) => state.Query(
        $"SELECT other FROM friend JOIN child ON child.id = other WHERE user = {user.ToString()} AND status = {(int)BuddyStatus.Approved} AND NOT isDeleted",
        static row => Guid.Parse(row.GetString(0)));

    /// <summary>How a friendship stands for a player; none when there is none.</summary>
    public static BuddyStatus? Find(StateStore state, Guid user, Guid other) =>
        (BuddyStatus?)state.Value<long?>($"SELECT status FROM friend WHERE user = {user.ToString()} AND other = {other.ToString()}");

    public static BuddyActionResult Add(StateStore state, Guid user, Guid other, DateTimeOffset now)
    {
        BuddyStatus? theirs = Find(state, other, user);
        BuddyActionResultType result =
            user == other ? BuddyActionResultType.CannotAddSelf
            : Find(state, user, other) is not null ? BuddyActionResultType.AlreadyInList
            : IsFull(state, user) ? BuddyActionResultType.BuddyListFull
            : theirs is null && IsFull(state, other) ? BuddyActionResultType.FriendBuddyListFull
            : BuddyActionResultType.Success;
        var answer = new BuddyActionResult { Result = result, BuddyUserID = other.ToString() };
        if (result != BuddyActionResultType.Success)
        {
            return answer;
        }
        // Whoever has added the player already has nothing to decide.
        answer.Status = theirs == BuddyStatus.Approved ? BuddyStatus.Approved : BuddyStatus.PendingApprovalFromOther;
        Set(state, user, other, answer.Status, now);
        if (theirs is null)
        {
            Set(state, other, user, BuddyStatus.PendingApprovalFromSelf, now);
        }
        return answer;
    }

    /// <summary>Adds somebody who is not asked.</summary>
    public static BuddyActionResult AddOneWay(StateStore state, Guid user, Guid other, DateTimeOffset now)
    {
        BuddyActionResultType result =
            user == other ? BuddyActionResultType.CannotAddSelf
            : Find(state, user, other) is not null ? BuddyActionResultType.AlreadyInList
            : IsFull(state, user) ? BuddyActionResultType.BuddyListFull
            : BuddyActionResultType.Success;
        if (result == BuddyActionResultType.Success)
        {
            Set(state, user, other, BuddyStatus.Approved, now);
        }
        return new BuddyActionResult { Result = result, Status = result == BuddyActionResultType.Success ? BuddyStatus.Approved : BuddyStatus.Unknown, BuddyUserID = other.ToString() };
    }

    /// <summary>Accepts a request, if both have room for another friend.</summary>
    public static bool Approve(StateStore state, Guid user, Guid other, DateTimeOffset now)
    {
        BuddyStatus? mine = Find(state, user, other);
        if (mine != BuddyStatus.PendingApprovalFromSelf || IsFull(state, user) || IsFull(state, other))
        {
            return mine == BuddyStatus.Approved;
        }
        Set(state, user, other, BuddyStatus.Approved, now);
        Set(state, other, user, BuddyStatus.Approved, now);
        return true;
    }

    /// <summary>Ends what is between two players, but for the other's block.</summary>
    public static void Remove(StateStore state, Guid user, Guid other)
    {
        switch (Find(state, user, other))
        {
            case null or BuddyStatus.BlockedByOther:
                break;
            case BuddyStatus.BlockedByBoth:
                Change(state, user, other, BuddyStatus.BlockedByOther);
                Change(state, other, user, BuddyStatus.BlockedBySelf);
                break;
            default:
                state.Execute($"DELETE FROM friend WHERE (user = {user.ToString()} AND other = {other.ToString()}) OR (user = {other.ToString()} AND other = {user.ToString()})");
                break;
        }
    }

    public static void Block(StateStore state, Guid user, Guid other, DateTimeOffset now)
    {
        bool isBoth = Find(state, user, other) is BuddyStatus.BlockedByOther or BuddyStatus.BlockedByBoth;
        Set(state, user, other, isBoth ? BuddyStatus.BlockedByBoth : BuddyStatus.BlockedBySelf, now);
        Set(state, other, user, isBoth ? BuddyStatus.BlockedByBoth : BuddyStatus.BlockedByOther, now);
    }

    public static bool SetBest(StateStore state, Guid user, Guid other, bool isBest) =>
        state.Execute($"UPDATE friend SET isBest = {isBest} WHERE user = {user.ToString()} AND other = {other.ToString()} AND status = {(int)BuddyStatus.Approved}") > 0;

    internal static void Set(StateStore state, Guid user, Guid other, BuddyStatus status, DateTimeOffset now) => state.Execute(
        $"INSERT OR REPLACE INTO friend (user, other, status, since) VALUES ({user.ToString()}, {other.ToString()}, {(int)status}, {now.ToUnixTimeSeconds()})");

    private static void Change(StateStore state, Guid user, Guid other, BuddyStatus status) =>
        state.Execute($"UPDATE friend SET status = {(int)status} WHERE user = {user.ToString()} AND other = {other.ToString()}");

    private static bool IsFull(StateStore state, Guid user) =>
        FriendsOf(state, user).Count >= FirstCap - 1 + Points.Of(state, user).First(static points => points.PointTypeID == UserRankType.UserRank).RankID;
}
