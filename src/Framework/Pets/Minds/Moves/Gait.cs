namespace Veltrix.Pet;

/// <summary>Whether a creature walks or runs to a place. It changes its mind only when the distance has changed enough.</summary>
internal struct Gait
{
    private const float FADE = 0.3f;

    private bool isRunning;

    /// <summary>Has the gait for a distance played; true while it walks.</summary>
    public bool Walks(AIActor actor, string walkAnim, string runAnim, float distance, float walkWhenCloserThan, float runWhenFartherThan)
    {
        float band = runWhenFartherThan - walkWhenCloserThan;
        float haste = band > 0f ? Math.Clamp((distance - walkWhenCloserThan) / band, 0f, 1f) : distance > walkWhenCloserThan ? 1f : 0f;
        bool walks = actor.IsPlaying(walkAnim);
        bool runs = actor.IsPlaying(runAnim);
        bool wasRunning = runs && (!walks || isRunning);
        isRunning = haste > (walks && !wasRunning ? 0.6f : 0.4f);
        if (isRunning != wasRunning || !(walks || runs))
        {
            actor.FadeTo(isRunning ? runAnim : walkAnim, FADE);
        }
        // Swimmers have one clip for both.
        return walkAnim == runAnim ? !isRunning : actor.IsPlaying(walkAnim);
    }
}
