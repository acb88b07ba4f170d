namespace Brindlemoor.Creatures;

/// <summary>Another player's profile. It can't be looked at yet.</summary>
public static class UIPlayerProfile
{
    public static void DisplayPlayerProfile(string userId)
    {
    }
}
