/*
 * Setup subscribes to the clicks of each named object it finds, and one click on any of them is
 * enough. The click is only counted when it arrives; the next update reports it, which ends the
 * step. Objects still waiting then get their cursor back and lose the subscription.
 */
using Veltrix.Scenery;

namespace Veltrix.Tutorials;

/// <summary>Waits for a click on one of several scene objects, which it makes clickable.</summary>
public class TutorialStepHandlerObjectClick : TutorialStepHandler
{
    /// <summary>The objects that the step waits for, with their original cursor names.</summary>
    private readonly Dictionary<SceneObject, string> mWaitForGameObjects = [];

    private int mObjectsClicked;

    public override void SetupTutorialStep()
    {
        base.SetupTutorialStep();
        foreach (string name in pTutStep._StepDetails._WaitForClickableObject)
        {
            SceneObject? found = name.Length > 0 ? FindObject(name) : null;
            // A name listed twice must not be set up again: the second pass would save the step's
            // own cursor as the original and subscribe twice.
            if (found != null && !mWaitForGameObjects.ContainsKey(found))
            {
                MakeClickable(found);
            }
        }
    }

    public override void StepUpdate()
    {
        base.StepUpdate();
        if (mObjectsClicked > 0)
        {
            ReportProgress();
        }
    }

    /// <summary>Counts a click if the step waits for the object.</summary>
    public void ObjectClicked(SceneObject clicked)
    {
        // A click can arrive through the object's callback and through the tutorial manager.
        // Removing the entry makes the second arrival count for nothing.
        if (mWaitForGameObjects.Remove(clicked, out string? cursor))
        {
            mObjectsClicked++;
            RestoreClickable(clicked, cursor);
        }
    }

    protected override void StopWatching()
    {
        foreach ((SceneObject target, string cursor) in mWaitForGameObjects)
        {
            RestoreClickable(target, cursor);
        }
        mWaitForGameObjects.Clear();
    }

    private void MakeClickable(SceneObject target)
    {
        ObjectClickable clickable = target.TryGet(out ObjectClickable? existing) ? existing : target.Add<ObjectClickable>();
        // The cursor must be saved before it is overwritten below.
        mWaitForGameObjects[target] = clickable._RollOverCursorName;
        clickable._Range = pTutStep._StepDetails._ProximityDistance;
        clickable._ObjectClickedCallback += ObjectClicked;
        clickable._UseGlobalActive = false;
        clickable._RollOverCursorName = pTutStep._StepDetails._RollOverCursorName;
    }

    private void RestoreClickable(SceneObject target, string cursor)
    {
        // The object or its clickable component may be gone by the time the step ends.
        if (target != null && target.TryGet(out ObjectClickable? clickable))
        {
            clickable._ObjectClickedCallback -= ObjectClicked;
            clickable._RollOverCursorName = cursor;
        }
    }
}
