namespace Brindlemoor.Events;

/// <summary>
/// Identifies a mission or challenge in data stored on the device. A challenge that is chosen again in another week has a different
/// key, and a mission is no longer found once its reward was claimed.
/// </summary>
/// <param name="End">End of a challenge; <see cref="DateTime.UnixEpoch"/> for a mission.</param>
public sealed record MissionKey(int Group, DateTime End)
{
    /// <summary>Whether the set that can contain the mission or challenge is loaded.</summary>
    public bool pIsKnown => pMissionSet is not null;

    private ActiveDailyMissionTasks? pMissionSet => End == DateTime.UnixEpoch
        ? RewardManager.pInstance == null ? null : RewardManager.pInstance.pActiveMissions
        : CrossOverEventManager.pInstance == null ? null : CrossOverEventManager.pInstance.pActiveMissions;

    public static MissionKey Of(DailyMissionTask mission) => new(mission._TaskData?._AchievementTaskGroupId ?? 0, mission.mDailyTaskCooldownTimer);

    /// <summary>Returns the mission or challenge, or null if the player no longer has it.</summary>
    public DailyMissionTask? Find() => pMissionSet?._ActiveMissions.Find(mission => Of(mission) == this);
}
