namespace Engine;

/// <summary>What keeps the game from starting, in words for its player, and what helps. It is shown instead of a stack trace.</summary>
public sealed class StartProblemException(string message, string cure, Exception? cause = null) : Exception(message, cause)
{
    /// <summary>What the player can do about it.</summary>
    public string Cure { get; } = cure;
}
