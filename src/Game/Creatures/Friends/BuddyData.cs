namespace Brindlemoor;

/// <summary>Cached data about a friend, kept while the friends screen is open. <see cref="Veltrix.Friends.BuddyData"/> is something else.</summary>
public class BuddyData
{
    /// <summary>The friend's shared data; null until it is loaded.</summary>
    public PairData? pPairData { get; set; }

    /// <summary>Species of the creature that leads the friend's party; null until it is loaded.</summary>
    public ItemData? pActiveWumble { get; set; }
}
