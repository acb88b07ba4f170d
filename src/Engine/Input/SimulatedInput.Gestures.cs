namespace Engine;

// Gestures: each steps the running game frame by frame, as a hand takes its time.
public sealed partial class SimulatedInput
{
    private const int FingerId = 0;
    private Vector2 place;
    private bool isDown;

    /// <summary>Makes the gestures with a finger instead of the mouse.</summary>
    public bool UsesFinger { get; set; }

    public float FrameSeconds { get; set; } = 1f / 60f;

    /// <summary>Carries out one frame; for a host that does more between frames than to step the game.</summary>
    public Action<float> StepGame { get; set; } = static seconds => Runtime.Current.Step(seconds);

    /// <summary>Lets time pass.</summary>
    public void Wait(float seconds)
    {
        int frames = Math.Max(1, (int)MathF.Round(seconds / FrameSeconds));
        for (int i = 0; i < frames; i++)
        {
            StepGame(FrameSeconds);
        }
    }

    /// <summary>Moves the pointer to a point of the screen in one frame.</summary>
    public void Move(Vector2 to)
    {
        Place(to);
        StepGame(FrameSeconds);
    }

    /// <summary>Moves to a point of the screen and goes down there.</summary>
    public void Press(Vector2 at)
    {
        Move(at);
        isDown = true;
        Move(at);
    }

    public void Release()
    {
        isDown = false;
        Move(place);
    }

    /// <summary>Presses a point of the screen and lets go.</summary>
    public void Tap(Vector2 at) => Hold(at, FrameSeconds);

    /// <summary>Taps the middle of an element, as it is seen on the screen.</summary>
    public void Tap(SceneObject target) =>
        Tap(ScreenPlaces.MiddleOf(target.Element ?? throw new ArgumentException($"\"{target.Name}\" is no element of a canvas: tap a point of the screen instead.", nameof(target))));

    public void Tap(Component target) => Tap(target.Owner);

    /// <summary>Presses a point of the screen for a while and lets go.</summary>
    public void Hold(Vector2 at, float seconds)
    {
        Press(at);
        Wait(seconds);
        Release();
    }

    /// <summary>Presses, moves evenly to another point and lets go there; few frames make a fling.</summary>
    public void Drag(Vector2 from, Vector2 to, int frames = 10)
    {
        Press(from);
        for (int i = 1; i <= frames; i++)
        {
            Move(Vector2.Lerp(from, to, (float)i / frames));
        }
        Release();
    }

    /// <summary>Turns the wheel at a point of the screen.</summary>
    public void Scroll(Vector2 at, Vector2 by)
    {
        Scroll(by);
        Move(at);
    }

    private void Place(Vector2 at)
    {
        place = at;
        if (!UsesFinger)
        {
            MousePosition = at;
            MouseButtons = isDown ? 1 : 0;
            return;
        }
        Touches.RemoveAll(static touch => touch.Id == FingerId);
        if (isDown)
        {
            Touches.Add(new TouchPoint(FingerId, at));
        }
    }
}
