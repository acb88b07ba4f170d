using Veltrix.Inputs;
using Veltrix.Ui;

namespace Veltrix.Avatars;

// Motions that end by themselves. Each has a state of its own in the graph, and a parameter of the same name.
public partial class AvatarAnim
{
    /// <summary>So far along its clip a motion is over, in lengths: the figure is back before the clip begins again.</summary>
    private const float NEAR_END = 0.95f;

    private CannedAnim? mCanned;

    /// <summary>Told the name of a motion when it has ended.</summary>
    public delegate void OnCannedAnimEnd(string animName);

    /// <summary>Whether such a motion is shown.</summary>
    public bool pIsCannedAnimPlaying => mCanned is not null;

    /// <summary>As a message: ends by itself, and when the player moves on.</summary>
    public void PlayCannedAnim(string animName) => PlayCannedAnim(animName, null);

    public void PlayCannedAnim(string animName, OnCannedAnimEnd? cannedAnimEndCallback) => PlayCannedAnim(animName, true, true, false, cannedAnimEndCallback);

    public void PlayCannedAnim(string animName, bool bQuitOnMovement, bool bQuitOnEnd, bool bFreezePlayer) => PlayCannedAnim(animName, bQuitOnMovement, bQuitOnEnd, bFreezePlayer, null);

    /// <param name="animName">The state of the graph.</param>
    /// <param name="bQuitOnMovement">It ends when the player steers.</param>
    /// <param name="bQuitOnEnd">It ends with its clip.</param>
    /// <param name="bFreezePlayer">The player can't steer, and sees no controls, until it has ended.</param>
    /// <param name="cannedAnimEndCallback">Told the end, whatever brought it about.</param>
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

    /// <param name="bUseCallback">The figure's controller hears of it too.</param>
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
        if (mCanned is { } canned
            && ((canned.QuitsOnEnd && IsOver(canned.Name)) || (canned.QuitsOnMovement && UI._GlobalExclusiveUI == null && MathF.Abs(VlxInput.GetValue("Vertical")) + MathF.Abs(VlxInput.GetValue("Horizontal")) > 0f)))
        {
            EndCannedAnim(true);
        }
    }

    /// <summary>Whether a state is at its end, or the graph has left it.</summary>
    private bool IsOver(string state)
    {
        for (int layer = 0; layer < mAnim!.LayerCount; layer++)
        {
            if (mAnim.StateOf(layer) == state)
            {
                return mAnim.TimeOf(layer) >= NEAR_END;
            }
        }
        return true;
    }

    private sealed record CannedAnim(string Name, bool QuitsOnMovement, bool QuitsOnEnd, bool FreezesPlayer, OnCannedAnimEnd? Ended);
}
