/*
 * Runs the current part of a step: it applies the widget changes, then loads a scene, loads a
 * prefab or raises an event. RunSubStep gives each run a new number, and delayed completions
 * compare theirs with mRunNumber before they call CompleteSubStep. That method calls RunSubStep
 * again for the next part, so parts that complete at once run nested in one call. End raises the
 * number too, which makes pending completions void.
 */
using Veltrix.Ui;

namespace Veltrix.FirstUse;

// Runs the parts of a step.
public partial class FUEManager
{
    /// <summary>Counts the parts that have been started, so that callbacks of an earlier part can be ignored.</summary>
    private int mRunNumber;

    protected override void OnSceneLoaded(string sceneName)
    {
        base.OnSceneLoaded(sceneName);
        if (mStepStarted && pCurrentStep._SubStep.Length > 0 && pCurrentSubStep._AutoComplete && pCurrentSubStep._SceneName == sceneName)
        {
            // Takes the number now, so the routine does nothing if the part is completed some
            // other way before the frame ends.
            StartRoutine(CompleteAfterFrame(mRunNumber));
        }
    }

    private IEnumerator CompleteAfterFrame(int runNumber)
    {
        yield return Wait.EndOfFrame;
        CompleteIfCurrent(runNumber);
    }

    private void CompleteIfCurrent(int runNumber)
    {
        if (runNumber == mRunNumber)
        {
            CompleteSubStep();
        }
    }

    private void RunSubStep()
    {
        int runNumber = ++mRunNumber;
        // Without parts, pCurrentSubStep would index an empty array. Completing here stores the
        // step as done, if it has an id, and moves on.
        if (pCurrentStep._SubStep.Length == 0)
        {
            CompleteIfCurrent(runNumber);
            return;
        }
        FUESubStep subStep = pCurrentSubStep;
        Array.ForEach(subStep._WidgetActions, Apply);
        if (subStep._SceneName.Length > 0 && subStep._SceneName != ResourceManager.pCurrentLevel)
        {
            ResourceManager.LoadLevel(subStep._SceneName);
        }
        else if (subStep._PrefabURL.Length > 0)
        {
            ResourceManager.LoadAssetFromBundle(subStep._PrefabURL, OnTemplateLoaded, typeof(SceneObject), inUserData: runNumber);
        }
        else
        {
            subStep._StepEvent?.Raise();
            // A handler may already have called OnStepComplete during Raise. If run 4 did so and
            // the next part became run 5, the check of 4 against 5 keeps that part from being
            // completed too.
            if (subStep._StepEvent is null || subStep._AutoComplete)
            {
                CompleteIfCurrent(runNumber);
            }
        }
    }

    private static void Apply(HudAction action)
    {
        SceneObject? item = Finder.ByName(action._ItemName);
        if (item == null || !item.TryGet(out UIWidget? widget))
        {
            return;
        }
        switch (action._Action)
        {
            case HUDWidgetState.DISABLE:
                widget.pState = WidgetState.DISABLED;
                break;
            case HUDWidgetState.ENABLE:
                widget.pState = WidgetState.INTERACTIVE;
                break;
            case HUDWidgetState.VISIBLE or HUDWidgetState.INVISIBLE:
                widget.pVisible = action._Action == HUDWidgetState.VISIBLE;
                break;
            // Without an animation no case matches, and the widget stays as it is.
            case HUDWidgetState.FLASH when widget.pAnim2D != null:
                widget.pAnim2D.Play("Flash");
                break;
        }
    }

    private void OnTemplateLoaded(string url, ResourceLoadEvent loadEvent, float progress, object? loaded, object? userData)
    {
        if (!loadEvent.IsFinal())
        {
            return;
        }
        if (loaded is not SceneObject template)
        {
            // The step is not stored as done, so the next start of the game loads the prefab again.
            EngineLog.Error("Could Not Load Gameobject from URL: " + url, this);
            return;
        }
        // The manager can be destroyed while the bundle loads; then no object is created and the
        // bundle is released.
        if (this == null)
        {
            ResourceManager.Unload(url);
            return;
        }
        BundleReference.Add(Instantiate(template), url);
        if ((int)userData! == mRunNumber && pCurrentSubStep._AutoComplete)
        {
            CompleteSubStep();
        }
    }
}
