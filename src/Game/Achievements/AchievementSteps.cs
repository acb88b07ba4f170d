using Veltrix.Achievement;

namespace Brindlemoor.Events;

/// <summary>A step of a task of which the services keep count.</summary>
/// <param name="RelatedID">What happened; some tasks count each only once.</param>
/// <param name="Points">How much the step counts; 0 counts as 1.</param>
public record TaskStep(int Task, string RelatedID = "", int Points = 0);

/// <summary>
/// Reports steps of tasks. Dozens come in a battle, which often ends before all of them are reported, and the services or the game
/// may be gone meanwhile.
/// </summary>
public abstract class TaskSteps<TStep>(string name) : OutboxKind<TStep, ArrayOfAchievementTaskSetResponse>(name) where TStep : TaskStep
{
    protected override string pFamilyURL => WebService.mAchievementV2URL;

    protected override bool pIsNotedLater => true;

    protected override ServiceRequest Write(TStep step) =>
        AchievementService.NewProgress([new AchievementTask(step.Task, step.RelatedID, achievementInfoID: 0, step.Points, AchievementOwner.USER)]);

    protected override void OnAnswered(TStep step, ArrayOfAchievementTaskSetResponse answer, bool isRepeated) =>
        UserAchievementTask.ServiceEventHandler(AchievementService.SET_USER_ACHIEVEMENT_TASK, ServiceEvent.COMPLETE, 1f, answer, null);
}

/// <summary>The steps of achievements.</summary>
public sealed class AchievementSteps() : TaskSteps<TaskStep>("achievementSteps")
{
    public static AchievementSteps Kind { get; } = new();

    public static void Add(int achievementTaskID) => Kind.Add(new TaskStep(achievementTaskID));
}
