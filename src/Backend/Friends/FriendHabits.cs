using System.Xml.Serialization;
using Backend.Accounts;
using Backend.State;
using Veltrix.Friends;
using Veltrix.Message;

namespace Backend.Friends;

/// <summary>How the invented players take to friends; the table is "Friends" in "content/server".</summary>
[XmlRoot("Friends")]
public sealed class FriendHabits
{
    [XmlElement("Player")]
    public List<FriendHabit> Players = [];

    /// <summary>Makes the invented players known to each other as far as they are.</summary>
    internal void Prepare(StateStore state) => state.InTransaction(() =>
    {
        state.Upgrade("friendGreetings", $"CREATE TABLE friendGreeting (user TEXT PRIMARY KEY) WITHOUT ROWID");
        foreach (FriendHabit popular in Players.Where(static player => player.Habit == FriendHabitKind.KnowsEverybody))
        {
            foreach (FriendHabit other in Players.Where(other => other != popular && Friendships.Find(state, popular.ID, other.ID) is null))
            {
                Friendships.Set(state, popular.ID, other.ID, BuddyStatus.Approved, DateTimeOffset.UnixEpoch);
                Friendships.Set(state, other.ID, popular.ID, BuddyStatus.Approved, DateTimeOffset.UnixEpoch);
            }
        }
    });

    /// <summary>Lets the invented players do what they have had time for since a player last looked.</summary>
    internal void CatchUp(StateStore state, Guid user, DateTimeOffset now)
    {
        if (AccountAccess.NameOf(state, user).Length > 0 && state.Execute($"INSERT OR IGNORE INTO friendGreeting VALUES ({user.ToString()})") > 0)
        {
            Greet(state, user, now);
        }
        foreach (Buddy asked in Friendships.Of(state, user).Where(static buddy => buddy.Status == BuddyStatus.PendingApprovalFromOther))
        {
            var other = Guid.Parse(asked.UserID);
            // Who asked while the clock was ahead doesn't wait until then.
            if (Players.Find(player => player.ID == other) is not { } habit || Math.Abs((now.UtcDateTime - asked.CreateDate).TotalMinutes) < habit.Minutes)
            {
                continue;
            }
            if (habit.Habit == FriendHabitKind.Refuses)
            {
                Friendships.Remove(state, other, user);
            }
            else
            {
                Friendships.Approve(state, other, user, now);
            }
        }
    }

    /// <summary>What a player's invented friends have posted, one a day.</summary>
    internal Message[] PostsFor(StateStore state, Guid user, DateTimeOffset now) =>
        [.. from friend in Friendships.Of(state, user)
            where friend.Status == BuddyStatus.Approved
            let place = Players.FindIndex(player => player.ID.ToString() == friend.UserID)
            where place >= 0 && Players[place].Post.Length > 0
            select new Message
            {
                MessageID = place + 1,
                Creator = friend.UserID,
                Content = Players[place].Post,
                CreateTime = now.UtcDateTime.Date.AddMinutes(-place),
            }];

    /// <summary>A new player finds a friend, and somebody who wants to be one.</summary>
    private void Greet(StateStore state, Guid user, DateTimeOffset now)
    {
        foreach (FriendHabit player in Players.Where(player => Friendships.Find(state, user, player.ID) is null))
        {
            if (player.Habit == FriendHabitKind.Befriended)
            {
                Friendships.Set(state, player.ID, user, BuddyStatus.Approved, now);
                Friendships.Set(state, user, player.ID, BuddyStatus.Approved, now);
            }
            else if (player.Habit == FriendHabitKind.Asks)
            {
                Friendships.Add(state, player.ID, user, now);
            }
        }
    }
}

/// <summary>An invented player and friends.</summary>
public sealed class FriendHabit
{
    [XmlAttribute]
    public Guid ID;

    /// <summary>What players type to become friends.</summary>
    [XmlAttribute]
    public string Code = "";

    [XmlAttribute]
    public FriendHabitKind Habit;

    /// <summary>How long the player thinks about a request.</summary>
    [XmlAttribute]
    public int Minutes = 60;

    /// <summary>What friends can read.</summary>
    [XmlAttribute]
    public string Post = "";
}

public enum FriendHabitKind
{
    Accepts,

    /// <summary>Is every new player's friend.</summary>
    Befriended,

    /// <summary>Asks every new player.</summary>
    Asks,

    Refuses,

    /// <summary>Is the friend of all invented players, and has no room for more.</summary>
    KnowsEverybody,
}
