using Backend.State;
using Veltrix.HighScore;

namespace Backend.Progress;

/// <summary>Rewards the best players of each turn (one run of a repeating contest), when the game asks for their rewards after its end.</summary>
internal sealed class Contests
{
    private readonly StateStore state;
    private readonly Rivalry[] contests;
    private readonly ScoreBoard board;

    public Contests(StateStore state, List<Rivalry> rivalries, ScoreBoard board)
    {
        this.state = state;
        this.board = board;
        contests = [.. rivalries.Where(static rivalry => rivalry.Hours > 0 && rivalry.PlaceTasks.Length > 0)];
        state.Upgrade(
            "contestTurns",
            // The turns that are settled for a user. They may be out of order, because the clock can be set back.
            $"CREATE TABLE contestTurn (user TEXT NOT NULL, game INTEGER NOT NULL, turn INTEGER NOT NULL, PRIMARY KEY (user, game, turn)) WITHOUT ROWID");
    }

    /// <summary>Whether a task stands for a place in a contest. The game can't report steps of such a task.</summary>
    public bool IsPlaceTask(int taskId) => Array.Exists(contests, contest => contest.PlaceTasks.Contains(taskId));

    /// <summary>Creates the rewards for the turns that have ended. While a reward is not collected, the next one for the same place has to wait.</summary>
    public void CreateRewards(Guid user, TaskBook tasks, DateTimeOffset now)
    {
        foreach (Rivalry contest in contests)
        {
            List<int> settled = state.Query(
                $"SELECT turn FROM contestTurn WHERE user = {user.ToString()} AND game = {contest.GameID}", static row => row.GetInt32(0));
            int currentTurn = contest.GetTurn(now.DateTime);
            foreach (int turn in board.GetTurns(user, contest).Except(settled).Where(turn => turn < currentTurn))
            {
                int? place = GetPlace(user, contest, turn, now.DateTime);
                if (place is null || place > contest.PlaceTasks.Length || tasks.Complete(user, contest.PlaceTasks[place.Value - 1], now))
                {
                    state.Execute($"INSERT INTO contestTurn VALUES ({user.ToString()}, {contest.GameID}, {turn})");
                }
            }
        }
    }

    /// <summary>Returns the user's place in the leaderboard of a turn, or null if the user is not in it.</summary>
    private int? GetPlace(Guid user, Rivalry contest, int turn, DateTime now)
    {
        (DateTime from, DateTime to) = contest.GetTimeRange(turn);
        GameData[] players = board.GetBestScores(contest.Kind, from, to, isAscending: false);
        GameData[] rows = board.AddRivals(players, contest.Kind, from, to, now, isAscending: false);
        return Array.Find(rows, row => row.UserID == user)?.RankID;
    }
}
