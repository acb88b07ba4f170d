namespace Desktop;

/// <summary>
/// Two fingers for those who have a mouse: while a control key is held, the mouse presses with one finger where it stood when
/// the key went down, and with another where it is.
/// </summary>
internal sealed class MouseFingers
{
    private Vector2? resting;
    private bool wasPressed;
    private bool areDown;

    public void Take(InputSample sample)
    {
        bool isKeyHeld = sample.HeldKeys.Contains(KeyCode.LeftControl) || sample.HeldKeys.Contains(KeyCode.RightControl);
        bool isPressed = (sample.MouseButtons & 1) != 0;
        // What began as a press of the mouse stays one, and fingers stay down when the key is let go first.
        areDown = isPressed && (areDown || (isKeyHeld && !wasPressed));
        wasPressed = isPressed;
        resting = isKeyHeld || areDown ? resting ?? sample.MousePosition : null;
        if (areDown)
        {
            sample.MouseButtons &= ~1;
            sample.Touches.Add(new TouchPoint(0, resting!.Value));
            sample.Touches.Add(new TouchPoint(1, sample.MousePosition));
        }
    }
}
