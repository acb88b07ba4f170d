namespace Veltrix.Tutorials;

/// <summary>Asks the game how far the step is. Such a step changes nothing and brings nothing.</summary>
public class TutorialStepHandlerCustom : TutorialStepHandler
{
    private bool mIsMissingTold;

    public override void SetupTutorialStep()
    {
    }

    public override void FinishTutorialStep()
    {
    }

    public override void StepUpdate()
    {
        TutorialStepDetails details = pTutStep._StepDetails;
        if (details._CustomHandler?.GetTutorialStepProgress() is { } progress)
        {
            Report(progress._Completed, progress._Total);
        }
        if (details._SpawnObject.Length == 0 || details._SpawnAt.Length == 0)
        {
            return;
        }
        SceneObject? spawned = Finder.ByName(details._SpawnObject);
        SceneObject? place = Finder.ByName(details._SpawnAt);
        if (spawned != null && place != null)
        {
            spawned.Transform.Position = place.Transform.Position;
            spawned.Transform.Rotation = place.Transform.Rotation;
        }
        else if (!mIsMissingTold)
        {
            mIsMissingTold = true;
            VlxDebug.LogError("Either spawnObject or spawnTo is null");
        }
    }
}
