namespace Engine;

/// <summary>
/// A mouse button as the frames see it. A press that began and ended between two frames is made up for: the button is down
/// in one frame and up in the next, for each such press.
/// </summary>
public struct ButtonMemory
{
    /// <summary>Presses not shown yet; less than none when a press was seen before it was counted.</summary>
    private int owed;
    private bool isDown;

    /// <summary>Tells whether the button is down in this frame.</summary>
    /// <param name="isHeld">Whether it is held at this moment.</param>
    /// <param name="presses">How often it went down since the last frame; 0 where nobody counts.</param>
    public bool Follow(bool isHeld, int presses)
    {
        owed += presses;
        if (isDown)
        {
            // Held on only if it was not let go and pressed again meanwhile.
            isDown = isHeld && owed <= 0;
            owed = isDown ? owed : Math.Max(owed, 0);
        }
        else if (isHeld || owed > 0)
        {
            isDown = true;
            owed--;
        }
        else
        {
            owed = 0;
        }
        return isDown;
    }
}
