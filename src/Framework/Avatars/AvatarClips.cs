namespace Veltrix.Avatars;

/// <summary>
/// Belongs on a figure's body and plays clips by name. The animation graph is disabled meanwhile and continues after the clip. A clip
/// without an end plays until the figure's state changes.
/// </summary>
public class AvatarClips : VlxBehaviour
{
    private GraphPlayer? mGraph;
    private AvatarController? mController;
    private PlayedClip? mClip;
    private (AvatarState, AvatarSubState) mStateAtStart;

    private (AvatarState, AvatarSubState) pCurrentState => mController == null ? default : (mController.pState, mController.pSubState);

    /// <summary>Message handler: plays a clip with a cross-fade.</summary>
    public void Animate(AvatarAnimation inSettings) => Play(inSettings, inSettings.IsEnabled(AvatarAnimation.USE_FADE_LENGTH) ? inSettings.mFadeLength : 0f);

    /// <summary>Message handler: plays a clip at once, without a fade.</summary>
    public void ApplyAnim(AvatarAnimation inSettings) => Play(inSettings, 0f);

    /// <summary>Stops the clip and lets the animation graph continue.</summary>
    public void End()
    {
        if (mClip is not null && animation != null)
        {
            animation.Stop();
        }
        mClip = null;
        if (mGraph != null)
        {
            mGraph.Enabled = true;
        }
    }

    protected override void OnCreated()
    {
        mGraph = Get<GraphPlayer>();
        mController = GetAbove<AvatarController>(includeInactive: true);
    }

    protected override void OnLateFrame()
    {
        if (mClip is { } clip && mGraph != null && (!clip.IsPlaying || (clip.Wrap != ClipWrap.Once && pCurrentState != mStateAtStart)))
        {
            End();
        }
    }

    private void Play(AvatarAnimation settings, float fadeSeconds)
    {
        if (mGraph != null && mController != null && settings.mName == mController.pCurrentStateData?._StateAnims._Idle)
        {
            // The graph shows standing, walking and running better than single clips.
            End();
            return;
        }
        if (animation == null || animation[settings.mName ?? ""] is not { } clip)
        {
            return;
        }
        clip.Wrap = settings.IsEnabled(AvatarAnimation.USE_WRAP_MODE) ? settings.mWrapMode : clip.Clip.Wrap;
        clip.Speed = settings.IsEnabled(AvatarAnimation.USE_SPEED) ? settings.mSpeed : 1f;
        clip.IsAdditive = settings.mIsAdditive;
        // The graph and a clip can't be cross-faded.
        animation.CrossFade(clip.Name, mClip is { IsPlaying: true } ? fadeSeconds : 0f);
        if (settings.IsEnabled(AvatarAnimation.USE_OFFSET) && settings.mOffset != 0f)
        {
            clip.NormalizedTime = settings.mOffset;
        }
        mClip = clip;
        mStateAtStart = pCurrentState;
        if (mGraph != null)
        {
            mGraph.Enabled = false;
        }
    }
}
