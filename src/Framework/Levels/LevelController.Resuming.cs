namespace Veltrix.Core;

// Calls to which the server has not responded yet are continued in the background.
public abstract partial class LevelController
{
    private const float SECONDS_BETWEEN_RETRIES = 10f;

    private static bool mIsResumeDue;

    private bool mHasResumed;
    private float mNextResumeTime;

    /// <summary>Continues all calls in the next frame instead of after the usual interval, for example because the server responds again.</summary>
    public static void ResumeSoon() => mIsResumeDue = true;

    private void ResumeWhenDue()
    {
        if ((mHasResumed && !mIsResumeDue && Runtime.Current.Time.UnscaledNow < mNextResumeTime) || !CommonInventoryData.pIsReady)
        {
            // Not due yet, or no player is logged in.
            return;
        }
        bool isNewScene = !mHasResumed;
        mHasResumed = true;
        mIsResumeDue = false;
        mNextResumeTime = Runtime.Current.Time.UnscaledNow + SECONDS_BETWEEN_RETRIES;
        foreach (DataLifecycle lifecycle in pDataLifecycles)
        {
            try
            {
                lifecycle.Resume?.Invoke(isNewScene);
            }
            catch (Exception failure)
            {
                // An exception in one of them must not prevent the others from resuming, now or at the next try.
                EngineLog.Exception(failure, this);
            }
        }
    }
}
