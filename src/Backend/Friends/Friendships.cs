using Backend.Accounts;
using Backend.State;
using Veltrix.Accounts;
using Veltrix.Friends;

namespace Backend.Friends;

/// <summary>
/// The friendships between players. Each of two players has a row of its own with the friendship's status from that player's side. If
/// a player was added without being asked, only the other one has a row.
/// </summary>
internal static class Friendships
{
    /// <summary>The maximum number of friends at the first rank. Each further rank allows one more; the game calculates the same limit.</summary>
    public const int MaxFriendsAtFirstRank = 15;

    public static void CreateTables(StateStore state)
    {
        AccountAccess.CreateTables(state);
        Points.CreateTables(state);
        state.Upgrade(
            "friends",
            $"CREATE TABLE friend (user TEXT NOT NULL, other TEXT NOT NULL, status INTEGER NOT NULL, isBest INTEGER NOT NULL DEFAULT 0, since INTEGER NOT NULL, PRIMARY KEY (user, other)) WITHOUT ROWID");
    }

    /// <summary>Returns all friends, requests and blocks of a player, except those of deleted accounts.</summary>
    public static List<Buddy> GetAll(StateStore state, Guid user) => state.Query(
        $"SELECT other, status, isBest, since FROM friend JOIN child ON child.id = other WHERE user = {user.ToString()} AND NOT isDeleted ORDER BY since, number",
        row => new Buddy
        {
            UserID = row.GetString(0),
            DisplayName = AccountAccess.GetDisplayName(state, Guid.Parse(row.GetString(0))),
            Status = (BuddyStatus)row.GetInt32(1),
            BestBuddy = row.GetBoolean(2),
            CreateDate = DateTimeOffset.FromUnixTimeSeconds(row.GetInt64(3)).UtcDateTime,
        });

    /// <summary>Returns only the accepted friends, without requests and blocked players.</summary>
    public static List<Guid> GetFriendIds(StateStore state, Guid user) => state.Query(
        $"SELECT other FROM friend JOIN child ON child.id = other WHERE user = {user.ToString()} AND status = {(int)BuddyStatus.Approved} AND NOT isDeleted",
        static row => Guid.Parse(row.GetString(0)));

    /// <summary>Returns the friendship's status from the player's side, or null if there is none.</summary>
    public static BuddyStatus? Find(StateStore state, Guid user, Guid other) =>
        (BuddyStatus?)state.Value<long?>($"SELECT status FROM friend WHERE user = {user.ToString()} AND other = {other.ToString()}");

    /// <summary>
    /// Stores a friend request for both players. The other player's game finds it when it next loads its friends list; the reply is
    /// <see cref="Approve"/> or <see cref="Remove"/>.
    /// </summary>
    public static BuddyActionResult Add(StateStore state, Guid user, Guid other, DateTimeOffset now)
    {
        BuddyStatus? otherStatus = Find(state, other, user);
        BuddyActionResultType result =
            user == other ? BuddyActionResultType.CannotAddSelf
            : Find(state, user, other) is not null ? BuddyActionResultType.AlreadyInList
            : IsFull(state, user) ? BuddyActionResultType.BuddyListFull
            : otherStatus is null && IsFull(state, other) ? BuddyActionResultType.FriendBuddyListFull
            : BuddyActionResultType.Success;
        var response = new BuddyActionResult { Result = result, BuddyUserID = other.ToString() };
        if (result != BuddyActionResultType.Success)
        {
            return response;
        }
        // A player who has already added this one doesn't need to approve.
        response.Status = otherStatus == BuddyStatus.Approved ? BuddyStatus.Approved : BuddyStatus.PendingApprovalFromOther;
        Set(state, user, other, response.Status, now);
        if (otherStatus is null)
        {
            Set(state, other, user, BuddyStatus.PendingApprovalFromSelf, now);
        }
        return response;
    }

    /// <summary>Adds a friend without asking for approval.</summary>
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

    /// <summary>Accepts a request if both players have room for another friend. Returns whether they are friends now.</summary>
    public static bool Approve(StateStore state, Guid user, Guid other, DateTimeOffset now)
    {
        BuddyStatus? ownStatus = Find(state, user, other);
        if (ownStatus != BuddyStatus.PendingApprovalFromSelf || IsFull(state, user) || IsFull(state, other))
        {
            return ownStatus == BuddyStatus.Approved;
        }
        Set(state, user, other, BuddyStatus.Approved, now);
        Set(state, other, user, BuddyStatus.Approved, now);
        return true;
    }

    /// <summary>Removes a friendship, a request or the player's own block. A block by the other player stays.</summary>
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

    public static bool SetBestFriend(StateStore state, Guid user, Guid other, bool isBest) =>
        state.Execute($"UPDATE friend SET isBest = {isBest} WHERE user = {user.ToString()} AND other = {other.ToString()} AND status = {(int)BuddyStatus.Approved}") > 0;

    internal static void Set(StateStore state, Guid user, Guid other, BuddyStatus status, DateTimeOffset now) => state.Execute(
        $"INSERT OR REPLACE INTO friend (user, other, status, since) VALUES ({user.ToString()}, {other.ToString()}, {(int)status}, {now.ToUnixTimeSeconds()})");

    private static void Change(StateStore state, Guid user, Guid other, BuddyStatus status) =>
        state.Execute($"UPDATE friend SET status = {(int)status} WHERE user = {user.ToString()} AND other = {other.ToString()}");

    private static bool IsFull(StateStore state, Guid user) =>
        GetFriendIds(state, user).Count >= MaxFriendsAtFirstRank - 1 + Points.GetTotals(state, user).First(static points => points.PointTypeID == UserRankType.UserRank).RankID;
}
