using Backend.Services;
using Backend.State;
using Veltrix.Achievement;

namespace Backend.Progress;

/// <summary>The users' progress in tasks, and the rewards that they can collect.</summary>
internal sealed class TaskBook
{
    private readonly StateStore state;
    private readonly List<TaskRules> tasks;
    private readonly Dictionary<int, TaskRules> tasksById;
    private readonly Dictionary<int, (TaskRules Task, TaskLevel Level)> tasksByReward;

    public TaskBook(StateStore state, List<TaskRules> tasks)
    {
        this.state = state;
        this.tasks = tasks;
        tasksById = tasks.ToDictionary(static task => task.ID);
        tasksByReward = tasks.SelectMany(static task => task.Levels.Select(level => (task, level))).ToDictionary(static pair => pair.level.Info);
        state.Upgrade(
            "tasks",
            $"CREATE TABLE taskCount (user TEXT NOT NULL, taskGroup INTEGER NOT NULL, steps INTEGER NOT NULL, PRIMARY KEY (user, taskGroup)) WITHOUT ROWID",
            $"""
            CREATE TABLE taskStep (
                user TEXT NOT NULL, taskGroup INTEGER NOT NULL, related TEXT NOT NULL,
                PRIMARY KEY (user, taskGroup, related)) WITHOUT ROWID
            """,
            // A collected reward keeps the response with which it was given.
            $"""
            CREATE TABLE taskReward (
                user TEXT NOT NULL, info INTEGER NOT NULL, reached INTEGER NOT NULL, answer BLOB,
                PRIMARY KEY (user, info)) WITHOUT ROWID
            """,
            // Two challenges used to need 3 and 4 words and now need fewer. Progress is set to one word before the end, because a
            // task that is complete but has no reward could never be finished.
            $"""
            UPDATE taskCount SET steps = CASE taskGroup WHEN 6108 THEN 0 ELSE 1 END
            WHERE (taskGroup = 6108 AND steps < 3) OR (taskGroup = 6124 AND steps IN (2, 3))
            """,
            // The same for a challenge that now needs 4 words instead of 8.
            $"UPDATE taskCount SET steps = 3 WHERE taskGroup = 6126 AND steps BETWEEN 4 AND 7");
    }

    /// <summary>Counts steps of a task, and creates the reward for each level that they reach.</summary>
    public AchievementTaskSetResponse AddSteps(Guid user, int taskId, string related, int steps, DateTimeOffset now)
    {
        if (steps < 0 || !tasksById.TryGetValue(taskId, out TaskRules? task))
        {
            return new AchievementTaskSetResponse();
        }
        var response = new AchievementTaskSetResponse { Success = true, AchievementTaskGroupID = task.Group };
        if (task.CountsOnce && related.Length > 0
            && state.Execute($"INSERT OR IGNORE INTO taskStep VALUES ({user.ToString()}, {task.Group}, {related})") == 0)
        {
            return response;
        }
        int oldCount = GetStepCount(user, task);
        int newCount = (int)Math.Min(oldCount + Math.Max(steps, 1L), task.Levels[^1].Count);
        state.Execute($"INSERT INTO taskCount VALUES ({user.ToString()}, {task.Group}, {newCount}) ON CONFLICT DO UPDATE SET steps = excluded.steps");
        foreach ((int index, TaskLevel level) in task.Levels.Index())
        {
            if (level.Count > oldCount && level.Count <= newCount)
            {
                CreateReward(user, task, level, now);
                response.AchievementInfoID = level.Info;
                response.Level = index + 1;
                response.LastLevelCompleted = level == task.Levels[^1];
            }
        }
        return response;
    }

    /// <summary>
    /// Completes a task that has one level. Returns false while the reward for its last completion is not collected; an unknown task
    /// counts as completed.
    /// </summary>
    public bool Complete(Guid user, int taskId, DateTimeOffset now) =>
        !tasksById.ContainsKey(taskId) || AddSteps(user, taskId, "", int.MaxValue, now).AchievementInfoID is not null;

    /// <summary>Returns a user's progress in all tasks, including those not begun, because the game only reports steps of tasks that it finds here.</summary>
    public IEnumerable<UserAchievementTask> GetProgress(Guid user)
    {
        Dictionary<int, int> counts = state.Query(
            $"SELECT taskGroup, steps FROM taskCount WHERE user = {user.ToString()}",
            static row => KeyValuePair.Create(row.GetInt32(0), row.GetInt32(1))).ToDictionary();
        foreach (TaskRules task in tasks)
        {
            int count = counts.GetValueOrDefault(task.Group);
            int next = task.Levels.FindIndex(level => level.Count > count);
            yield return new UserAchievementTask
            {
                AchievementTaskGroupID = task.Group,
                AchievedQuantity = count,
                NextLevel = next < 0 ? null : next + 1,
                QuantityRequired = next < 0 ? null : task.Levels[next].Count - count,
                NextLevelAchievementRewards = next < 0 ? [] : [.. task.Levels[next].Rewards],
            };
        }
    }

    /// <summary>Returns the rewards that a user can collect.</summary>
    public IEnumerable<UserAchievementTaskRedeemableReward> GetWaitingRewards(Guid user) =>
        from waiting in state.Query(
            $"SELECT info, reached FROM taskReward WHERE user = {user.ToString()} AND answer IS NULL ORDER BY info",
            static row => (Info: row.GetInt32(0), Reached: DateTimeOffset.FromUnixTimeSeconds(row.GetInt64(1))))
        where tasksByReward.ContainsKey(waiting.Info)
        select new UserAchievementTaskRedeemableReward
        {
            AchievementInfoID = waiting.Info,
            CompletedDate = waiting.Reached.DateTime,
            IsRedeemed = false,
            AchievementTaskRewards = [.. tasksByReward[waiting.Info].Level.Rewards],
        };

    /// <summary>Gives a waiting reward. If it is requested again, the first response is repeated and nothing more is given.</summary>
    public ServiceResponse Redeem(Guid user, int info)
    {
        List<byte[]?> rows = state.Query(
            $"SELECT answer FROM taskReward WHERE user = {user.ToString()} AND info = {info}",
            static row => row.IsDBNull(0) ? null : row.GetFieldValue<byte[]>(0));
        if (rows.Count == 0 || !tasksByReward.TryGetValue(info, out (TaskRules Task, TaskLevel Level) reward))
        {
            return ServiceResponse.Xml(new RedeemUserAchievementTaskResponse());
        }
        if (rows[0] is { } earlierBody)
        {
            return ServiceResponse.Xml("") with { Body = earlierBody };
        }
        ServiceResponse response = ServiceResponse.Xml(new RedeemUserAchievementTaskResponse
        {
            Success = true,
            AchievementRewards = RewardPayer.Pay(state, user, [.. reward.Level.Rewards.Select(static promised => new AchievementReward
            {
                Amount = promised.RewardQuantity,
                PointTypeID = promised.PointTypeID,
                ItemID = promised.ItemID ?? 0,
            })]),
        });
        state.Execute($"UPDATE taskReward SET answer = {response.Body.ToArray()} WHERE user = {user.ToString()} AND info = {info}");
        if (reward.Task.Restarts && reward.Level == reward.Task.Levels[^1])
        {
            DeleteProgress(user, reward.Task);
        }
        return response;
    }

    /// <summary>Resets the tasks of some rewards, and deletes the rewards that were not collected.</summary>
    public void Reset(Guid user, IEnumerable<int> infos)
    {
        foreach (TaskRules task in infos.Where(tasksByReward.ContainsKey).Select(info => tasksByReward[info].Task).Distinct())
        {
            DeleteProgress(user, task);
            foreach (TaskLevel level in task.Levels)
            {
                state.Execute($"DELETE FROM taskReward WHERE user = {user.ToString()} AND info = {level.Info} AND answer IS NULL");
            }
        }
    }

    private void CreateReward(Guid user, TaskRules task, TaskLevel level, DateTimeOffset now)
    {
        if (task.Restarts)
        {
            state.Execute($"DELETE FROM taskReward WHERE user = {user.ToString()} AND info = {level.Info}");
        }
        state.Execute($"INSERT OR IGNORE INTO taskReward (user, info, reached) VALUES ({user.ToString()}, {level.Info}, {now.ToUnixTimeSeconds()})");
    }

    private void DeleteProgress(Guid user, TaskRules task)
    {
        state.Execute($"DELETE FROM taskCount WHERE user = {user.ToString()} AND taskGroup = {task.Group}");
        state.Execute($"DELETE FROM taskStep WHERE user = {user.ToString()} AND taskGroup = {task.Group}");
    }

    private int GetStepCount(Guid user, TaskRules task) =>
        state.QueryValue<int>($"SELECT steps FROM taskCount WHERE user = {user.ToString()} AND taskGroup = {task.Group}");
}
