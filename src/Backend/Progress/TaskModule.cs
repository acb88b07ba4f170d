/*
 * Connects the task web methods to a TaskBook, which keeps the progress and rewards, and to
 * Contests, which shares the book and a ScoreBoard. Both ways of reporting steps end in the same
 * AddSteps overload, which filters the report before the book counts it. Listing the waiting
 * rewards first lets the contests create theirs, and redeeming is left to the book.
 */
using Backend.Accounts;
using Backend.Content;
using Backend.Services;
using Backend.State;
using Veltrix.Achievement;

namespace Backend.Progress;

/// <summary>The web methods that count the steps of tasks and give their rewards.</summary>
internal sealed class TaskModule : IServiceModule
{
    /// <summary>
    /// Limits the related ID of a reported step: 100 characters are accepted, 101 give an
    /// unsuccessful response.
    /// </summary>
    private const int MaxNameLength = 100;

    public void AddTo(ServiceRoutes routes)
    {
        AccountAccess.CreateTables(routes.State);
        Ledger.CreateTables(routes.State);
        Points.CreateTables(routes.State);
        var book = new TaskBook(routes.State, ServerTable.Read<AchievementTasks>(routes.Options, "Tasks").Rules);
        ScoreBoard board = ScoreBoard.Create(routes);
        // The contests get the rivalries from the same board that holds the scores, so both work
        // on one set of contests.
        var contests = new Contests(routes.State, board.Rivalries, board);

        routes.Add(new WebMethod(ServiceFamily.AchievementV2, "SetUserAchievementTask", call =>
        {
            // A request without a set counts as an empty one. The responses keep the order of the
            // reported tasks.
            AchievementTask[] tasks = call.GetDecryptedRecord<AchievementTaskSetRequest>("achievementTaskSetRequest").AchievementTaskSet ?? [];
            return ServiceResponse.Xml(new ArrayOfAchievementTaskSetResponse
            {
                AchievementTaskSetResponse = [.. tasks.Select(task => AddSteps(call, book, contests, task))],
            });
        }));
        // Reports exactly one step. A missing related ID becomes empty text, which the book does
        // not compare with earlier steps, so such a step counts each time even in a task that
        // counts things once.
        routes.Add(new WebMethod(ServiceFamily.Achievement, "SetUserAchievementTaskByUserID", call =>
            ServiceResponse.Xml(AddSteps(call, book, contests, call.GetOwnUser("userId"), call.GetNumber("taskId"), call.Find("relatedID") ?? "", steps: 1))));
        routes.Add(new WebMethod(ServiceFamily.Achievement, "ResetUserAchievementPointTotal", call =>
        {
            // Any one reward ID of a task resets all of its progress. Rewards already collected
            // stay stored, so redeeming them again only repeats the old response.
            book.Reset(call.User!.Value, call.GetDecryptedRecord<List<int>>("achievementInfoIDs"));
            return ServiceResponse.Xml(new UserAchievementResetResponse { Success = Status.Success });
        }));
        routes.Add(new WebMethod(ServiceFamily.Achievement, "GetUserAchievementTask", AuthenticationKind.Token, call =>
            ServiceResponse.Xml(new ArrayOfUserAchievementTask
            {
                UserAchievementTask = [.. book.GetProgress(call.GetOwnUser("userId"))],
            })));
        routes.Add(new WebMethod(ServiceFamily.AchievementV2, "GetUserAchievementTaskRedeemableRewards", AuthenticationKind.Token, call =>
        {
            // This has to run before the waiting rewards are read, or rewards created now would be
            // missing from the answer.
            contests.CreateRewards(call.User!.Value, book, call.Clock.GetUtcNow());
            return ServiceResponse.Xml(new UserAchievementTaskRedeemableRewards { RedeemableRewards = [.. book.GetWaitingRewards(call.User.Value)] });
        }));
        // The book builds the whole response itself because it stores the body and returns the
        // same bytes on a repeated request.
        routes.Add(new WebMethod(ServiceFamily.AchievementV2, "RedeemUserAchievementTaskReward", AuthenticationKind.Token, call =>
            book.Redeem(call.User!.Value, call.GetNumber("achievementInfoID"))));
    }

    /// <summary>
    /// Counts the steps of one task in a request. If the task belongs to another user or to a group, only this one fails; the others
    /// still count.
    /// </summary>
    private static AchievementTaskSetResponse AddSteps(WebCall call, TaskBook book, Contests contests, AchievementTask task) =>
        task.EntityTypeID == AchievementOwner.USER && Guid.TryParse(task.OwnerID, out Guid owner) && owner == call.User
            ? AddSteps(call, book, contests, owner, task.TaskID, task.RelatedID, task.Points)
            : new AchievementTaskSetResponse();

    /// <summary>
    /// Tasks that the contests claim as place tasks cannot be advanced by a report. A refused
    /// report gets an empty response instead of an exception, so the other tasks of a request still
    /// count.
    /// </summary>
    private static AchievementTaskSetResponse AddSteps(WebCall call, TaskBook book, Contests contests, Guid owner, int taskId, string related, int steps) =>
        related.Length <= MaxNameLength && !contests.IsPlaceTask(taskId)
            ? book.AddSteps(owner, taskId, related, steps, call.Clock.GetUtcNow())
            : new AchievementTaskSetResponse();
}
