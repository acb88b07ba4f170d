using System.Linq;

namespace Veltrix.Core;

// If something that a scene needs fails to load, the player decides when to try again.
public abstract partial class LevelController
{
    private bool mIsAskingForRetry;

    /// <summary>Tells the player that a part of the scene could not be loaded, and calls <paramref name="retry"/> when the player wants to try again.</summary>
    protected abstract void AskForRetry(Action retry);

    private void OfferRetry()
    {
        if (!mIsAskingForRetry && pDataLifecycles.Any(HasFailed))
        {
            mIsAskingForRetry = true;
            AskForRetry(RestartFailed);
        }
    }

    private void RestartFailed()
    {
        mIsAskingForRetry = false;
        foreach (DataLifecycle lifecycle in pDataLifecycles.Where(HasFailed).ToArray())
        {
            lifecycle.Start?.Invoke();
        }
    }

    private static bool HasFailed(DataLifecycle lifecycle) => lifecycle.HasFailed?.Invoke() ?? false;
}
