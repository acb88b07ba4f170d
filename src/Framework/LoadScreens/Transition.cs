namespace Veltrix.LoadScreens;

/// <summary>Runs in the short scene between two others: unloads the old scene's resources, then loads the new scene.</summary>
public class Transition : VlxBehaviour
{
    public float _delayTime = 0.1f;

    protected override void OnCreated()
    {
        VlxDebug.Log("Transition level started!!!", 25);
        // This also collects the garbage.
        ResourceManager.ProcessTransitionLevel();
        GC.WaitForPendingFinalizers();
    }

    protected override void OnFrame()
    {
        if (Runtime.Current.Time.SinceSceneLoaded > _delayTime)
        {
            Enabled = false;
            ResourceManager.TransitionToLevel();
        }
    }
}
