namespace Desktop;

/// <summary>
/// Simulates two fingers with the mouse. While a Ctrl key is held, a press touches the screen at two points: where the mouse was when
/// the key went down, and where it is now.
/// </summary>
internal sealed class MouseTouchSimulator
{
    private Vector2? firstTouch;
    private bool wasPressed;
    private bool isTouching;

    public void Process(InputSample sample)
    {
        bool isKeyHeld = sample.HeldKeys.Contains(KeyCode.LeftControl) || sample.HeldKeys.Contains(KeyCode.RightControl);
        bool isPressed = (sample.MouseButtons & 1) != 0;
        // A press that began without the key stays a mouse press, and fingers stay down even if the key is released first.
        isTouching = isPressed && (isTouching || (isKeyHeld && !wasPressed));
        wasPressed = isPressed;
        firstTouch = isKeyHeld || isTouching ? firstTouch ?? sample.MousePosition : null;
        if (isTouching)
        {
            sample.MouseButtons &= ~1;
            sample.Touches.Add(new TouchPoint(0, firstTouch!.Value));
            sample.Touches.Add(new TouchPoint(1, sample.MousePosition));
        }
    }
}
