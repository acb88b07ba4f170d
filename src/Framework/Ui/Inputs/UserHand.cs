namespace Veltrix.Inputs;

/// <summary>
/// Follows the first two fingers for whoever moves a camera by them, at places that don't tremble. The owner calls
/// <see cref="UpdateTouch"/> once a frame. A finger's id is its number here.
/// </summary>
public partial class UserHand
{
    private const int MAX_FINGERS = 2;

    public OnFingerDown? pFingerDownPntr;
    public OnFingerUp? pFingerUpPntr;

    /// <summary>Called every frame for a finger that is down, also for one that rests.</summary>
    public OnFingerMoved? pFingerMovedPntr;

    /// <summary>Called every frame as long as the finger of a second tap is down.</summary>
    public OnDoubleTap? pDoubleTapPntr;

    /// <summary>Not called: a finger that rests is told as one that moves.</summary>
    public OnFingerStationary? pFingerStationary;

    private readonly FakeTouchExt[] mAvgCurrFinger = new FakeTouchExt[MAX_FINGERS];
    private readonly FakeTouchExt[] mAvgPrevFinger = new FakeTouchExt[MAX_FINGERS];
    private bool bLocked;

    public UserHand() => Reset();

    public delegate void OnFingerDown(int FingerIndex);

    public delegate void OnFingerUp(int FingerIndex);

    public delegate void OnFingerMoved(int FingerIndex);

    public delegate void OnDoubleTap(int FingerIndex);

    public delegate void OnFingerStationary(int FingerIndex);

    /// <summary>What each finger did last, at its average place.</summary>
    public FakeTouchExt[] pAvgCurrFinger => mAvgCurrFinger;

    /// <summary>What each finger did before that.</summary>
    public FakeTouchExt[] pAvgPrevFinger => mAvgPrevFinger;

    /// <summary>Forgets all fingers.</summary>
    public void Reset()
    {
        for (int slot = 0; slot < MAX_FINGERS; slot++)
        {
            mAvgCurrFinger[slot].dirty = true;
            mAvgCurrFinger[slot].phase = FingerPhase.Ended;
            for (int row = 0; row < MAX_FRAMES_SAVED; row++)
            {
                mPrevFingers[row, slot].dirty = true;
            }
        }
    }

    /// <summary>Takes in what the fingers did since the last frame, and tells the owner; calls from his callbacks do nothing.</summary>
    public void UpdateTouch()
    {
        if (bLocked)
        {
            return;
        }
        bLocked = true;
        try
        {
            FollowComingAndGoing();
            FollowMoving();
            FollowTaps();
        }
        finally
        {
            bLocked = false;
        }
    }

    /// <summary>How many fingers are down.</summary>
    public int GetTouchCount() => (IsDown(0) ? 1 : 0) + (IsDown(1) ? 1 : 0);

    /// <summary>The distance between two fingers.</summary>
    public float GetGap() => GetTouchCount() == MAX_FINGERS ? Vector2.Distance(mAvgCurrFinger[0].position, mAvgCurrFinger[1].position) : 0f;

    /// <summary>The direction from the second finger to the first, in degrees from upwards with the clock.</summary>
    public float GetAngle() => GetTouchCount() == MAX_FINGERS ? GetAngle(mAvgCurrFinger[0].position, mAvgCurrFinger[1].position) : 0f;

    public static float GetAngle(Vector2 point1, Vector2 point2) => MathF.Atan2(point1.X - point2.X, point1.Y - point2.Y) * 57.29578f;

    private static bool IsFollowed(int index, out FakeTouchExt touch)
    {
        touch = new FakeTouchExt(VlxInput.GetTouch(index));
        return touch.fingerId is >= 0 and < MAX_FINGERS;
    }

    private bool IsDown(int slot) => !mAvgCurrFinger[slot].dirty && mAvgCurrFinger[slot].phase != FingerPhase.Ended;

    private void FollowComingAndGoing()
    {
        for (int i = 0; i < VlxInput.touchCount; i++)
        {
            if (!IsFollowed(i, out FakeTouchExt touch) || touch.phase == FingerPhase.Moved)
            {
                continue;
            }
            if (touch.phase == FingerPhase.Ended)
            {
                Take(touch);
                pFingerUpPntr?.Invoke(touch.fingerId);
                continue;
            }
            if (mAvgCurrFinger[touch.fingerId].phase == FingerPhase.Began)
            {
                EndLostTouch(touch.fingerId);
            }
            Take(touch);
            pFingerDownPntr?.Invoke(touch.fingerId);
        }
    }

    private void FollowMoving()
    {
        for (int i = 0; i < VlxInput.touchCount; i++)
        {
            if (IsFollowed(i, out FakeTouchExt touch) && touch.phase == FingerPhase.Moved)
            {
                Take(touch);
                pFingerMovedPntr?.Invoke(touch.fingerId);
            }
        }
    }

    private void FollowTaps()
    {
        for (int i = 0; i < VlxInput.touchCount; i++)
        {
            if (IsFollowed(i, out FakeTouchExt touch) && touch.tapCount > 1)
            {
                pDoubleTapPntr?.Invoke(touch.fingerId);
            }
        }
    }

    /// <summary>The device began a touch without having ended the one before.</summary>
    private void EndLostTouch(int slot)
    {
        FakeTouchExt touch = mPrevFingers[1, slot];
        touch.phase = FingerPhase.Ended;
        touch.fingerId = slot;
        Take(touch);
        pFingerUpPntr?.Invoke(slot);
    }

    private void Take(FakeTouchExt touch)
    {
        int slot = touch.fingerId;
        Save(touch);
        mAvgPrevFinger[slot] = mAvgCurrFinger[slot];
        touch.position = mAvgPositions[slot];
        touch.dirty = touch.phase == FingerPhase.Ended;
        mAvgCurrFinger[slot] = touch;
    }
}
