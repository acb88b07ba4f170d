namespace Veltrix.Avatars;

/// <summary>
/// Stands on a figure's body and plays the clips that it is asked for by name. Its graph of motions rests meanwhile, and goes
/// on after a clip's end. One that has none is shown until the figure does something else.
/// </summary>
public class AvatarClips : VlxBehaviour
{
    private GraphPlayer? mGraph;
    private AvatarController? mController;
    private PlayedClip? mClip;
    private (AvatarState, AvatarSubState) mDoing;

    private (AvatarState, AvatarSubState) pDoing => mController == null ? default : (mController.pState, mController.pSubState);

    /// <summary>The message of a clip that others fade into.</summary>
    public void Animate(AvatarAnimation inSettings) => Play(inSettings, inSettings.IsEnabled(AvatarAnimation.USE_FADE_LENGTH) ? inSettings.mFadeLength : 0f);

    /// <summary>The message of a clip that is seen at once.</summary>
    public void ApplyAnim(AvatarAnimation inSettings) => Play(inSettings, 0f);

    /// <summary>Lets the graph go on.</summary>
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
        if (mClip is { } clip && mGraph != null && (!clip.IsPlaying || (clip.Wrap != ClipWrap.Once && pDoing != mDoing)))
        {
            End();
        }
    }

    private void Play(AvatarAnimation settings, float fadeSeconds)
    {
        if (mGraph != null && mController != null && settings.mName == mController.pCurrentStateData?._StateAnims._Idle)
        {
            // The graph knows better how the figure stands, walks and runs.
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
        // What the graph shows can't be faded out of.
        animation.CrossFade(clip.Name, mClip is { IsPlaying: true } ? fadeSeconds : 0f);
        if (settings.IsEnabled(AvatarAnimation.USE_OFFSET) && settings.mOffset != 0f)
        {
            clip.NormalizedTime = settings.mOffset;
        }
        mClip = clip;
        mDoing = pDoing;
        if (mGraph != null)
        {
            mGraph.Enabled = false;
        }
    }
}
