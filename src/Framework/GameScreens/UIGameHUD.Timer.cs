/*
 * Runs the countdown before a game and the game's timer. StartCountDown plays an animation,
 * TickCountDown adds a sound for each of its pictures, and OnAnimEnd tells the game to start. The
 * timer is set with SetTimer and runs only after StartTimer; TickTimer then advances it, refreshes
 * the text and reports passed markers and the end of time. Both ticks are driven by OnFrame.
 */
using Veltrix.Sounds;

namespace Veltrix.Ui;

public partial class UIGameHUD
{
    /// <summary>Played at each step of the countdown.</summary>
    public AudioClip? _CountDownSFX;

    /// <summary>Speed and direction of the timer; -1 counts down.</summary>
    public float _TimerDirection = 1f;

    private readonly List<float> mTimeMarkers = [];
    /// <summary>
    /// Seconds during which TickCountDown still watches for new pictures. It is set only if there
    /// is a sound to play.
    /// </summary>
    private float mCountDownTimer;
    private int mPreviousCountDownFrame = -1;
    private bool mTimerOn;
    private float mTimer;
    /// <summary>
    /// Index of the next marker to report; those before it have been passed.
    /// </summary>
    private int mCurTimerMarkerIdx;

    public virtual void StartCountDown()
    {
        pVisible = true;
        // Without an animation OnAnimEnd would not be called for it, so the game starts at once.
        if (_HUDItems._CountDown == null || _HUDItems._CountDown.pAnim2D == null)
        {
            NotifyGame("OnStartGame");
            return;
        }
        SetVisible(_HUDItems._CountDown, true);
        _HUDItems._CountDown.pAnim2D.Play("Play", 0);
        if (_CountDownSFX != null)
        {
            mCountDownTimer = _HUDItems._CountDown.pAnim2D.pCurrentAnimInfo?._Length ?? 0f;
            // No sprite has the index -1, so the first picture gets its sound too.
            mPreviousCountDownFrame = -1;
        }
        SetVisible(_BackButton, false);
        SetVisible(_HUDItems._HelpBtn, false);
        SetVisible(_HUDItems._FireBtn, false);
        NotifyGame("OnStartCountDown");
    }

    public float GetTimer() => mTimer;

    /// <summary>
    /// Also stops the timer, so StartTimer must follow to make it run.
    /// </summary>
    public void SetTimer(float seconds)
    {
        mTimerOn = false;
        mTimer = seconds;
        SetVisible(_HUDItems._TimerGroup, true);
        Write(_HUDItems._TimerText, GetTimerString(seconds));
    }

    /// <summary>
    /// Starts reporting from the highest marker again. To continue after a pause, use
    /// PauseTimer(false), which keeps the position in the list.
    /// </summary>
    public void StartTimer()
    {
        mTimerOn = true;
        mCurTimerMarkerIdx = 0;
    }

    public virtual void PauseTimer(bool paused) => mTimerOn = !paused;

    /// <summary>Adds a time at which a timer that counts down sends "OnTimeMarker". The markers are sorted, highest first.</summary>
    public void AddTimeMarker(float seconds)
    {
        // With markers 30 and 10, the value 20 is inserted before 10, which gives 30, 20, 10. If
        // no marker is lower, it goes to the end.
        int index = mTimeMarkers.FindIndex(marker => marker < seconds);
        mTimeMarkers.Insert(index < 0 ? mTimeMarkers.Count : index, seconds);
    }

    public void ClearTimeMarkers() => mTimeMarkers.Clear();

    public virtual string GetTimerString(float seconds) => Utilities.GetTimerString((int)seconds);

    protected override void OnAnimEnd(UIWidget widget, int animationIndex)
    {
        if (widget == _HUDItems._CountDown)
        {
            SetVisible(widget, false);
            NotifyGame("OnStartGame");
            SetVisible(_BackButton, true);
            SetVisible(_HUDItems._HelpBtn, true);
        }
        base.OnAnimEnd(widget, animationIndex);
    }

    private void TickCountDown(float seconds)
    {
        if (mCountDownTimer <= 0f)
        {
            return;
        }
        mCountDownTimer -= seconds;
        // Neither value can be null at the start, since StartCountDown sets the timer only after
        // checking both.
        int frame = _HUDItems._CountDown!.pAnim2D!.pSpriteIndex;
        if (frame != mPreviousCountDownFrame)
        {
            mPreviousCountDownFrame = frame;
            SoundChannel.Play(_CountDownSFX, "SFX_Pool", 0, true);
        }
    }

    private void TickTimer(float seconds)
    {
        if (!mTimerOn)
        {
            return;
        }
        int shownSeconds = (int)mTimer;
        mTimer += _TimerDirection * seconds;
        if (mTimer <= 0f)
        {
            mTimer = 0f;
            mTimerOn = false;
            NotifyGame("OnTimeUp");
        }
        // The text shows whole seconds, so it is rewritten only when these change: from 9.8 to 9.7
        // nothing happens, from 9.1 to 8.9 it does.
        if ((int)mTimer != shownSeconds)
        {
            Write(_HUDItems._TimerText, GetTimerString(mTimer));
        }
        // A long frame can pass several markers: going from 31 to 19 reports both 30 and 20, in
        // that order.
        while (mCurTimerMarkerIdx < mTimeMarkers.Count && mTimer < mTimeMarkers[mCurTimerMarkerIdx])
        {
            NotifyGame("OnTimeMarker", mTimeMarkers[mCurTimerMarkerIdx++]);
        }
    }
}
