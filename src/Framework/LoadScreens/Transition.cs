namespace Veltrix.LoadScreens;

/// <summary>Sits in the short scene between two others: lets go of the old one's resources, then sends the game on.</summary>
public class Transition : VlxBehaviour
{
    public float _delayTime = 0.1f;

    protected override void OnCreated()
    {
        VlxDebug.Log("Transition level started!!!", 25);
        ResourceManager.ProcessTransitionLevel();
        GC.Collect();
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
