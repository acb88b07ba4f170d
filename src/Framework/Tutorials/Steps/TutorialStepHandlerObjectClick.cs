using Veltrix.Scenery;

namespace Veltrix.Tutorials;

/// <summary>Waits for a click on one of several scene objects, which it makes clickable.</summary>
public class TutorialStepHandlerObjectClick : TutorialStepHandler
{
    /// <summary>The objects that are waited for, with the cursors that they had.</summary>
    private readonly Dictionary<SceneObject, string> mWaitForGameObjects = [];

    private int mObjectsClicked;

    public override void SetupTutorialStep()
    {
        base.SetupTutorialStep();
        foreach (string name in pTutStep._StepDetails._WaitForClickableObject)
        {
            SceneObject? found = name.Length > 0 ? FindObject(name) : null;
            if (found != null && !mWaitForGameObjects.ContainsKey(found))
            {
                Prepare(found);
            }
        }
    }

    public override void StepUpdate()
    {
        base.StepUpdate();
        if (mObjectsClicked > 0)
        {
            Report();
        }
    }

    /// <summary>Counts a click, if the object is waited for.</summary>
    public void ObjectClicked(SceneObject clicked)
    {
        if (mWaitForGameObjects.Remove(clicked, out string? cursor))
        {
            mObjectsClicked++;
            GiveBack(clicked, cursor);
        }
    }

    protected override void StopWatching()
    {
        foreach ((SceneObject waited, string cursor) in mWaitForGameObjects)
        {
            GiveBack(waited, cursor);
        }
        mWaitForGameObjects.Clear();
    }

    private void Prepare(SceneObject target)
    {
        ObjectClickable clickable = target.TryGet(out ObjectClickable? own) ? own : target.Add<ObjectClickable>();
        mWaitForGameObjects[target] = clickable._RollOverCursorName;
        clickable._Range = pTutStep._StepDetails._ProximityDistance;
        clickable._ObjectClickedCallback += ObjectClicked;
        clickable._UseGlobalActive = false;
        clickable._RollOverCursorName = pTutStep._StepDetails._RollOverCursorName;
    }

    private void GiveBack(SceneObject target, string cursor)
    {
        if (target != null && target.TryGet(out ObjectClickable? clickable))
        {
            clickable._ObjectClickedCallback -= ObjectClicked;
            clickable._RollOverCursorName = cursor;
        }
    }
}
