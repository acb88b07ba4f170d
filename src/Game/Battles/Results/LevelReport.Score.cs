using System.Globalization;
using Veltrix.HighScore;

namespace Brindlemoor.Screens;

// The score against a titan. The server counts it for the titan that is active when the report arrives.
public partial class LevelReport
{
    public TitanScore? Score { get; set; }

    public void ReportScore(TitanScore score)
    {
        Score = score;
        if (!pPendingReports.Contains(this))
        {
            // After a lost battle there was nothing else to report, so the report was removed from the list.
            pPendingReports.Add(this);
        }
        SendScore();
    }

    private void SendScore()
    {
        if (Score is not { } score)
        {
            return;
        }
        if (ServerTime.pCurrentTime > score.EndOfHunt)
        {
            Score = null;
            Save();
            return;
        }
        Send<bool>(score.Report, WebService.mContentURL, score.NewReport, (_, isAccepted) =>
        {
            if (isAccepted)
            {
                Score = null;
                Save();
            }
        });
    }

    public sealed class TitanScore
    {
        public string Module { get; init; } = "";

        public int Game { get; init; }

        public long Value { get; init; }

        public bool IsWon { get; init; }

        public DateTime EndOfHunt { get; init; }

        public Call Report { get; init; } = new();

        public ServiceRequest NewReport()
        {
            HighScores.SetCurrentGameSettings(Module, Game, isMultiPlayer: false, difficulty: 0, level: 1);
            HighScores.SetGameState(IsWon ? eGameState.EWIN : eGameState.ELOSS);
            HighScores.AddGameData("highscore", Value.ToString(CultureInfo.InvariantCulture));
            return HighScores.CreateScoreRequest();
        }
    }
}
