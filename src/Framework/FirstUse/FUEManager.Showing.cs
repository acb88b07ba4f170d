using Veltrix.Ui;

namespace Veltrix.FirstUse;

// What the parts of a step do.
public partial class FUEManager
{
    /// <summary>Counts what was shown, so that late answers don't end what came after.</summary>
    private int mRun;

    protected override void OnSceneLoaded(string sceneName)
    {
        base.OnSceneLoaded(sceneName);
        if (mStepStarted && pCurrentStep._SubStep.Length > 0 && pCurrentSubStep._AutoComplete && pCurrentSubStep._SceneName == sceneName)
        {
            StartRoutine(CompleteAfterFrame(mRun));
        }
    }

    private IEnumerator CompleteAfterFrame(int run)
    {
        yield return Wait.EndOfFrame;
        Complete(run);
    }

    private void Complete(int run)
    {
        if (run == mRun)
        {
            CompleteSubStep();
        }
    }

    private void Execute()
    {
        int run = ++mRun;
        if (pCurrentStep._SubStep.Length == 0)
        {
            Complete(run);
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
            ResourceManager.LoadAssetFromBundle(subStep._PrefabURL, OnTemplateLoaded, typeof(SceneObject), inUserData: run);
        }
        else
        {
            subStep._StepEvent?.Raise();
            if (subStep._StepEvent is null || subStep._AutoComplete)
            {
                Complete(run);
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
            EngineLog.Error("Could Not Load Gameobject from URL: " + url, this);
            return;
        }
        if (this == null)
        {
            ResourceManager.Unload(url);
            return;
        }
        BundleUser.Add(Instantiate(template), url);
        if ((int)userData! == mRun && pCurrentSubStep._AutoComplete)
        {
            CompleteSubStep();
        }
    }
}
