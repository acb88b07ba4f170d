namespace Engine;

/// <summary>Devices that a program moves: for tests and for running without a window.</summary>
public sealed partial class SimulatedInput : IInputDevices
{
    private readonly List<KeyCode> struck = [];
    private readonly List<char> typed = [];
    private Vector2 wheel;

    public Vector2 MousePosition { get; set; }

    public int MouseButtons { get; set; }

    public Vector3 Acceleration { get; set; }

    public HashSet<KeyCode> HeldKeys { get; } = [];

    public List<TouchPoint> Touches { get; } = [];

    /// <summary>Types text and strikes keys in the next frame.</summary>
    public void Type(string text, params KeyCode[] keys)
    {
        typed.AddRange(text);
        struck.AddRange(keys);
    }

    public void Scroll(Vector2 by) => wheel += by;

    public void Read(InputSample sample)
    {
        sample.MousePosition = MousePosition;
        sample.MouseButtons = MouseButtons;
        sample.Wheel = wheel;
        sample.Acceleration = Acceleration;
        sample.HeldKeys.UnionWith(HeldKeys);
        sample.HeldKeys.UnionWith(struck);
        sample.StruckKeys.AddRange(struck);
        sample.TypedText.AddRange(typed);
        sample.Touches.AddRange(Touches);
        wheel = default;
        struck.Clear();
        typed.Clear();
        Touches.RemoveAll(static touch => touch.IsCancelled);
    }
}
