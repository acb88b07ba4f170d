/*
 * Polls the step's custom handler every frame and passes its progress on, which ends the step once
 * the completed amount reaches the total. The same update then holds one named object at the
 * position and rotation of another.
 */
namespace Veltrix.Tutorials;

/// <summary>Asks the game for the progress of a custom step. Its screen and object actions are not applied, and it gives no rewards.</summary>
public class TutorialStepHandlerCustom : TutorialStepHandler
{
    private bool mIsMissingLogged;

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
            // Progress of 2 out of 5 keeps the step running, 5 out of 5 ends it.
            ReportProgress(progress._Completed, progress._Total);
        }
        if (details._SpawnObject.Length == 0 || details._SpawnAt.Length == 0)
        {
            return;
        }
        SceneObject? spawned = Finder.ByName(details._SpawnObject);
        SceneObject? target = Finder.ByName(details._SpawnAt);
        if (spawned != null && target != null)
        {
            spawned.Transform.Position = target.Transform.Position;
            spawned.Transform.Rotation = target.Transform.Rotation;
        }
        else if (!mIsMissingLogged)
        {
            // The lookup repeats every frame, so without this flag the error would too.
            mIsMissingLogged = true;
            VlxDebug.LogError("Either spawnObject or spawnTo is null");
        }
    }
}
