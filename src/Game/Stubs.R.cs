namespace Brindlemoor.Creatures;

/// <summary>The player's friends; none while they are not loaded.</summary>
public class BuddyList
{
    public static BuddyList? pInstance => null;

    public Buddy? GetBuddy(string userID) => null;
}

public class Buddy;
