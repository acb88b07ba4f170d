namespace Veltrix.Tutorials;

/// <summary>Waits for a number of seconds, not counting pauses of the tutorial.</summary>
public class TutorialStepHandlerTimed : TutorialStepHandler
{
    private float mElapsedSeconds;

    public override void StepUpdate()
    {
        base.StepUpdate();
        mElapsedSeconds += Runtime.Current.Time.Delta;
        if (mElapsedSeconds > pTutStep._StepDetails._StepTimeSeconds)
        {
            ReportProgress();
        }
    }
}
