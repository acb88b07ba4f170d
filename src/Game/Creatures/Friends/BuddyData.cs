namespace Brindlemoor;

/// <summary>Data about a friend that the friends screen keeps while it is open.</summary>
public class BuddyData
{
    /// <summary>The friend's shared data; null until it is loaded.</summary>
    public PairData? pPairData { get; set; }

    /// <summary>Species of the creature that leads the friend's party; null until it is loaded.</summary>
    public ItemData? pActiveWumble { get; set; }
}
