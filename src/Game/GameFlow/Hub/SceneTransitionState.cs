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

    private void OnLevelReady(string sceneName)
    {
        // Another scene can come first, when a change was under way already.
        if (sceneName == mTransition!.SceneName)
        {
            pStateManager.SetState(mTransition.State, [.. mTransition.StateParams]);
        }
    }
}
