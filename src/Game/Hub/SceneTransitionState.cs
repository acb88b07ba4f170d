namespace Brindlemoor.GameFlow;

/// <summary>Changes the scene and enters the wanted state there.</summary>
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

    /// <summary>A player who signs out on the way does not arrive.</summary>
    protected override void OnDestroyed() => CommonLevelBrm.OnLevelReady -= OnLevelReady;

    private void OnLevelReady(string sceneName)
    {
        if (sceneName == mTransition!.SceneName)
        {
            pStateManager.SetState(mTransition.State, [.. mTransition.StateParams]);
        }
        else
        {
            StartRoutine(AskAgain(mTransition.SceneName));
        }
    }

    /// <summary>Another scene came first: its change was under way, and ours was not taken.</summary>
    private static IEnumerator AskAgain(string sceneName)
    {
        // That scene still has to open its curtain.
        yield return null;
        ResourceManager.LoadLevel(sceneName);
    }
}
