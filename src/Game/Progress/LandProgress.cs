namespace Brindlemoor.GameFlow;

/// <summary>The player's progress in an unlocked land.</summary>
public class LandProgress
{
    /// <summary>Index of the land in the world's list of lands.</summary>
    public int _LandIndex;
    /// <summary>The number of levels won, counted through the land's difficulties in order.</summary>
    public int _CurrentLevelIndex;
}
