using Veltrix.Sounds;
using Veltrix.Ui;

namespace Veltrix.Scenery;

// What happens while the pointer is over the object.
public partial class ObjectClickable
{
    private const float FADE = 0.2f;
    private const float NOT_PENDING = -1f;

    public string _MouseOverAnim = "";
    public string _MouseExitAnim = "";
    public string _RollOverCursorName = "";
    public Sound? _RolloverSound;

    /// <summary>Played when there is no other sound.</summary>
    public RandomSound? _RolloverRandomSound;

    public bool _RolloverStopOnMouseExit = true;

    /// <summary>Seconds before the sound may begin again.</summary>
    public float _RolloverReplayDelay;

    /// <summary>Seconds from the pointer's arrival to the sound.</summary>
    public float _RolloverTime = 1f;

    private float mRolloverTime = NOT_PENDING;
    private float mRolloverReplayDelayTimer;
    private SoundChannel? mRolloverSoundChannel;
    private AudioClip? mRolloverAudioClip;

    public virtual void ProcessMouseEnter()
    {
        mMouseOver = true;
        mHasLeft = false;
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
            mRolloverTime = Math.Max(_RolloverTime, mRolloverReplayDelayTimer);
        }
        Highlight();
    }

    public virtual void OnPointerEnter(PointerEvent pointer)
    {
        mHasLeft = false;
        if (IsActiveAndEnabled && IsActive() && !mMouseOver && (_AvatarWalkTo || WithinRange()))
        {
            ProcessMouseEnter();
            Tell("OnHoverEnter");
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
            mHasLeft = true;
            return;
        }
        ProcessMouseExit();
        Tell("OnHoverExit");
    }

    /// <summary>Takes back all that showed the pointer's presence.</summary>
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
        mRolloverTime = NOT_PENDING;
        UnHighlight();
    }

    /// <summary>Whoever goes has no pointer over him any more.</summary>
    protected override void OnDisabled()
    {
        base.OnDisabled();
        mMousePressed = false;
        if (mMouseOver)
        {
            EndHover();
        }
        UnHighlight();
        EndDrawing();
    }

    private void EndHover()
    {
        mMouseOver = false;
        // Something else may have the pointer by now.
        if (pMouseOverObject == gameObject)
        {
            pMouseOverObject = null;
        }
        ResetObject();
    }

    private void ChangeAnimation(string to, string from, ClipWrap wrap)
    {
        if (to.Length > 0 && animation != null && animation[to] is { } clip && (!animation.IsPlaying || animation[from] is { IsPlaying: true }))
        {
            clip.Wrap = wrap;
            animation.CrossFade(to, FADE);
        }
    }

    private ISound? FindRolloverSound() =>
        _RolloverSound is { } sound && sound._AudioClip != null ? sound
        : _RolloverRandomSound is { _ClipList.Count: > 0 } random ? random
        : null;

    private void CountRollover(float seconds)
    {
        if (mRolloverReplayDelayTimer > 0f)
        {
            mRolloverReplayDelayTimer -= seconds;
        }
        if (mRolloverTime < 0f)
        {
            return;
        }
        mRolloverTime -= seconds;
        if (mRolloverTime < 0f)
        {
            StopRolloverSound();
            mRolloverSoundChannel = FindRolloverSound()?.Play();
            mRolloverAudioClip = mRolloverSoundChannel == null ? null : mRolloverSoundChannel.pClip;
            mRolloverTime = NOT_PENDING;
            mRolloverReplayDelayTimer = _RolloverReplayDelay;
        }
    }

    /// <summary>The channel may play something else for somebody else by now.</summary>
    private void StopRolloverSound()
    {
        if (mRolloverSoundChannel != null && mRolloverSoundChannel.pIsPlaying && mRolloverSoundChannel.pClip == mRolloverAudioClip)
        {
            mRolloverSoundChannel.Stop();
        }
        mRolloverSoundChannel = null;
    }
}
