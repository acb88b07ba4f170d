namespace Brindlemoor.GameFlow;

/// <summary>How far the player is in an unlocked land.</summary>
public class LandProgress
{
    /// <summary>The land's place in the world.</summary>
    public int _LandIndex;
    /// <summary>The number of levels won, counted through the land's difficulties in order.</summary>
    public int _CurrentLevelIndex;
}
