namespace Veltrix.Tutorials;

/// <summary>Waits for some seconds, in which the lesson runs.</summary>
public class TutorialStepHandlerTimed : TutorialStepHandler
{
    private float mPassed;

    public override void StepUpdate()
    {
        base.StepUpdate();
        mPassed += Runtime.Current.Time.Delta;
        if (mPassed > pTutStep._StepDetails._StepTimeSeconds)
        {
            Report();
        }
    }
}
