/*
 * Holds input set by code until Read adds it to a sample. Mouse, acceleration, held keys and
 * touches carry over to the next Read, while wheel, typed text and pressed keys count for one Read
 * only.
 */
namespace Engine;

/// <summary>Input devices that are controlled by code, for tests and for running without a window.</summary>
public sealed partial class SimulatedInput : IInputDevices
{
    private readonly List<KeyCode> pressedKeys = [];
    private readonly List<char> typedText = [];
    private Vector2 wheel;

    public Vector2 MousePosition { get; set; }

    public int MouseButtons { get; set; }

    public Vector3 Acceleration { get; set; }

    public HashSet<KeyCode> HeldKeys { get; } = [];

    public List<TouchPoint> Touches { get; } = [];

    /// <summary>Types text and presses keys in the next frame.</summary>
    public void Type(string text, params KeyCode[] keys)
    {
        typedText.AddRange(text);
        pressedKeys.AddRange(keys);
    }

    /// <summary>
    /// Adds up until the next Read: two calls with Y = 1 give 2.
    /// </summary>
    public void Scroll(Vector2 delta) => wheel += delta;

    public void Read(InputSample sample)
    {
        sample.MousePosition = MousePosition;
        sample.MouseButtons = MouseButtons;
        sample.Wheel = wheel;
        sample.Acceleration = Acceleration;
        sample.HeldKeys.UnionWith(HeldKeys);
        // A key passed to Type also counts as held, but only in this sample.
        sample.HeldKeys.UnionWith(pressedKeys);
        sample.PressedKeys.AddRange(pressedKeys);
        sample.TypedText.AddRange(typedText);
        sample.Touches.AddRange(Touches);
        wheel = default;
        pressedKeys.Clear();
        typedText.Clear();
        // Runs after the copy, so that the sample still receives a cancelled touch once.
        Touches.RemoveAll(static touch => touch.IsCancelled);
    }
}
