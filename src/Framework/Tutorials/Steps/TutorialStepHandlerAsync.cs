namespace Veltrix.Tutorials;

/// <summary>Waits for a message from the game.</summary>
public class TutorialStepHandlerAsync : TutorialStepHandler
{
    public void AsyncMessageRecieved(string message)
    {
        if (message == pTutStep._StepDetails._AsyncMessageString)
        {
            ReportProgress();
        }
    }
}
