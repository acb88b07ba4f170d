namespace Engine;

// Simulated gestures. Each runs the game frame by frame, because a real gesture takes time.
public sealed partial class SimulatedInput
{
    private const int FingerId = 0;
    private Vector2 pointerPosition;
    private bool isDown;

    /// <summary>Whether gestures are made with a finger instead of the mouse.</summary>
    public bool UsesFinger { get; set; }

    public float FrameSeconds { get; set; } = 1f / 60f;

    /// <summary>Runs one frame; a host can replace it to do more between frames than step the game.</summary>
    public Action<float> StepGame { get; set; } = static seconds => Runtime.Current.Step(seconds);

    /// <summary>Runs frames for the given time, at least one.</summary>
    public void Wait(float seconds)
    {
        int frames = Math.Max(1, (int)MathF.Round(seconds / FrameSeconds));
        for (int i = 0; i < frames; i++)
        {
            StepGame(FrameSeconds);
        }
    }

    /// <summary>Moves the pointer to a screen point within one frame.</summary>
    public void Move(Vector2 to)
    {
        SetPointer(to);
        StepGame(FrameSeconds);
    }

    /// <summary>Moves the pointer to a screen point and presses there.</summary>
    public void Press(Vector2 point)
    {
        Move(point);
        isDown = true;
        Move(point);
    }

    public void Release()
    {
        isDown = false;
        Move(pointerPosition);
    }

    /// <summary>Presses and releases at a screen point.</summary>
    public void Tap(Vector2 point) => Hold(point, FrameSeconds);

    /// <summary>Taps the centre of an element at its position on the screen.</summary>
    public void Tap(SceneObject target)
    {
        ElementRect element = target.Element
            ?? throw new ArgumentException($"\"{target.Name}\" is no element of a canvas: tap a point of the screen instead.", nameof(target));
        Tap(ScreenCoordinates.GetCenter(element));
    }

    public void Tap(Component target) => Tap(target.Owner);

    /// <summary>Presses at a screen point and releases after some seconds.</summary>
    public void Hold(Vector2 point, float seconds)
    {
        Press(point);
        Wait(seconds);
        Release();
    }

    /// <summary>Presses, moves evenly to another point and releases there. With few frames this becomes a fling.</summary>
    public void Drag(Vector2 from, Vector2 to, int frames = 10)
    {
        Press(from);
        for (int i = 1; i <= frames; i++)
        {
            Move(Vector2.Lerp(from, to, (float)i / frames));
        }
        Release();
    }

    /// <summary>Turns the mouse wheel at a screen point.</summary>
    public void Scroll(Vector2 point, Vector2 delta)
    {
        Scroll(delta);
        Move(point);
    }

    private void SetPointer(Vector2 point)
    {
        pointerPosition = point;
        if (!UsesFinger)
        {
            MousePosition = point;
            MouseButtons = isDown ? 1 : 0;
            return;
        }
        Touches.RemoveAll(static touch => touch.Id == FingerId);
        if (isDown)
        {
            Touches.Add(new TouchPoint(FingerId, point));
        }
    }
}
