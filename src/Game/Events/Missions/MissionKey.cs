namespace Brindlemoor.Events;

/// <summary>
/// Names a mission or a challenge in what the device keeps of it. One that is dealt again another week is another one, and a
/// mission that rests is over.
/// </summary>
/// <param name="End">When a challenge ends; a mission has no end.</param>
public sealed record MissionKey(int Group, DateTime End)
{
    /// <summary>Whether the missions or challenges are there among which it is to be found.</summary>
    public bool pIsKnown => pSet is not null;

    private ActiveDailyMissionTasks? pSet => End == DateTime.UnixEpoch
        ? RewardManager.pInstance == null ? null : RewardManager.pInstance.pActiveMissions
        : CrossOverEventManager.pInstance == null ? null : CrossOverEventManager.pInstance.pActiveMissions;

    public static MissionKey Of(DailyMissionTask mission) => new(mission._TaskData?._AchievementTaskGroupId ?? 0, mission.mDailyTaskCooldownTimer);

    /// <summary>The mission, if the player still has it.</summary>
    public DailyMissionTask? Find() => pSet?._ActiveMissions.Find(mission => Of(mission) == this);
}
