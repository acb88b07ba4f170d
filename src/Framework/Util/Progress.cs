/*
 * Keeps a value for each named task and averages them. AddTask and UpdateTask store values and,
 * unless told otherwise, call Recalculate, which calls ForceCompletion once the tasks are all at
 * exactly 1. From then on new tasks are refused with an error and updates are ignored.
 */
namespace Veltrix.Util;

/// <summary>The progress of named tasks, each from 0 to 1, and their average. Once it is complete, it stays complete.</summary>
public class Progress
{
    public bool pComplete { get; private set; }

    public float pProgress { get; private set; }

    public Dictionary<string, float> pTasks { get; } = [];

    public void AddTask(string name, bool forceRecalculate = true)
    {
        if (pComplete)
        {
            VlxDebug.LogError("ERROR: PROGRESS TASK ADD ATTEMPT AFTER COMPLETION!!");
        }
        else if (!pTasks.TryAdd(name, 0f))
        {
            VlxDebug.LogError($"ERROR: PROGRESS TASK ADD: there is a task \"{name}\" already");
        }
        else if (forceRecalculate)
        {
            Recalculate();
        }
    }

    public void UpdateTask(string name, float progress, bool forceRecalculate = true)
    {
        if (pComplete)
        {
            return;
        }
        // A name that was not added before becomes a new task here.
        pTasks[name] = progress;
        if (forceRecalculate)
        {
            Recalculate();
        }
    }

    public void Recalculate()
    {
        float sum = 0f;
        int completedCount = 0;
        foreach (float progress in pTasks.Values)
        {
            sum += progress;
            completedCount += progress == 1f ? 1 : 0;
        }
        // Without tasks this is 0 == 0 and completes at once, so the division below never has a
        // count of 0. Tasks at 1 and 0.5 give 0.75.
        if (completedCount == pTasks.Count)
        {
            ForceCompletion();
        }
        else
        {
            pProgress = sum / pTasks.Count;
        }
    }

    public void ForceCompletion()
    {
        pProgress = 1f;
        pComplete = true;
    }
}
