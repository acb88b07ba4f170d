/*
 * Chooses the clips for moving, idling and fidgeting, plays a random trick when the pet is tapped,
 * and runs sequences of clips. A trick sets mTrickAnimPlaying until a timer clears it, which also
 * keeps UpdateAI from moving the pet. A sequence advances through ActionDone: PlaySeqEntry starts
 * userAction1 with a clip, and the end of that action starts the next one.
 */
namespace Veltrix.Pet;

// Animations: fidgets, tricks when the pet is tapped, and sequences of clips.
public partial class PsPet : IClickHandler
{
    private const int NONE = -1;

    public string _AnimNameFidget01 = "Fidget01";
    public string _AnimNameFidget02 = "Fidget02";
    public string _AnimNameTrick360 = "Trick360";
    public string _AnimNameTrickDance = "TrickDance";
    public string _AnimNameTrickDoubleJump = "TrickDoubleJump";
    public string _AnimNameTrickForwardFlip = "TrickForwardFlip";
    public string _AnimNameTrickTurnStyle = "TrickTurnStyle";

    /// <summary>Clips that <see cref="DoAnimSeq"/> plays one after another.</summary>
    public string[] _AnimSeq = [];

    /// <summary>
    /// Both fields are NONE while no sequence runs; ActionDone relies on this to ignore actions
    /// that don't belong to one.
    /// </summary>
    private int mNumAnimSeqLoop = NONE;
    private int mCurSeqIdx = NONE;
    private bool mTrickAnimPlaying;

    /// <summary>
    /// Water comes first, so a fast pet in water swims and doesn't run.
    /// </summary>
    public override void PlayMoveAnimation() =>
        PlayAnim(pWaterObject != null ? _AnimNameSwim : mMoveSpeed >= _RunSpeed ? _AnimNameRun : _AnimNameWalk, -1, 1f, 0);

    public override void PlayIdleAnimation()
    {
        base.PlayIdleAnimation();
        _IdleAnimSpeed = Runtime.Current.Random.Range(0.8f, 1.2f);
        PlayAnim(mIdleAnimName, -1, _IdleAnimSpeed, 0);
    }

    public override void DoFidget()
    {
        // On land, values below 0.3 give the first fidget and those from 0.3 up to 0.6 the second,
        // so about 40% of calls do nothing. In water it never fidgets.
        float chance = Runtime.Current.Random.Range(0f, 1f);
        if (pWaterObject == null && chance < 0.6f)
        {
            PlayAnim(chance < 0.3f ? _AnimNameFidget01 : _AnimNameFidget02, 0, 1f, 0);
        }
    }

    /// <summary>Plays a random trick when the player taps the pet.</summary>
    public void OnPointerClick(PointerEvent pointer)
    {
        // Only the pet that belongs to the player's own avatar reacts, and not while a trick is
        // still playing.
        if (mTrickAnimPlaying || mAvatar == null || AvAvatar.pObject == null || mAvatar != AvAvatar.pObject.Transform)
        {
            return;
        }
        ReadOnlySpan<string> tricks = [_AnimNameTrick360, _AnimNameTrickDance, _AnimNameTrickDoubleJump, _AnimNameTrickForwardFlip, _AnimNameTrickTurnStyle];
        string trick = tricks[Runtime.Current.Random.Range(0, tricks.Length)];
        if (FindClip(trick) is not { } clip)
        {
            VlxDebug.LogWarning($"Pet {Name} has no trick {trick}.");
            return;
        }
        if (mState == Character_State.move)
        {
            SetState(Character_State.idle);
        }
        PlayAnim(trick, 0, 1f, 0);
        mTrickAnimPlaying = true;
        // The flag is cleared after the clip's length at normal speed, matching the speed of 1
        // used above.
        CallLater(nameof(EnableTrickAnims), clip.Length);
    }

    public void EnableTrickAnims() => mTrickAnimPlaying = false;

    /// <summary>Plays the sequence of clips a number of times.</summary>
    public void DoAnimSeq(int nloop)
    {
        if (_AnimSeq.Length > 0)
        {
            // Stops the previous sequence first, because its interruption would otherwise end the new one too.
            StopAnimSeq();
            (mCurSeqIdx, mNumAnimSeqLoop) = (0, nloop);
            PlaySeqEntry();
        }
    }

    public void StopAnimSeq()
    {
        // Cleared before the state changes, so that an ActionDone caused by the change finds no
        // sequence to continue.
        mNumAnimSeqLoop = mCurSeqIdx = NONE;
        SetState(Character_State.idle);
    }

    public override void ActionDone(Character_Action action, bool ended, Transform? obj)
    {
        base.ActionDone(action, ended, obj);
        if (action != Character_Action.userAction1 || mNumAnimSeqLoop == NONE)
        {
            return;
        }
        // With two clips and two loops, the index runs 0, 1, 0, 1; after the fourth clip the loop
        // count reaches 0 and the sequence ends. A count of 0 or less still plays the first clip.
        if (++mCurSeqIdx >= _AnimSeq.Length)
        {
            mCurSeqIdx = 0;
            mNumAnimSeqLoop--;
        }
        if (!ended || mNumAnimSeqLoop < 1)
        {
            // Also reached when another action has interrupted the sequence.
            mNumAnimSeqLoop = mCurSeqIdx = NONE;
            return;
        }
        PlaySeqEntry();
    }

    private void PlaySeqEntry()
    {
        DoAction(transform, Character_Action.userAction1);
        PlayAnim(_AnimSeq[mCurSeqIdx], 0, 1f, 0);
    }
}
