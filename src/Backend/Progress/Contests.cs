using Backend.State;

namespace Backend.Progress;

/// <summary>Rewards the best of each turn of a contest, once the turn is over and they ask what waits for them.</summary>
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
            // The turns for which a user got what was due. They need not come in order: the clock can be set back.
            $"CREATE TABLE contestTurn (user TEXT NOT NULL, game INTEGER NOT NULL, turn INTEGER NOT NULL, PRIMARY KEY (user, game, turn)) WITHOUT ROWID");
    }

    /// <summary>Whether a task stands for a place: the game can't report it.</summary>
    public bool IsPlace(int taskId) => Array.Exists(contests, contest => contest.PlaceTasks.Contains(taskId));

    /// <summary>Lays out the rewards for the turns that have ended. While one still waits, the next for the same place does, too.</summary>
    public void Settle(Guid user, TaskBook tasks, DateTimeOffset now)
    {
        foreach (Rivalry contest in contests)
        {
            List<int> settled = state.Query($"SELECT turn FROM contestTurn WHERE user = {user.ToString()} AND game = {contest.GameID}", static row => row.GetInt32(0));
            int present = contest.TurnAt(now.DateTime);
            foreach (int turn in board.TurnsOf(user, contest).Except(settled).Where(turn => turn < present))
            {
                int? place = PlaceOf(user, contest, turn, now.DateTime);
                if (place is null || place > contest.PlaceTasks.Length || tasks.Award(user, contest.PlaceTasks[place.Value - 1], now))
                {
                    state.Execute($"INSERT INTO contestTurn VALUES ({user.ToString()}, {contest.GameID}, {turn})");
                }
            }
        }
    }

    /// <summary>The user's place, as the list of that turn shows it.</summary>
    private int? PlaceOf(Guid user, Rivalry contest, int turn, DateTime now)
    {
        (DateTime from, DateTime to) = contest.TimeOf(turn);
        return Array.Find(board.WithRivals(board.Best(contest.Kind, from, to, isAscending: false), contest.Kind, from, to, now, isAscending: false), row => row.UserID == user)?.RankID;
    }
}
