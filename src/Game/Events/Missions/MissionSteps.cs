using Veltrix.Achievement;

namespace Brindlemoor.Events;

/// <summary>Progress in a mission or challenge that is reported to the server.</summary>
public sealed record MissionStep(MissionKey Mission, int Task, string RelatedID, int Points) : TaskStep(Task, RelatedID, Points);

/// <summary>Reports steps of missions and challenges to the server and updates their progress from the responses.</summary>
public sealed class MissionSteps() : TaskSteps<MissionStep>("missionSteps")
{
    private AchievementTaskInfo? mPreviousInfo;
    private bool mIsFetchDue;

    /// <summary>Raised when no more steps can be reported for now. Missions may have progressed.</summary>
    public static event Action? OnReported;

    public static MissionSteps Kind { get; } = new();

    /// <param name="relatedID">Identifies what happened; some missions count each value only once.</param>
    /// <param name="points">How much the step counts; 0 counts as 1.</param>
    public static void Add(DailyMissionTask mission, string relatedID = "", int points = 0)
    {
        if (mission._TaskData is { } row)
        {
            Kind.Add(new MissionStep(MissionKey.Of(mission), row._AchievementTaskId, relatedID, points));
        }
    }

    protected override SendTime GetSendTime(MissionStep step)
    {
        if (!step.Mission.pIsKnown)
        {
            return SendTime.LATER;
        }
        DailyMissionTask? mission = step.Mission.Find();
        // If this object has been replaced when the response arrives, the new one may or may not include the step.
        mPreviousInfo = mission?._AchievementInfo;
        // The mission may be complete or swapped by now, or its week may be over.
        return mission is { pClaimed: false } && MissionRows.CanProgress(mission) ? SendTime.NOW : SendTime.NEVER;
    }

    protected override void OnResponse(MissionStep step, ArrayOfAchievementTaskSetResponse response, bool isRepeated)
    {
        base.OnResponse(step, response, isRepeated);
        if (response.AchievementTaskSetResponse is not [{ Success: true } counted, ..])
        {
            return;
        }
        DailyMissionTask? mission = step.Mission.Find();
        if (isRepeated || step.RelatedID.Length > 0 || mPreviousInfo is null || mission?._AchievementInfo != mPreviousInfo)
        {
            // The step may have been counted before, so the progress is reloaded.
            mIsFetchDue = true;
            return;
        }
        mission.pCounter += Math.Max(step.Points, 1);
        // The achievements are reloaded at once, so that the player is told about the reward.
        mIsFetchDue |= counted.AchievementInfoID is not null || mission.pTotalCounter >= mPreviousInfo.pTargetValue;
    }

    protected override void OnPaused()
    {
        OnReported?.Invoke();
        if (mIsFetchDue)
        {
            mIsFetchDue = false;
            RedeemableAchievements.GetAchievements();
        }
    }

    protected override void Reset()
    {
        base.Reset();
        mPreviousInfo = null;
        mIsFetchDue = false;
    }
}
