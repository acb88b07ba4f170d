using Veltrix.Inputs;
using Veltrix.Ui;

namespace Veltrix.Avatars;

// Animations that end by themselves. Each has its own state in the animation graph, and a parameter of the same name.
public partial class AvatarAnim
{
    /// <summary>Share of a clip after which an animation counts as over, so that it ends before the clip starts again.</summary>
    private const float NEAR_END = 0.95f;

    private CannedAnim? mCanned;

    /// <summary>Called with the name of an animation that has ended.</summary>
    public delegate void OnCannedAnimEnd(string animName);

    public bool pIsCannedAnimPlaying => mCanned is not null;

    /// <summary>Plays an animation until it ends or the player moves. Also called as a message.</summary>
    public void PlayCannedAnim(string animName) => PlayCannedAnim(animName, null);

    public void PlayCannedAnim(string animName, OnCannedAnimEnd? cannedAnimEndCallback) => PlayCannedAnim(animName, true, true, false, cannedAnimEndCallback);

    public void PlayCannedAnim(string animName, bool bQuitOnMovement, bool bQuitOnEnd, bool bFreezePlayer) =>
        PlayCannedAnim(animName, bQuitOnMovement, bQuitOnEnd, bFreezePlayer, null);

    /// <param name="animName">The state in the animation graph.</param>
    /// <param name="bQuitOnMovement">Whether the animation ends when the player steers.</param>
    /// <param name="bQuitOnEnd">Whether the animation ends with its clip.</param>
    /// <param name="bFreezePlayer">Whether the player can't steer and sees no controls until the animation ends.</param>
    /// <param name="cannedAnimEndCallback">Called when the animation ends, for whatever reason.</param>
    public void PlayCannedAnim(string animName, bool bQuitOnMovement, bool bQuitOnEnd, bool bFreezePlayer, OnCannedAnimEnd? cannedAnimEndCallback)
    {
        if (pUseMMO || !pHasGraph || string.IsNullOrEmpty(animName))
        {
            return;
        }
        EndCannedAnim(true);
        if (TryGet(out AvatarClips? clips))
        {
            clips.End();
        }
        Set(animName, true);
        mCanned = new CannedAnim(animName, bQuitOnMovement, bQuitOnEnd, bFreezePlayer, cannedAnimEndCallback);
        mAnim!.Play(animName);
        if (bFreezePlayer)
        {
            AvAvatar.pState = AvatarState.NONE;
            AvAvatar.SetUIActive(false);
        }
    }

    /// <param name="bUseCallback">Whether the figure's controller is notified too.</param>
    public void EndCannedAnim(bool bUseCallback)
    {
        if (pUseMMO || !pHasGraph || mCanned is not { } canned)
        {
            return;
        }
        mCanned = null;
        Set(canned.Name, false);
        if (canned.FreezesPlayer)
        {
            AvAvatar.pState = AvatarState.IDLE;
            AvAvatar.SetUIActive(true);
        }
        if (mAC != null && bUseCallback)
        {
            mAC.OnCannedAnimEnd(canned.Name);
        }
        canned.Ended?.Invoke(canned.Name);
    }

    private void UpdateCannedAnim()
    {
        if (mCanned is { } canned && ((canned.QuitsOnEnd && IsOver(canned.Name)) || (canned.QuitsOnMovement && IsSteered())))
        {
            EndCannedAnim(true);
        }

        static bool IsSteered() =>
            UI._GlobalExclusiveUI == null && MathF.Abs(VlxInput.GetValue("Vertical")) + MathF.Abs(VlxInput.GetValue("Horizontal")) > 0f;
    }

    /// <summary>Whether a state has nearly reached its end, or is no longer active.</summary>
    private bool IsOver(string state)
    {
        for (int layer = 0; layer < mAnim!.LayerCount; layer++)
        {
            if (mAnim.GetCurrentState(layer) == state)
            {
                return mAnim.GetNormalizedTime(layer) >= NEAR_END;
            }
        }
        return true;
    }

    private sealed record CannedAnim(string Name, bool QuitsOnMovement, bool QuitsOnEnd, bool FreezesPlayer, OnCannedAnimEnd? Ended);
}
