/*
 * Handles the pointer entering, staying on and leaving the object. OnPointerEnter checks whether
 * the object may react, then ProcessMouseEnter starts the animation, cursor, highlight and the
 * countdown to the rollover sound; EndHover ends these effects. UpdateRolloverTimers has to run on
 * each frame, because it starts the sound when the countdown runs out. An exit that arrives while
 * the object can't be clicked is only recorded in mHasPointerLeft, and the regular check in
 * OnFrame then ends the hover.
 */
using Veltrix.Sounds;
using Veltrix.Ui;

namespace Veltrix.Scenery;

// What happens while the pointer is over the object.
public partial class ObjectClickable
{
    private const float FADE_SECONDS = 0.2f;
    private const float NOT_PENDING = -1f;

    public string _MouseOverAnim = "";
    public string _MouseExitAnim = "";
    public string _RollOverCursorName = "";
    public Sound? _RolloverSound;

    /// <summary>Used only if <see cref="_RolloverSound"/> has no clip.</summary>
    public RandomSound? _RolloverRandomSound;

    public bool _RolloverStopOnMouseExit = true;

    /// <summary>Seconds before the sound can start again.</summary>
    public float _RolloverReplayDelay;

    /// <summary>Seconds that the pointer must stay on the object before the sound starts.</summary>
    public float _RolloverTime = 1f;

    /// <summary>
    /// Seconds left until the rollover sound starts; a negative value means that no sound is due.
    /// </summary>
    private float mRolloverTime = NOT_PENDING;
    private float mRolloverReplayDelayTimer;
    private SoundChannel? mRolloverSoundChannel;
    /// <summary>
    /// The clip that was started on the channel, kept to recognise whether the channel still plays
    /// it.
    /// </summary>
    private AudioClip? mRolloverAudioClip;

    public virtual void ProcessMouseEnter()
    {
        mMouseOver = true;
        mHasPointerLeft = false;
        pMouseOverObject = gameObject;
        ChangeAnimation(_MouseOverAnim, _MouseExitAnim, ClipWrap.Loop);
        if (_RollOverCursorName.Length > 0)
        {
            UICursorManager.SetCursor(_RollOverCursorName, true);
        }
        if (UICursorManager.MouseMoved())
        {
            UICursorManager.SetHoverAutoHide(false);
        }
        if (FindRolloverSound() is not null)
        {
            // The longer wait wins: with _RolloverTime at 1 and 3 seconds of replay delay left,
            // the sound starts after 3 seconds; with 0.5 left, after 1.
            mRolloverTime = Math.Max(_RolloverTime, mRolloverReplayDelayTimer);
        }
        Highlight();
    }

    public virtual void OnPointerEnter(PointerEvent pointer)
    {
        // Cleared before the conditions are checked, so that a pointer that left and came back
        // before the next check doesn't end a hover that is still on.
        mHasPointerLeft = false;
        if (IsActiveAndEnabled && IsActive() && !mMouseOver && (_AvatarWalkTo || WithinRange()))
        {
            ProcessMouseEnter();
            NotifyMessageObject("OnHoverEnter");
        }
    }

    public virtual void ProcessMouseExit() => EndHover();

    public virtual void OnPointerExit(PointerEvent pointer)
    {
        if (!IsActiveAndEnabled || !mMouseOver)
        {
            return;
        }
        if (!IsActive())
        {
            mHasPointerLeft = true;
            return;
        }
        ProcessMouseExit();
        NotifyMessageObject("OnHoverExit");
    }

    /// <summary>Ends the hover effects: animation, cursor, sound and highlight.</summary>
    public virtual void ResetObject()
    {
        ChangeAnimation(_MouseExitAnim, _MouseOverAnim, ClipWrap.Hold);
        UICursorManager.SetHoverAutoHide(true);
        if (_RollOverCursorName.Length > 0 && UICursorManager.pCursorManager != null)
        {
            UICursorManager.SetCursor(UICursorManager.pCursorManager._DefaultCursorName, true);
        }
        if (_RolloverStopOnMouseExit)
        {
            StopRolloverSound();
        }
        // Cancels a sound that is still due, even if _RolloverStopOnMouseExit lets one that is
        // already playing finish.
        mRolloverTime = NOT_PENDING;
        UnHighlight();
    }

    /// <summary>Ends hovering, because a disabled object ignores the pointer's exit.</summary>
    protected override void OnDisabled()
    {
        base.OnDisabled();
        mMousePressed = false;
        if (mMouseOver)
        {
            EndHover();
        }
        // Needed even after the branch above, because an object in range and in sight can be
        // highlighted without the pointer on it.
        UnHighlight();
        RemoveLines();
    }

    private void EndHover()
    {
        mMouseOver = false;
        // The pointer may be over another object by now.
        if (pMouseOverObject == gameObject)
        {
            pMouseOverObject = null;
        }
        ResetObject();
    }

    /// <summary>Plays an animation, unless one other than <paramref name="oldClip"/> is playing, which must not be interrupted.</summary>
    private void ChangeAnimation(string newClip, string oldClip, ClipWrap wrap)
    {
        if (newClip.Length > 0 && animation != null && animation[newClip] is { } clip && (!animation.IsPlaying || animation[oldClip] is { IsPlaying: true }))
        {
            clip.Wrap = wrap;
            animation.CrossFade(newClip, FADE_SECONDS);
        }
    }

    /// <summary>
    /// A fixed sound with a clip comes first, then a random sound with at least one clip. With
    /// neither the result is null, and entering starts no countdown.
    /// </summary>
    private ISound? FindRolloverSound() =>
        _RolloverSound is { } sound && sound._AudioClip != null ? sound
        : _RolloverRandomSound is { _ClipList.Count: > 0 } random ? random
        : null;

    private void UpdateRolloverTimers(float seconds)
    {
        if (mRolloverReplayDelayTimer > 0f)
        {
            mRolloverReplayDelayTimer -= seconds;
        }
        // Zero still counts as due, so with _RolloverTime at 0 and no replay delay left the sound
        // starts at the next update in which time passes.
        if (mRolloverTime < 0f)
        {
            return;
        }
        mRolloverTime -= seconds;
        if (mRolloverTime < 0f)
        {
            // The previous sound must be stopped before the next lines overwrite the channel and
            // clip that identify it.
            StopRolloverSound();
            mRolloverSoundChannel = FindRolloverSound()?.Play();
            mRolloverAudioClip = mRolloverSoundChannel == null ? null : mRolloverSoundChannel.pClip;
            mRolloverTime = NOT_PENDING;
            mRolloverReplayDelayTimer = _RolloverReplayDelay;
        }
    }

    /// <summary>Stops the rollover sound, unless its channel plays another clip by now.</summary>
    private void StopRolloverSound()
    {
        if (mRolloverSoundChannel != null && mRolloverSoundChannel.pIsPlaying && mRolloverSoundChannel.pClip == mRolloverAudioClip)
        {
            mRolloverSoundChannel.Stop();
        }
        mRolloverSoundChannel = null;
    }
}
