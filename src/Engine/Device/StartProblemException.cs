namespace Engine;

/// <summary>A problem that keeps the game from starting, with a solution, both worded for the player. It is shown instead of a stack trace.</summary>
public sealed class StartProblemException(string message, string solution, Exception? cause = null) : Exception(message, cause)
{
    /// <summary>What the player can do to solve the problem.</summary>
    public string Solution { get; } = solution;
}
