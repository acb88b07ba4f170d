namespace Veltrix.Achievement;

/// <summary>Sends what a user has reached in a game. Until there are lists of the best, nothing goes out.</summary>
public static class HighScores
{
    /// <summary>Chooses the game whose values follow.</summary>
    public static void SetCurrentGameSettings(string moduleName, int gameId, bool isMultiplayer, int difficulty, int level)
    {
    }

    public static void SetGameState(HighScoreResult result)
    {
    }

    public static void AddGameData(string name, string value)
    {
    }

    public static void SendGameData()
    {
    }
}

public enum HighScoreResult
{
    WIN,
    LOSS,
    TIE,
}
