namespace Brindlemoor.Events;

/// <summary>How far the user is in one group of achievement tasks.</summary>
public class AchievementTaskInfo
{
    public int pAchievementTaskGroupID { get; set; } = -1;

    public int pCounter { get; set; } = -1;
}
