using System.Text.Json.Serialization;
using Veltrix.Achievement;

namespace Brindlemoor.Events;

/// <summary>
/// Reports the steps of missions, challenges and achievements, one after another. The device keeps each until it is answered: a
/// battle often ends before all of its words are reported, and the services or the game may be gone meanwhile.
/// </summary>
public static class MissionSteps
{
    private const string NOTE = "missionSteps";

    /// <summary>Most steps are answered sooner than they could be written down.</summary>
    private const float SECONDS_UNTIL_NOTED = 0.5f;

    private static List<Step>? mWaiting;
    private static float? mNoteAt;
    private static bool mIsSending;
    private static bool mIsFetchDue;

    /// <summary>No step can be reported any more for now, and missions may be further than before.</summary>
    public static event Action? OnReported;

    private static string pNote => NOTE + UserInfo.pInstance?.UserID;

    /// <param name="relatedID">What happened; some missions count each only once.</param>
    /// <param name="points">How much the step counts; 0 counts as 1.</param>
    public static void Add(DailyMissionTask mission, string relatedID = "", int points = 0)
    {
        if (mission._TaskData is { } row)
        {
            Add(new Step { Mission = MissionKey.Of(mission), Task = row._AchievementTaskId, RelatedID = relatedID, Points = points });
        }
    }

    /// <summary>Adds a step of an achievement.</summary>
    public static void Add(int achievementTaskID) => Add(new Step { Task = achievementTaskID });

    /// <summary>Goes on with the steps that wait: when missions were read, and when the services answer again.</summary>
    public static void Resume()
    {
        if (!mIsSending && UserInfo.pInstance is not null)
        {
            mWaiting ??= Read();
            if (mWaiting.RemoveAll(static step => step.pIsOver) > 0)
            {
                NoteSoon();
            }
            if (mWaiting.Find(static step => step.Mission?.pIsKnown != false) is { } next)
            {
                Send(next, mWaiting);
            }
        }
    }

    /// <summary>Writes down what has waited for a while, or all of it.</summary>
    public static void Note(bool all)
    {
        if (mWaiting is not null && (all ? mNoteAt is not null : Runtime.Current.Time.UnscaledNow > mNoteAt))
        {
            mNoteAt = null;
            KeptNote.WriteList(pNote, mWaiting);
        }
    }

    /// <summary>Forgets the player; the note stays on the device.</summary>
    public static void Reset()
    {
        Note(all: true);
        mWaiting = null;
        mNoteAt = null;
        mIsSending = false;
        mIsFetchDue = false;
    }

    private static List<Step> Read() => KeptNote.Read<List<Step>>(pNote) ?? [];

    private static void NoteSoon() => mNoteAt ??= Runtime.Current.Time.UnscaledNow + SECONDS_UNTIL_NOTED;

    private static void Add(Step step)
    {
        step.Sign();
        mWaiting ??= Read();
        mWaiting.Add(step);
        NoteSoon();
        Resume();
    }

    private static void Send(Step step, List<Step> waiting)
    {
        mIsSending = true;
        bool isRepeated = !step.IsNew;
        step.IsNew = false;
        bool isRefused = false;
        AchievementTaskInfo? before = step.Mission?.Find()?._AchievementInfo;
        step.Call!.Send<ArrayOfAchievementTaskSetResponse>(WebService.mAchievementV2URL, isRepeated, () => isRefused = true, (type, serviceEvent, progress, result, _) =>
        {
            if (!serviceEvent.IsFinal() || waiting != mWaiting)
            {
                // Not over yet, or another player's.
                return;
            }
            mIsSending = false;
            UserAchievementTask.ServiceEventHandler(type, serviceEvent, progress, result, null);
            waiting.Remove(step);
            if (result is ArrayOfAchievementTaskSetResponse { AchievementTaskSetResponse: [var answer, ..] })
            {
                if (answer.Success && step.Mission is not null)
                {
                    Count(step.Mission, Math.Max(step.Points, 1), answer, isRepeated ? null : before);
                }
                Resume();
            }
            else
            {
                // The next try begins with another one: this one may be refused for good.
                waiting.Add(step);
                if (isRefused)
                {
                    step.Sign();
                }
                if (isRefused && isRepeated)
                {
                    // Its session has ended since.
                    Resume();
                }
            }
            NoteSoon();
            if (!mIsSending)
            {
                End();
            }
        }, isQuiet: true);
    }

    /// <param name="before">What was known when the step was sent. If that has changed, nobody knows whether the step is in it.</param>
    private static void Count(MissionKey key, int points, AchievementTaskSetResponse answer, AchievementTaskInfo? before)
    {
        DailyMissionTask? mission = key.Find();
        if (before is null || mission?._AchievementInfo != before)
        {
            mIsFetchDue = true;
            return;
        }
        mission.pCounter += points;
        // The player is told at once that a reward waits.
        mIsFetchDue |= answer.AchievementInfoID is not null || mission.pTotalCounter >= before.pTargetValue;
    }

    private static void End()
    {
        OnReported?.Invoke();
        if (mIsFetchDue)
        {
            mIsFetchDue = false;
            RedeemableAchievements.GetAchievements();
        }
    }

    private sealed class Step
    {
        /// <summary>None for an achievement.</summary>
        public MissionKey? Mission { get; init; }

        public int Task { get; init; }

        public string RelatedID { get; init; } = "";

        public int Points { get; init; }

        public KeptCall? Call { get; set; }

        /// <summary>It was never sent.</summary>
        [JsonIgnore]
        public bool IsNew { get; set; }

        /// <summary>The mission is done, or was swapped, or its week has passed.</summary>
        [JsonIgnore]
        public bool pIsOver => Mission is { pIsKnown: true } && (Mission.Find() is not { pClaimed: false } mission || !MissionRows.IsOpen(mission));

        public void Sign()
        {
            Call = KeptCall.Of(AchievementService.NewProgress([new AchievementTask(Task, RelatedID, achievementInfoID: 0, Points, AchievementOwner.USER)]));
            IsNew = true;
        }
    }
}
