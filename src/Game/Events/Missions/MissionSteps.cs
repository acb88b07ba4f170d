using Veltrix.Achievement;

namespace Brindlemoor.Events;

public sealed record MissionStep(MissionKey Mission, int Task, string RelatedID, int Points) : TaskStep(Task, RelatedID, Points);

/// <summary>The steps of missions and challenges. Once their answers are there, the missions are further.</summary>
public sealed class MissionSteps() : TaskSteps<MissionStep>("missionSteps")
{
    private AchievementTaskInfo? mBefore;
    private bool mIsFetchDue;

    /// <summary>No step can be reported any more for now, and missions may be further than before.</summary>
    public static event Action? OnReported;

    public static MissionSteps Kind { get; } = new();

    /// <param name="relatedID">What happened; some missions count each only once.</param>
    /// <param name="points">How much the step counts; 0 counts as 1.</param>
    public static void Add(DailyMissionTask mission, string relatedID = "", int points = 0)
    {
        if (mission._TaskData is { } row)
        {
            Kind.Add(new MissionStep(MissionKey.Of(mission), row._AchievementTaskId, relatedID, points));
        }
    }

    protected override Turn GetTurn(MissionStep step)
    {
        if (!step.Mission.pIsKnown)
        {
            return Turn.LATER;
        }
        DailyMissionTask? mission = step.Mission.Find();
        // If this has changed when the answer comes, nobody knows whether the step is in it.
        mBefore = mission?._AchievementInfo;
        // The mission may be done by now, or was swapped, or its week has passed.
        return mission is { pClaimed: false } && MissionRows.IsOpen(mission) ? Turn.NOW : Turn.NEVER;
    }

    protected override void OnAnswered(MissionStep step, ArrayOfAchievementTaskSetResponse answer, bool isRepeated)
    {
        base.OnAnswered(step, answer, isRepeated);
        if (answer.AchievementTaskSetResponse is not [{ Success: true } counted, ..])
        {
            return;
        }
        DailyMissionTask? mission = step.Mission.Find();
        if (isRepeated || step.RelatedID.Length > 0 || mBefore is null || mission?._AchievementInfo != mBefore)
        {
            // It may have been counted before.
            mIsFetchDue = true;
            return;
        }
        mission.pCounter += Math.Max(step.Points, 1);
        // The player is told at once that a reward waits.
        mIsFetchDue |= counted.AchievementInfoID is not null || mission.pTotalCounter >= mBefore.pTargetValue;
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
        mBefore = null;
        mIsFetchDue = false;
    }
}
