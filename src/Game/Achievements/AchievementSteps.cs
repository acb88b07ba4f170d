using Veltrix.Achievement;

namespace Brindlemoor.Events;

/// <summary>One step of progress on a task; the server keeps the count.</summary>
/// <param name="RelatedID">What the step is about; some tasks count each value only once.</param>
/// <param name="Points">How much the step counts; 0 counts as 1.</param>
public record TaskStep(int Task, string RelatedID = "", int Points = 0);

/// <summary>
/// Stores steps of tasks until the server has confirmed them. A battle creates dozens, and the connection or the game may be gone
/// before all are sent.
/// </summary>
public abstract class TaskSteps<TStep>(string name) : OutboxKind<TStep, ArrayOfAchievementTaskSetResponse>(name) where TStep : TaskStep
{
    protected override string pFamilyURL => WebService.mAchievementV2URL;

    protected override bool pIsStoredLater => true;

    protected override ServiceRequest CreateRequest(TStep step) =>
        AchievementService.NewProgressRequest([new AchievementTask(step.Task, step.RelatedID, achievementInfoID: 0, step.Points, AchievementOwner.USER)]);

    protected override void OnResponse(TStep step, ArrayOfAchievementTaskSetResponse response, bool isRepeated) =>
        UserAchievementTask.ServiceEventHandler(AchievementService.SET_USER_ACHIEVEMENT_TASK, ServiceEvent.COMPLETE, 1f, response, null);
}

/// <summary>Reports steps of achievements.</summary>
public sealed class AchievementSteps() : TaskSteps<TaskStep>("achievementSteps")
{
    public static AchievementSteps Kind { get; } = new();

    public static void Add(int achievementTaskID, string relatedID = "") => Kind.Add(new TaskStep(achievementTaskID, relatedID));
}
