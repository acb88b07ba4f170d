using Backend.Accounts;
using Backend.Content;
using Backend.Services;
using Backend.State;
using Veltrix.Achievement;

namespace Backend.Progress;

/// <summary>Takes the steps of tasks and hands out their rewards.</summary>
internal sealed class TaskModule : IServiceModule
{
    private const int LongestName = 100;

    public void AddTo(ServiceRoutes routes)
    {
        AccountAccess.Prepare(routes.State);
        Ledger.Prepare(routes.State);
        Points.Prepare(routes.State);
        var book = new TaskBook(routes.State, ServerTable.Read<AchievementTasks>(routes.Options, "Tasks").Rules);
        ScoreBoard board = ScoreBoard.Open(routes);
        var contests = new Contests(routes.State, board.Rivalries, board);

        routes.Add(new WebMethod(ServiceFamily.AchievementV2, "SetUserAchievementTask", call => WebAnswer.Xml(new ArrayOfAchievementTaskSetResponse
        {
            AchievementTaskSetResponse = [.. (call.GetSecretRecord<AchievementTaskSetRequest>("achievementTaskSetRequest").AchievementTaskSet ?? []).Select(task => Count(call, book, contests, task))],
        })));
        routes.Add(new WebMethod(ServiceFamily.Achievement, "SetUserAchievementTaskByUserID", call =>
            WebAnswer.Xml(Count(call, book, contests, call.GetOwnUser("userId"), call.GetNumber("taskId"), call.Find("relatedID") ?? "", steps: 1))));
        routes.Add(new WebMethod(ServiceFamily.Achievement, "ResetUserAchievementPointTotal", call =>
        {
            book.Reset(call.User!.Value, call.GetSecretRecord<List<int>>("achievementInfoIDs"));
            return WebAnswer.Xml(new UserAchievementResetResponse { Success = Status.Success });
        }));
        routes.Add(new WebMethod(ServiceFamily.Achievement, "GetUserAchievementTask", call => WebAnswer.Xml(new ArrayOfUserAchievementTask
        {
            UserAchievementTask = [.. book.ProgressOf(call.GetOwnUser("userId"))],
        })) { Demands = Proof.Token });
        routes.Add(new WebMethod(ServiceFamily.AchievementV2, "GetUserAchievementTaskRedeemableRewards", call =>
        {
            contests.Settle(call.User!.Value, book, call.Clock.GetUtcNow());
            return WebAnswer.Xml(new UserAchievementTaskRedeemableRewards { RedeemableRewards = [.. book.RewardsFor(call.User.Value)] });
        }) { Demands = Proof.Token });
        routes.Add(new WebMethod(ServiceFamily.AchievementV2, "RedeemUserAchievementTaskReward", call =>
            book.Redeem(call.User!.Value, call.GetNumber("achievementInfoID"))) { Demands = Proof.Token });
    }

    /// <summary>A task of somebody else, or of a group, fails for itself: the others of the same call still count.</summary>
    private static AchievementTaskSetResponse Count(WebCall call, TaskBook book, Contests contests, AchievementTask task) =>
        task.EntityTypeID == AchievementOwner.USER && Guid.TryParse(task.OwnerID, out Guid owner) && owner == call.User
            ? Count(call, book, contests, owner, task.TaskID, task.RelatedID, task.Points)
            : new AchievementTaskSetResponse();

    private static AchievementTaskSetResponse Count(WebCall call, TaskBook book, Contests contests, Guid owner, int taskId, string related, int steps) =>
        related.Length <= LongestName && !contests.IsPlace(taskId) ? book.Count(owner, taskId, related, steps, call.Clock.GetUtcNow()) : new AchievementTaskSetResponse();
}
