namespace Engine;

/// <summary>Overlays without a window: remembers what the last frame showed, and lets a test press, tick, type and slide in the next.</summary>
public sealed class SimulatedDebugGui : IDebugGui
{
    private readonly List<string> texts = [];
    private readonly List<string> pressed = [];
    private readonly Dictionary<string, string> typed = [];
    private readonly Dictionary<string, float> slid = [];
    private int frame;
    private string lastText = "";

    public Vector2 Size { get; set; } = new(1080f, 1920f);

    public float RowHeight => 20f;

    public Color Color { get; set; } = Color.White;

    /// <summary>All texts of the last frame that drew any, in order: titles, labels, buttons, toggles, contents of fields.</summary>
    public IReadOnlyList<string> Texts => texts;

    /// <summary>How far scroll areas are scrolled.</summary>
    public Vector2 Scrolled { get; set; }

    /// <summary>Presses a button or ticks a toggle when it is drawn next.</summary>
    public void Press(string text) => pressed.Add(text);

    /// <summary>Replaces what stands in a field when it is drawn next. The field is named by the text before it, or by its content.</summary>
    public void Type(string field, string text) => typed[field] = text;

    public void Slide(string slider, float value) => slid[slider] = value;

    void IDebugGui.BeginWindow(string title, ref Rect place) => Note(title);

    void IDebugGui.BeginArea(Rect place)
    {
    }

    Vector2 IDebugGui.BeginScroll(float height) => Scrolled;

    void IDebugGui.BeginRow()
    {
    }

    void IDebugGui.End()
    {
    }

    void IDebugGui.Space(float size)
    {
    }

    void IDebugGui.Label(string text, float width, bool isRightAligned) => Note(text);

    bool IDebugGui.Button(string text, Vector2 size)
    {
        Note(text);
        return pressed.Remove(text);
    }

    bool IDebugGui.Toggle(string text, bool value)
    {
        Note(text);
        return pressed.Remove(text) ? !value : value;
    }

    string IDebugGui.TextField(string text, float width)
    {
        string before = lastText;
        Note(text);
        return typed.Remove(before, out string? replaced) || typed.Remove(text, out replaced) ? replaced : text;
    }

    float IDebugGui.Slider(string text, float value, float min, float max)
    {
        Note(text);
        return slid.Remove(text, out float moved) ? Math.Clamp(moved, min, max) : value;
    }

    private void Note(string text)
    {
        if (frame != Runtime.Current.Time.FrameNumber)
        {
            frame = Runtime.Current.Time.FrameNumber;
            texts.Clear();
            lastText = "";
        }
        texts.Add(text);
        lastText = text;
    }
}
