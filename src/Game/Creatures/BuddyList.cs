namespace Brindlemoor.Creatures;

/// <summary>How a friendship stands. The services know it by the numbers.</summary>
public enum BuddyStatus
{
    Unknown,
    PendingApprovalFromOther,
    PendingApprovalFromSelf,
    Approved,
    BlockedByOther,
    BlockedBySelf,
    BlockedByBoth,
}

/// <summary>Another player whom the player knows.</summary>
public class Buddy
{
    public string UserID = "";
    public string DisplayName = "";
    public BuddyStatus Status;

    /// <summary>Requests and blocked players are in the list, too.</summary>
    public bool pIsFriend => Status is BuddyStatus.Approved or BuddyStatus.Unknown;
}

/// <summary>The player's friends. Until players can make friends, the list is empty.</summary>
public class BuddyList
{
    public Buddy[]? Buddy;

    public static BuddyList? pInstance { get; private set; }

    public static bool pIsReady => pInstance is not null;

    public static Buddy[] pList => pInstance?.Buddy ?? [];

    public static void Init() => pInstance ??= new BuddyList();

    public static void Reset() => pInstance = null;

    public Buddy? GetBuddy(string userID) => Array.Find(pList, buddy => buddy.UserID == userID);
}
