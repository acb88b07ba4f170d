namespace Veltrix.Inputs;

/// <summary>
/// Tracks the first two fingers with smoothed positions, for example to move a camera. The owner calls <see cref="UpdateTouch"/> once
/// a frame. Fingers are identified by their ID, 0 or 1.
/// </summary>
public partial class UserHand
{
    private const int MAX_FINGERS = 2;

    public OnFingerDown? pFingerDownPntr;
    public OnFingerUp? pFingerUpPntr;

    /// <summary>Called every frame for a finger that is down, also for one that rests.</summary>
    public OnFingerMoved? pFingerMovedPntr;

    /// <summary>Called every frame while the finger of a double tap is down.</summary>
    public OnDoubleTap? pDoubleTapPntr;

    /// <summary>Never called: a finger that does not move is reported as moving.</summary>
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

    /// <summary>Latest state of each finger, at its smoothed position.</summary>
    public FakeTouchExt[] pAvgCurrFinger => mAvgCurrFinger;

    /// <summary>State of each finger before the latest one.</summary>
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

    /// <summary>Reads the touches of this frame and calls the callbacks. A call from within a callback does nothing.</summary>
    public void UpdateTouch()
    {
        if (bLocked)
        {
            return;
        }
        bLocked = true;
        try
        {
            HandleDownAndUp();
            HandleMoves();
            HandleDoubleTaps();
        }
        finally
        {
            bLocked = false;
        }
    }

    /// <summary>Returns the number of fingers that are down, at most 2.</summary>
    public int GetTouchCount() => (IsDown(0) ? 1 : 0) + (IsDown(1) ? 1 : 0);

    /// <summary>Returns the distance between the two fingers, or 0 unless both are down.</summary>
    public float GetGap() => GetTouchCount() == MAX_FINGERS ? Vector2.Distance(mAvgCurrFinger[0].position, mAvgCurrFinger[1].position) : 0f;

    /// <summary>Returns the direction from the second finger to the first, in degrees clockwise from upwards; 0 unless both are down.</summary>
    public float GetAngle() => GetTouchCount() == MAX_FINGERS ? GetAngle(mAvgCurrFinger[0].position, mAvgCurrFinger[1].position) : 0f;

    public static float GetAngle(Vector2 point1, Vector2 point2) => MathF.Atan2(point1.X - point2.X, point1.Y - point2.Y) * 57.29578f;

    private static bool TryGetTouch(int index, out FakeTouchExt touch)
    {
        touch = new FakeTouchExt(VlxInput.GetTouch(index));
        return touch.fingerId is >= 0 and < MAX_FINGERS;
    }

    private bool IsDown(int slot) => !mAvgCurrFinger[slot].dirty && mAvgCurrFinger[slot].phase != FingerPhase.Ended;

    private void HandleDownAndUp()
    {
        for (int i = 0; i < VlxInput.touchCount; i++)
        {
            if (!TryGetTouch(i, out FakeTouchExt touch) || touch.phase == FingerPhase.Moved)
            {
                continue;
            }
            if (touch.phase == FingerPhase.Ended)
            {
                UpdateFinger(touch);
                pFingerUpPntr?.Invoke(touch.fingerId);
                continue;
            }
            if (mAvgCurrFinger[touch.fingerId].phase == FingerPhase.Began)
            {
                EndLostTouch(touch.fingerId);
            }
            UpdateFinger(touch);
            pFingerDownPntr?.Invoke(touch.fingerId);
        }
    }

    private void HandleMoves()
    {
        for (int i = 0; i < VlxInput.touchCount; i++)
        {
            if (TryGetTouch(i, out FakeTouchExt touch) && touch.phase == FingerPhase.Moved)
            {
                UpdateFinger(touch);
                pFingerMovedPntr?.Invoke(touch.fingerId);
            }
        }
    }

    private void HandleDoubleTaps()
    {
        for (int i = 0; i < VlxInput.touchCount; i++)
        {
            if (TryGetTouch(i, out FakeTouchExt touch) && touch.tapCount > 1)
            {
                pDoubleTapPntr?.Invoke(touch.fingerId);
            }
        }
    }

    /// <summary>Ends a touch for which the device did not report an end before the next one began.</summary>
    private void EndLostTouch(int slot)
    {
        FakeTouchExt touch = mPrevFingers[1, slot];
        touch.phase = FingerPhase.Ended;
        touch.fingerId = slot;
        UpdateFinger(touch);
        pFingerUpPntr?.Invoke(slot);
    }

    private void UpdateFinger(FakeTouchExt touch)
    {
        int slot = touch.fingerId;
        AddToHistory(touch);
        mAvgPrevFinger[slot] = mAvgCurrFinger[slot];
        touch.position = mAvgPositions[slot];
        touch.dirty = touch.phase == FingerPhase.Ended;
        mAvgCurrFinger[slot] = touch;
    }
}
