namespace Veltrix.Core;

// What the services have still to hear or to answer goes on by itself, beside the play.
public abstract partial class LevelController
{
    private const float SECONDS_BETWEEN_TRIES = 10f;

    private static bool mIsResumeDue;

    private bool mHasResumed;
    private float mResumeAt;

    /// <summary>Has all of it go on at once: the services answer again, or something is there that it has waited for.</summary>
    public static void ResumeSoon() => mIsResumeDue = true;

    private void ResumeWhenDue()
    {
        if ((mHasResumed && !mIsResumeDue && Runtime.Current.Time.UnscaledNow < mResumeAt) || !CommonInventoryData.pIsReady)
        {
            // Not due yet, or nobody plays.
            return;
        }
        bool isNewScene = !mHasResumed;
        mHasResumed = true;
        mIsResumeDue = false;
        mResumeAt = Runtime.Current.Time.UnscaledNow + SECONDS_BETWEEN_TRIES;
        foreach (Subject subject in pSubjects)
        {
            try
            {
                subject.Resume?.Invoke(isNewScene);
            }
            catch (Exception failure)
            {
                // One that fails must not hold up the others, now and each time.
                EngineLog.Exception(failure, this);
            }
        }
    }
}
