using Veltrix.Achievement;

namespace Veltrix.Accounts;

/// <summary>The user's points and ranks.</summary>
public static class UserRankData
{
    public static bool pIsReady => true;

    /// <summary>The user's points as a player.</summary>
    public static UserAchievementInfo? pInstance { get; set; } = new();

    /// <summary>The player levels, the lowest first.</summary>
    public static List<UserRank> pRanks { get; } = [new UserRank()];

    /// <summary>The player level that so many points reach.</summary>
    public static UserRank GetUserRankByValue(int value) => pRanks.FindLast(rank => rank.Value <= value) ?? pRanks[0];

    public static void Init()
    {
    }

    /// <summary>Counts points that the server has given already; those of the player are the only ones kept yet.</summary>
    public static void AddPoints(int pointType, int points)
    {
        if (pointType == RewardType.Points && pInstance is not null)
        {
            pInstance.AchievementPointTotal = (pInstance.AchievementPointTotal ?? 0) + points;
        }
    }

    public static void Reset() => pInstance = new UserAchievementInfo();
}

/// <summary>The wallet.</summary>
public static class Money
{
    public static bool pIsReady => true;

    public static void AddToGameCurrency(int amount)
    {
    }

    public static void AddToCashCurrency(int amount)
    {
    }

    public static void Init()
    {
    }

    public static void Reset()
    {
    }
}

/// <summary>The parent account's record.</summary>
public static class ParentData
{
    public static bool pIsReady => true;

    public static void Reset()
    {
    }
}

/// <summary>The content service's map of products.</summary>
public static class UserProductMap
{
    public static void Reset()
    {
    }
}

/// <summary>The user's profile.</summary>
public static class UserProfile
{
    public static void Reset()
    {
    }
}

/// <summary>The user's messages.</summary>
public static class UserMessage
{
    public static bool pIsReady => true;
}
