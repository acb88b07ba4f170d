using Backend.Services;
using Backend.State;
using Veltrix.Achievement;

namespace Backend.Progress;

/// <summary>How far users are with their tasks, and the rewards that wait for them.</summary>
internal sealed class TaskBook
{
    private readonly StateStore state;
    private readonly List<TaskRules> tasks;
    private readonly Dictionary<int, TaskRules> byNumber;
    private readonly Dictionary<int, (TaskRules Task, TaskLevel Level)> byReward;

    public TaskBook(StateStore state, List<TaskRules> tasks)
    {
        this.state = state;
        this.tasks = tasks;
        byNumber = tasks.ToDictionary(static task => task.ID);
        byReward = tasks.SelectMany(static task => task.Levels.Select(level => (task, level))).ToDictionary(static pair => pair.level.Info);
        state.Upgrade(
            "tasks",
            $"CREATE TABLE taskCount (user TEXT NOT NULL, taskGroup INTEGER NOT NULL, steps INTEGER NOT NULL, PRIMARY KEY (user, taskGroup)) WITHOUT ROWID",
            $"CREATE TABLE taskStep (user TEXT NOT NULL, taskGroup INTEGER NOT NULL, related TEXT NOT NULL, PRIMARY KEY (user, taskGroup, related)) WITHOUT ROWID",
            // A reward that was fetched keeps the answer with which it was given.
            $"CREATE TABLE taskReward (user TEXT NOT NULL, info INTEGER NOT NULL, reached INTEGER NOT NULL, answer BLOB, PRIMARY KEY (user, info)) WITHOUT ROWID",
            // Two challenges ask for fewer words than they did, 3 and 4. The last word of those that were begun is still to come: a full one without a reward could never be done.
            $"UPDATE taskCount SET steps = CASE taskGroup WHEN 6108 THEN 0 ELSE 1 END WHERE (taskGroup = 6108 AND steps < 3) OR (taskGroup = 6124 AND steps IN (2, 3))",
            // Later a third one, 4 instead of 8.
            $"UPDATE taskCount SET steps = 3 WHERE taskGroup = 6126 AND steps BETWEEN 4 AND 7");
    }

    /// <summary>Counts steps of a task. Every level that they reach lays out its reward.</summary>
    public AchievementTaskSetResponse Count(Guid user, int taskId, string related, int steps, DateTimeOffset now)
    {
        if (steps < 0 || !byNumber.TryGetValue(taskId, out TaskRules? task))
        {
            return new AchievementTaskSetResponse();
        }
        var answer = new AchievementTaskSetResponse { Success = true, AchievementTaskGroupID = task.Group };
        if (task.CountsOnce && related.Length > 0
            && state.Execute($"INSERT OR IGNORE INTO taskStep VALUES ({user.ToString()}, {task.Group}, {related})") == 0)
        {
            return answer;
        }
        int before = CountOf(user, task);
        int after = (int)Math.Min(before + Math.Max(steps, 1L), task.Levels[^1].Count);
        state.Execute($"INSERT INTO taskCount VALUES ({user.ToString()}, {task.Group}, {after}) ON CONFLICT DO UPDATE SET steps = excluded.steps");
        foreach ((int index, TaskLevel level) in task.Levels.Index())
        {
            if (level.Count > before && level.Count <= after)
            {
                LayOut(user, task, level, now);
                answer.AchievementInfoID = level.Info;
                answer.Level = index + 1;
                answer.LastLevelCompleted = level == task.Levels[^1];
            }
        }
        return answer;
    }

    /// <summary>Completes a task that has one level; false while its reward from the time before still waits.</summary>
    public bool Award(Guid user, int taskId, DateTimeOffset now) => !byNumber.ContainsKey(taskId) || Count(user, taskId, "", int.MaxValue, now).AchievementInfoID is not null;

    /// <summary>How far a user is with every task there is, also with those not begun: the game reports steps only of what it finds here.</summary>
    public IEnumerable<UserAchievementTask> ProgressOf(Guid user)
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

    /// <summary>The rewards that wait for a user.</summary>
    public IEnumerable<UserAchievementTaskRedeemableReward> RewardsFor(Guid user) =>
        from waiting in state.Query(
            $"SELECT info, reached FROM taskReward WHERE user = {user.ToString()} AND answer IS NULL ORDER BY info",
            static row => (Info: row.GetInt32(0), Reached: DateTimeOffset.FromUnixTimeSeconds(row.GetInt64(1))))
        where byReward.ContainsKey(waiting.Info)
        select new UserAchievementTaskRedeemableReward
        {
            AchievementInfoID = waiting.Info,
            CompletedDate = waiting.Reached.DateTime,
            IsRedeemed = false,
            AchievementTaskRewards = [.. byReward[waiting.Info].Level.Rewards],
        };

    /// <summary>Gives a reward that waits. Asked for again, it answers as the first time and gives nothing more.</summary>
    public WebAnswer Redeem(Guid user, int info)
    {
        List<byte[]?> found = state.Query(
            $"SELECT answer FROM taskReward WHERE user = {user.ToString()} AND info = {info}",
            static row => row.IsDBNull(0) ? null : row.GetFieldValue<byte[]>(0));
        if (found.Count == 0 || !byReward.TryGetValue(info, out (TaskRules Task, TaskLevel Level) reward))
        {
            return WebAnswer.Xml(new RedeemUserAchievementTaskResponse());
        }
        if (found[0] is { } given)
        {
            return WebAnswer.Xml("") with { Body = given };
        }
        WebAnswer answer = WebAnswer.Xml(new RedeemUserAchievementTaskResponse
        {
            Success = true,
            AchievementRewards = RewardPayer.Pay(state, user, [.. reward.Level.Rewards.Select(static promised => new AchievementReward
            {
                Amount = promised.RewardQuantity,
                PointTypeID = promised.PointTypeID,
                ItemID = promised.ItemID ?? 0,
            })]),
        });
        state.Execute($"UPDATE taskReward SET answer = {answer.Body.ToArray()} WHERE user = {user.ToString()} AND info = {info}");
        if (reward.Task.Restarts && reward.Level == reward.Task.Levels[^1])
        {
            Forget(user, reward.Task);
        }
        return answer;
    }

    /// <summary>Sets the tasks of some rewards back to the beginning, and takes away what waits there.</summary>
    public void Reset(Guid user, IEnumerable<int> infos)
    {
        foreach (TaskRules task in infos.Where(byReward.ContainsKey).Select(info => byReward[info].Task).Distinct())
        {
            Forget(user, task);
            foreach (TaskLevel level in task.Levels)
            {
                state.Execute($"DELETE FROM taskReward WHERE user = {user.ToString()} AND info = {level.Info} AND answer IS NULL");
            }
        }
    }

    private void LayOut(Guid user, TaskRules task, TaskLevel level, DateTimeOffset now)
    {
        if (task.Restarts)
        {
            state.Execute($"DELETE FROM taskReward WHERE user = {user.ToString()} AND info = {level.Info}");
        }
        state.Execute($"INSERT OR IGNORE INTO taskReward (user, info, reached) VALUES ({user.ToString()}, {level.Info}, {now.ToUnixTimeSeconds()})");
    }

    private void Forget(Guid user, TaskRules task)
    {
        state.Execute($"DELETE FROM taskCount WHERE user = {user.ToString()} AND taskGroup = {task.Group}");
        state.Execute($"DELETE FROM taskStep WHERE user = {user.ToString()} AND taskGroup = {task.Group}");
    }

    private int CountOf(Guid user, TaskRules task) => state.Value<int>($"SELECT steps FROM taskCount WHERE user = {user.ToString()} AND taskGroup = {task.Group}");
}
