using Backend.Accounts;
using Backend.Content;
using Backend.Friends;
using Backend.Services;
using Backend.State;
using Veltrix.Accounts;

namespace Backend.Progress;

/// <summary>
/// Creates the invented players. What they do is in <see cref="FriendHabits"/> (friends), <see cref="MatchModule"/> (allies) and <see
/// cref="ScoreBoard"/> (rivals).
/// </summary>
internal static class InventedPlayers
{
    /// <summary>The group of key-value pairs of a player that everyone may read.</summary>
    private const int SharedGroup = 3;

    /// <summary>Reads the table of invented players and creates or updates their accounts. Only what differs from the last start is written.</summary>
    public static IReadOnlyList<SuggestFriendListResult> CreateAccounts(ServiceRoutes routes)
    {
        StateStore state = routes.State;
        List<SuggestFriendListResult> players = routes.Players;
        List<FriendHabit> habits = ServerTable.Read<FriendHabits>(routes.Options, "Friends").Players;
        List<SampleFigure> figures = ServerTable.Read<SampleFigures>(routes.Options, "Figures").Players;
        AvatarModule.CreateTables(state);
        PairStore.CreateTables(state);
        Points.CreateTables(state);
        state.InTransaction(() =>
        {
            foreach (SuggestFriendListResult player in players)
            {
                string code = habits.Find(habit => habit.ID == player.userId)?.Code ?? player.userId.ToString();
                InventedPlayerAccounts.Add(state, player.userId, player.userDisplayName, code);
                PairStore.Replace(state, player.userId, SharedGroup, new PairData { Pairs = player.pairs });
                if (figures.Find(figure => figure.ID == player.userId)?.AvatarData is { } avatar)
                {
                    AvatarModule.Write(state, player.userId, avatar);
                }
                Points.Set(state, player.userId, UserRankType.UserRank, player.totalPoints);
            }
        });
        return players;
    }
}
