namespace Brindlemoor.Creatures;

/// <summary>The player's own figure as others see it.</summary>
public static class AvatarDataBrm
{
    public static bool pIsReady => true;

    public static void Init()
    {
    }
}

/// <summary>A friend's character that rests until a time.</summary>
public record BuddyCooldownData(string BuddyUserId, DateTime CoolDownTime);

/// <summary>The player's friends.</summary>
public static class BuddyManagerBrm
{
    private static readonly List<BuddyCooldownData> Cooldowns = [];

    public static bool pIsReady => true;

    public static void Init()
    {
    }

    public static void Reset() => Cooldowns.Clear();

    public static void AddBuddyCooldownData(BuddyCooldownData data, bool save)
    {
        Cooldowns.RemoveAll(entry => entry.BuddyUserId == data.BuddyUserId);
        Cooldowns.Add(data);
    }
}
