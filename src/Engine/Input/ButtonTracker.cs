namespace Engine;

/// <summary>
/// The state of a mouse button in each frame. A press that began and ended between two frames is reported afterwards: the button is
/// down in one frame and up in the next, for each such press.
/// </summary>
public struct ButtonTracker
{
    /// <summary>Number of presses not reported yet; negative if a press was seen before it was counted.</summary>
    private int unreportedPresses;
    private bool isDown;

    /// <summary>Returns whether the button is down in this frame.</summary>
    /// <param name="isHeld">Whether the button is held at this moment.</param>
    /// <param name="presses">How often the button was pressed since the last frame; 0 if presses aren't counted.</param>
    public bool Update(bool isHeld, int presses)
    {
        unreportedPresses += presses;
        if (isDown)
        {
            // The button is still held only if it wasn't released and pressed again meanwhile.
            isDown = isHeld && unreportedPresses <= 0;
            unreportedPresses = isDown ? unreportedPresses : Math.Max(unreportedPresses, 0);
        }
        else if (isHeld || unreportedPresses > 0)
        {
            isDown = true;
            unreportedPresses--;
        }
        else
        {
            unreportedPresses = 0;
        }
        return isDown;
    }
}
