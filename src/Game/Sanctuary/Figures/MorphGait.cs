namespace Brindlemoor.Sanctuary;

/// <summary>Lets an animal that stands in for the player's figure walk and run as that moves.</summary>
public class MorphGait : Component
{
    private const float FADE = 0.2f;

    /// <summary>From these speeds on it walks, and runs.</summary>
    private const float WALK = 0.2f;
    private const float RUN = 2f;

    private ClipPlayer mClips;
    private string mClip = "";

    protected override void OnStarted() => mClips = Get<ClipPlayer>()!;

    protected override void OnFrame()
    {
        float speed = (AvAvatar.mNetworkVelocity with { Y = 0f }).Length();
        string clip = speed < WALK ? "Idle" : speed < RUN ? "Walk" : "Run";
        if (clip != mClip)
        {
            mClip = clip;
            mClips.CrossFade(clip, FADE);
        }
    }
}
