/*
 * Looks up both objects by name and compares their distance every frame, ending the step once they
 * are close enough.
 */
namespace Veltrix.Tutorials;

/// <summary>Waits for two objects to come near each other.</summary>
public class TutorialStepHandlerProximity : TutorialStepHandler
{
    private SceneObject? mProximityItem1;
    private SceneObject? mProximityItem2;

    public override void StepUpdate()
    {
        base.StepUpdate();
        TutorialStepDetails details = pTutStep._StepDetails;
        // A found object is kept; a missing one is searched for again each frame, so it may appear
        // after the step has started.
        mProximityItem1 = mProximityItem1 == null ? FindObject(details._ProximityItem1) : mProximityItem1;
        mProximityItem2 = mProximityItem2 == null ? FindObject(details._ProximityItem2) : mProximityItem2;
        // The limit is inclusive: at a _ProximityDistance of 3, a distance of exactly 3 ends the
        // step.
        if (mProximityItem1 != null && mProximityItem2 != null
            && Vector3.Distance(mProximityItem1.Transform.Position, mProximityItem2.Transform.Position) <= details._ProximityDistance)
        {
            ReportProgress();
        }
    }
}
