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
            $"""
            CREATE TABLE friend (
                user TEXT NOT NULL, other TEXT NOT NULL, status INTEGER NOT NULL, isBest INTEGER NOT NULL DEFAULT 0, since INTEGER NOT NULL,
                PRIMARY KEY (user, other)) WITHOUT ROWID
            """);
    }

    /// <summary>Returns all friends, requests and blocks of a player, except those of deleted accounts.</summary>
    public static List<Buddy> GetAll(StateStore state, Guid user) => state.Query(
        $"""
        SELECT other, status, isBest, since FROM friend JOIN child ON child.id = other
        WHERE user = {user.ToString()} AND NOT isDeleted ORDER BY since, number
        """,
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
    public static BuddyStatus? Find(StateStore state, Guid user, Guid otherUser) =>
        (BuddyStatus?)state.QueryValue<long?>($"SELECT status FROM friend WHERE user = {user.ToString()} AND other = {otherUser.ToString()}");

    /// <summary>
    /// Stores a friend request for both players. The other player's game finds it when it next loads its friends list; the reply is
    /// <see cref="Approve"/> or <see cref="Remove"/>.
    /// </summary>
    public static BuddyActionResult Add(StateStore state, Guid user, Guid otherUser, DateTimeOffset now)
    {
        BuddyStatus? otherStatus = Find(state, otherUser, user);
        BuddyActionResultType result =
            user == otherUser ? BuddyActionResultType.CannotAddSelf
            : Find(state, user, otherUser) is not null ? BuddyActionResultType.AlreadyInList
            : IsFull(state, user) ? BuddyActionResultType.BuddyListFull
            : otherStatus is null && IsFull(state, otherUser) ? BuddyActionResultType.FriendBuddyListFull
            : BuddyActionResultType.Success;
        var response = new BuddyActionResult { Result = result, BuddyUserID = otherUser.ToString() };
        if (result != BuddyActionResultType.Success)
        {
            return response;
        }
        // A player who has already added this one doesn't need to approve.
        response.Status = otherStatus == BuddyStatus.Approved ? BuddyStatus.Approved : BuddyStatus.PendingApprovalFromOther;
        SetStatus(state, user, otherUser, response.Status, now);
        if (otherStatus is null)
        {
            SetStatus(state, otherUser, user, BuddyStatus.PendingApprovalFromSelf, now);
        }
        return response;
    }

    /// <summary>Adds a friend without asking for approval.</summary>
    public static BuddyActionResult AddOneWay(StateStore state, Guid user, Guid otherUser, DateTimeOffset now)
    {
        BuddyActionResultType result =
            user == otherUser ? BuddyActionResultType.CannotAddSelf
            : Find(state, user, otherUser) is not null ? BuddyActionResultType.AlreadyInList
            : IsFull(state, user) ? BuddyActionResultType.BuddyListFull
            : BuddyActionResultType.Success;
        if (result == BuddyActionResultType.Success)
        {
            SetStatus(state, user, otherUser, BuddyStatus.Approved, now);
        }
        return new BuddyActionResult
        {
            Result = result,
            Status = result == BuddyActionResultType.Success ? BuddyStatus.Approved : BuddyStatus.Unknown,
            BuddyUserID = otherUser.ToString(),
        };
    }

    /// <summary>Accepts a request if both players have room for another friend. Returns whether they are friends now.</summary>
    public static bool Approve(StateStore state, Guid user, Guid otherUser, DateTimeOffset now)
    {
        BuddyStatus? ownStatus = Find(state, user, otherUser);
        if (ownStatus != BuddyStatus.PendingApprovalFromSelf || IsFull(state, user) || IsFull(state, otherUser))
        {
            return ownStatus == BuddyStatus.Approved;
        }
        SetStatus(state, user, otherUser, BuddyStatus.Approved, now);
        SetStatus(state, otherUser, user, BuddyStatus.Approved, now);
        return true;
    }

    /// <summary>Removes a friendship, a request or the player's own block. A block by the other player stays.</summary>
    public static void Remove(StateStore state, Guid user, Guid otherUser)
    {
        switch (Find(state, user, otherUser))
        {
            case null or BuddyStatus.BlockedByOther:
                break;
            case BuddyStatus.BlockedByBoth:
                ChangeStatus(state, user, otherUser, BuddyStatus.BlockedByOther);
                ChangeStatus(state, otherUser, user, BuddyStatus.BlockedBySelf);
                break;
            default:
                state.Execute(
                    $"""
                    DELETE FROM friend
                    WHERE (user = {user.ToString()} AND other = {otherUser.ToString()}) OR (user = {otherUser.ToString()} AND other = {user.ToString()})
                    """);
                break;
        }
    }

    public static void Block(StateStore state, Guid user, Guid otherUser, DateTimeOffset now)
    {
        bool isBoth = Find(state, user, otherUser) is BuddyStatus.BlockedByOther or BuddyStatus.BlockedByBoth;
        SetStatus(state, user, otherUser, isBoth ? BuddyStatus.BlockedByBoth : BuddyStatus.BlockedBySelf, now);
        SetStatus(state, otherUser, user, isBoth ? BuddyStatus.BlockedByBoth : BuddyStatus.BlockedByOther, now);
    }

    public static bool SetBestFriend(StateStore state, Guid user, Guid otherUser, bool isBest) => state.Execute(
        $"""
        UPDATE friend SET isBest = {isBest}
        WHERE user = {user.ToString()} AND other = {otherUser.ToString()} AND status = {(int)BuddyStatus.Approved}
        """) > 0;

    internal static void SetStatus(StateStore state, Guid user, Guid otherUser, BuddyStatus status, DateTimeOffset now) => state.Execute(
        $"""
        INSERT OR REPLACE INTO friend (user, other, status, since)
        VALUES ({user.ToString()}, {otherUser.ToString()}, {(int)status}, {now.ToUnixTimeSeconds()})
        """);

    /// <summary>Changes only the status, not the date or whether it is the best friend.</summary>
    private static void ChangeStatus(StateStore state, Guid user, Guid otherUser, BuddyStatus status) =>
        state.Execute($"UPDATE friend SET status = {(int)status} WHERE user = {user.ToString()} AND other = {otherUser.ToString()}");

    private static bool IsFull(StateStore state, Guid user)
    {
        int rank = Points.GetTotals(state, user).First(static points => points.PointTypeID == UserRankType.UserRank).RankID;
        return GetFriendIds(state, user).Count >= MaxFriendsAtFirstRank - 1 + rank;
    }
}
