namespace Brindlemoor.GameFlow;

/// <summary>Loads another scene and enters the requested state there.</summary>
public class SceneTransitionState : BaseStateLogic
{
    private SceneTransitionData? mTransition;

    public override void Initialize(List<object?> stateParams)
    {
        base.Initialize(stateParams);
        mTransition = (SceneTransitionData)stateParams[0]!;
        CommonLevelBrm.OnLevelReady += OnLevelReady;
        ResourceManager.LoadLevel(mTransition.SceneName);
    }

    public override void DeInitialize()
    {
        base.DeInitialize();
        CommonLevelBrm.OnLevelReady -= OnLevelReady;
    }

    /// <summary>Stops waiting for the scene if the player logs out in the meantime.</summary>
    protected override void OnDestroyed() => CommonLevelBrm.OnLevelReady -= OnLevelReady;

    private void OnLevelReady(string sceneName)
    {
        if (sceneName == mTransition!.SceneName)
        {
            pStateManager.SetState(mTransition.State, [.. mTransition.StateParams]);
        }
        else
        {
            StartRoutine(RetryLoad(mTransition.SceneName));
        }
    }

    /// <summary>Requests the scene again. Another one came first because it was already loading, and the first request was ignored.</summary>
    private static IEnumerator RetryLoad(string sceneName)
    {
        // Waits a frame, so that the other scene can close its loading screen.
        yield return null;
        ResourceManager.LoadLevel(sceneName);
    }
}
