namespace Engine;

/// <summary>Debug overlays for tests, without a window: records the texts of the last frame, and simulates the user's input in the next one.</summary>
public sealed class SimulatedDebugGui : IDebugGui
{
    private readonly List<string> texts = [];
    private readonly List<string> pressedTexts = [];
    private readonly Dictionary<string, string> typedTexts = [];
    private readonly Dictionary<string, float> sliderValues = [];
    private int frame;
    private string lastText = "";

    public Vector2 Size { get; set; } = new(1080f, 1920f);

    public float RowHeight => 20f;

    public Color Color { get; set; } = Color.White;

    /// <summary>All texts of the last frame that drew any, in order: titles, labels, buttons, toggles, sliders and the contents of fields.</summary>
    public IReadOnlyList<string> Texts => texts;

    /// <summary>The scroll position that every scrollable area returns.</summary>
    public Vector2 ScrollPosition { get; set; }

    /// <summary>Presses a button, or switches a toggle, when it is drawn next.</summary>
    public void Press(string text) => pressedTexts.Add(text);

    /// <summary>Replaces the text of a field when it is drawn next. The field is found by the text drawn before it, or by its content.</summary>
    public void Type(string field, string text) => typedTexts[field] = text;

    public void Slide(string slider, float value) => sliderValues[slider] = value;

    void IDebugGui.BeginWindow(string title, ref Rect rect) => Record(title);

    void IDebugGui.BeginArea(Rect rect)
    {
    }

    Vector2 IDebugGui.BeginScroll(float height) => ScrollPosition;

    void IDebugGui.BeginRow()
    {
    }

    void IDebugGui.End()
    {
    }

    void IDebugGui.Space(float size)
    {
    }

    void IDebugGui.Label(string text, float width, bool isRightAligned) => Record(text);

    bool IDebugGui.Button(string text, Vector2 size)
    {
        Record(text);
        return pressedTexts.Remove(text);
    }

    bool IDebugGui.Toggle(string text, bool value)
    {
        Record(text);
        return pressedTexts.Remove(text) ? !value : value;
    }

    string IDebugGui.TextField(string text, float width)
    {
        string previousText = lastText;
        Record(text);
        return typedTexts.Remove(previousText, out string? newText) || typedTexts.Remove(text, out newText) ? newText : text;
    }

    float IDebugGui.Slider(string text, float value, float min, float max)
    {
        Record(text);
        return sliderValues.Remove(text, out float newValue) ? Math.Clamp(newValue, min, max) : value;
    }

    private void Record(string text)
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
