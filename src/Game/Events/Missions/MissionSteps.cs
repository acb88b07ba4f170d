using Veltrix.Achievement;

namespace Brindlemoor.Events;

/// <summary>
/// Reports the steps of missions and challenges, one after another. It outlives the scene in which they were counted: a battle
/// often ends before all of its words are reported.
/// </summary>
public static class MissionSteps
{
    private static Queue<Step> mWaiting = new();
    private static bool mIsSending;
    private static bool mIsMissionDone;

    /// <summary>No step waits any more, and missions are further than before.</summary>
    public static event Action? OnReported;

    /// <param name="relatedID">What happened; some missions count each only once.</param>
    /// <param name="points">How much the step counts; 0 counts as 1.</param>
    public static void Add(DailyMissionTask mission, string relatedID = "", int points = 0)
    {
        mWaiting.Enqueue(new Step(mission, relatedID, points));
        if (!mIsSending)
        {
            SendNext();
        }
    }

    public static void Reset()
    {
        mWaiting = new();
        mIsSending = false;
        mIsMissionDone = false;
    }

    /// <summary>Steps of a mission that is done meanwhile are left out.</summary>
    private static void SendNext()
    {
        mIsSending = false;
        while (mWaiting.TryDequeue(out Step? step))
        {
            DailyMissionTask mission = step.Mission;
            if (mission._TaskData is { } row && mission._AchievementInfo is { } info && mission.pTotalCounter < info.pTargetValue)
            {
                mIsSending = true;
                Queue<Step> queue = mWaiting;
                UserAchievementTask.Set(
                    UserInfo.pInstance?.UserID ?? "", row._AchievementTaskId, AchievementOwner.USER, step.RelatedID, displayRewards: false,
                    achievementInfoID: 0, step.Points, (_, success, _) => OnAnswered(queue, step, success), userdata: null);
                return;
            }
        }
    }

    private static void OnAnswered(Queue<Step> queue, Step step, bool success)
    {
        if (queue != mWaiting)
        {
            // Another player's.
            return;
        }
        if (success)
        {
            step.Mission.pCounter += Math.Max(step.Points, 1);
            mIsMissionDone |= step.Mission.pTotalCounter >= step.Mission._AchievementInfo?.pTargetValue;
        }
        SendNext();
        if (!mIsSending)
        {
            OnReported?.Invoke();
            if (mIsMissionDone)
            {
                // The player is told at once that a reward waits.
                mIsMissionDone = false;
                RedeemableAchievements.GetAchievements();
            }
        }
    }

    private sealed record Step(DailyMissionTask Mission, string RelatedID, int Points);
}
