namespace Veltrix.Pet;

/// <summary>Decides whether a creature walks or runs. It switches only when the distance has changed enough, to avoid constant changes.</summary>
internal struct Gait
{
    private const float FADE_SECONDS = 0.3f;

    private bool mIsRunning;

    /// <summary>Plays the walk or run animation for a distance, and returns whether the creature walks.</summary>
    public bool PlayWalkOrRun(AIActor actor, string walkAnim, string runAnim, float distance, float walkWhenCloserThan, float runWhenFartherThan)
    {
        float range = runWhenFartherThan - walkWhenCloserThan;
        float runFactor = range > 0f ? Math.Clamp((distance - walkWhenCloserThan) / range, 0f, 1f) : distance > walkWhenCloserThan ? 1f : 0f;
        bool isPlayingWalk = actor.IsPlaying(walkAnim);
        bool isPlayingRun = actor.IsPlaying(runAnim);
        bool wasRunning = isPlayingRun && (!isPlayingWalk || mIsRunning);
        mIsRunning = runFactor > (isPlayingWalk && !wasRunning ? 0.6f : 0.4f);
        if (mIsRunning != wasRunning || !(isPlayingWalk || isPlayingRun))
        {
            actor.FadeTo(mIsRunning ? runAnim : walkAnim, FADE_SECONDS);
        }
        // Swimming creatures have the same clip for both.
        return walkAnim == runAnim ? !mIsRunning : actor.IsPlaying(walkAnim);
    }
}
