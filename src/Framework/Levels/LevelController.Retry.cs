using System.Linq;

namespace Veltrix.Core;

// What a scene waits for can fail to load: the player decides when to try again.
public abstract partial class LevelController
{
    private bool mIsAskingForRetry;

    /// <summary>Tells the player that something of the scene did not arrive, and tries again when asked to.</summary>
    protected abstract void AskForRetry(Action retry);

    private void OfferRetry()
    {
        if (!mIsAskingForRetry && pSubjects.Any(HasFailed))
        {
            mIsAskingForRetry = true;
            AskForRetry(StartFailedAgain);
        }
    }

    private void StartFailedAgain()
    {
        mIsAskingForRetry = false;
        foreach (Subject subject in pSubjects.Where(HasFailed).ToArray())
        {
            subject.Start?.Invoke();
        }
    }

    private static bool HasFailed(Subject subject) => subject.HasFailed?.Invoke() ?? false;
}
