namespace Brindlemoor.Sanctuary;

/// <summary>Plays the walk and run animations of an animal that replaces the player's figure.</summary>
public class MorphAnimation : Component
{
    private const float FADE_SECONDS = 0.2f;

    /// <summary>Speed in metres per second from which the animal walks; from <see cref="MIN_RUN_SPEED"/> on it runs.</summary>
    private const float MIN_WALK_SPEED = 0.2f;
    private const float MIN_RUN_SPEED = 2f;

    private ClipPlayer mClips;
    private string mClip = "";

    protected override void OnStarted() => mClips = Get<ClipPlayer>()!;

    protected override void OnFrame()
    {
        float speed = (AvAvatar.mNetworkVelocity with { Y = 0f }).Length();
        string clip = speed < MIN_WALK_SPEED ? "Idle" : speed < MIN_RUN_SPEED ? "Walk" : "Run";
        if (clip != mClip)
        {
            mClip = clip;
            mClips.CrossFade(clip, FADE_SECONDS);
        }
    }
}
