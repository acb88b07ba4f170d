namespace Brindlemoor;

/// <summary>What the friends' screen knows of a friend for as long as it is open.</summary>
public class BuddyData
{
    /// <summary>What the friend shares; none before it has arrived.</summary>
    public PairData? pPairData { get; set; }

    /// <summary>The species of the creature that leads the friend's party.</summary>
    public ItemData? pActiveWumble { get; set; }
}
