namespace Veltrix.Accounts;

/// <summary>One player level and the points it takes.</summary>
public class UserRank
{
    public int RankID = 1;
    public int Value;
}

/// <summary>The points that a user has of one kind.</summary>
public class UserAchievementInfo
{
    public int? AchievementPointTotal;
}
