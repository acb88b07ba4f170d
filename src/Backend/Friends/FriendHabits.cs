using System.Xml.Serialization;
using Backend.Accounts;
using Backend.State;
using Veltrix.Friends;
using Veltrix.Message;

namespace Backend.Friends;

/// <summary>How the invented players behave towards friends, read from the table "Friends" in "content/server".</summary>
[XmlRoot("Friends")]
public sealed class FriendHabits
{
    [XmlElement("Player")]
    public List<FriendHabit> Players = [];

    /// <summary>Creates the friendships between the invented players.</summary>
    internal void CreateFriendships(StateStore state) => state.InTransaction(() =>
    {
        state.Upgrade("friendGreetings", $"CREATE TABLE friendGreeting (user TEXT PRIMARY KEY) WITHOUT ROWID");
        foreach (FriendHabit popular in Players.Where(static player => player.Habit == FriendHabitKind.KnowsEverybody))
        {
            foreach (FriendHabit otherPlayer in Players.Where(player => player != popular && Friendships.Find(state, popular.ID, player.ID) is null))
            {
                Friendships.SetStatus(state, popular.ID, otherPlayer.ID, BuddyStatus.Approved, DateTimeOffset.UnixEpoch);
                Friendships.SetStatus(state, otherPlayer.ID, popular.ID, BuddyStatus.Approved, DateTimeOffset.UnixEpoch);
            }
        }
    });

    /// <summary>
    /// Does what the invented players would have done since the player last loaded the friends list: greet a new player and answer friend
    /// requests.
    /// </summary>
    internal void CatchUp(StateStore state, Guid user, DateTimeOffset now)
    {
        if (AccountAccess.GetDisplayName(state, user).Length > 0 && state.Execute($"INSERT OR IGNORE INTO friendGreeting VALUES ({user.ToString()})") > 0)
        {
            AddFirstFriends(state, user, now);
        }
        foreach (Buddy request in Friendships.GetAll(state, user).Where(static buddy => buddy.Status == BuddyStatus.PendingApprovalFromOther))
        {
            var otherPlayer = Guid.Parse(request.UserID);
            // A request sent while the clock was ahead is dated in the future; the difference counts in both directions.
            if (Players.Find(player => player.ID == otherPlayer) is not { } habit
                || Math.Abs((now.UtcDateTime - request.CreateDate).TotalMinutes) < habit.Minutes)
            {
                continue;
            }
            if (habit.Habit == FriendHabitKind.Refuses)
            {
                Friendships.Remove(state, otherPlayer, user);
            }
            else
            {
                Friendships.Approve(state, otherPlayer, user, now);
            }
        }
    }

    /// <summary>Returns today's posts of a player's invented friends, one for each.</summary>
    internal Message[] GetPosts(StateStore state, Guid user, DateTimeOffset now) =>
        [.. from friend in Friendships.GetAll(state, user)
            where friend.Status == BuddyStatus.Approved
            let index = Players.FindIndex(player => player.ID.ToString() == friend.UserID)
            where index >= 0 && Players[index].Post.Length > 0
            select new Message
            {
                MessageID = index + 1,
                Creator = friend.UserID,
                Content = Players[index].Post,
                CreateTime = now.UtcDateTime.Date.AddMinutes(-index),
            }];

    /// <summary>Gives a new player a first friend and a first friend request.</summary>
    private void AddFirstFriends(StateStore state, Guid user, DateTimeOffset now)
    {
        foreach (FriendHabit player in Players.Where(player => Friendships.Find(state, user, player.ID) is null))
        {
            if (player.Habit == FriendHabitKind.Befriended)
            {
                Friendships.SetStatus(state, player.ID, user, BuddyStatus.Approved, now);
                Friendships.SetStatus(state, user, player.ID, BuddyStatus.Approved, now);
            }
            else if (player.Habit == FriendHabitKind.Asks)
            {
                Friendships.Add(state, player.ID, user, now);
            }
        }
    }
}

/// <summary>How an invented player behaves towards friends.</summary>
public sealed class FriendHabit
{
    [XmlAttribute]
    public Guid ID;

    /// <summary>The friend code that players enter to add this player.</summary>
    [XmlAttribute]
    public string Code = "";

    [XmlAttribute]
    public FriendHabitKind Habit;

    /// <summary>The minutes until the player answers a friend request.</summary>
    [XmlAttribute]
    public int Minutes = 60;

    /// <summary>The text that the player's friends can read.</summary>
    [XmlAttribute]
    public string Post = "";
}

public enum FriendHabitKind
{
    Accepts,

    /// <summary>Is a friend of every new player.</summary>
    Befriended,

    /// <summary>Sends every new player a friend request.</summary>
    Asks,

    Refuses,

    /// <summary>Is a friend of all other invented players, and has no room for more.</summary>
    KnowsEverybody,
}
