/*
 * Builds developer overlays with ImGui, whose frame starts lazily at the first call that needs it
 * and ends in Render, which paints the result. Each Begin method pushes a block that End pops to
 * choose the matching ImGui call. Controls pass through MoveToNextControl, which places them below
 * or beside the last one. Counters that restart every frame supply IDs, so a control keeps its
 * ImGui state only if the controls counted with it are built in the same order each frame.
 */
using ImGuiNET;

namespace Desktop;

/// <summary>Draws the developer overlays over the game. It costs nothing while there are none.</summary>
internal sealed class OverlayGui(GameWindow window, FramePainter painter) : IDebugGui
{
    private const ImGuiWindowFlags AreaFlags = ImGuiWindowFlags.NoDecoration | ImGuiWindowFlags.NoMove
        | ImGuiWindowFlags.NoSavedSettings | ImGuiWindowFlags.NoFocusOnAppearing | ImGuiWindowFlags.NoNav;

    private const float AreaOpacity = 0.85f;

    /// <summary>
    /// The open blocks, innermost on top.
    /// </summary>
    private readonly Stack<Block> blocks = new();
    private OverlayFrameBuilder? frameBuilder;
    private bool isDrawing;
    private int areaCount;
    private int fieldCount;
    private int buttonCount;
    /// <summary>
    /// True from BeginRow to the row's first control, which must not be put beside whatever came
    /// before the row.
    /// </summary>
    private bool isRowStart;

    private enum Block
    {
        Window,
        Area,
        Scroll,
        Row,
    }

    public Vector2 Size => window.Letterbox.Window;

    public float RowHeight
    {
        get
        {
            BeginFrameIfNeeded();
            return ImGui.GetFrameHeightWithSpacing();
        }
    }

    public Color Color
    {
        get;
        set
        {
            // Has to come before the assignment: starting a frame resets the colour to white and
            // would overwrite the new value.
            BeginFrameIfNeeded();
            field = value;
        }
    }

    /// <summary>Whether overlays were drawn in the last frame; only then do they get input.</summary>
    public bool IsShown { get; private set; }

    /// <summary>
    /// The given rectangle counts only when the window appears. Afterwards the caller gets back
    /// where the player has moved or sized it, and should pass that in again.
    /// </summary>
    public void BeginWindow(string title, ref Rect rect)
    {
        BeginFrameIfNeeded();
        ImGui.SetNextWindowPos(rect.Min, ImGuiCond.Appearing);
        ImGui.SetNextWindowSize(rect.Size, ImGuiCond.Appearing);
        ImGui.Begin(title, ImGuiWindowFlags.NoSavedSettings);
        Vector2 corner = ImGui.GetWindowPos();
        Vector2 size = ImGui.GetWindowSize();
        // A collapsed window is only as high as its title bar, so the caller's size is kept and
        // just the position is updated.
        rect = ImGui.IsWindowCollapsed() ? rect with { X = corner.X, Y = corner.Y } : new Rect(corner.X, corner.Y, size.X, size.Y);
        blocks.Push(Block.Window);
    }

    public void BeginArea(Rect rect)
    {
        BeginFrameIfNeeded();
        ImGui.SetNextWindowPos(rect.Min);
        ImGui.SetNextWindowSize(rect.Size);
        ImGui.SetNextWindowBgAlpha(AreaOpacity);
        // Begin reads the padding, so it is set just for that call and popped before the content,
        // where child windows would inherit it.
        ImGui.PushStyleVar(ImGuiStyleVar.WindowPadding, Vector2.Zero);
        ImGui.Begin($"area {areaCount++}", AreaFlags);
        ImGui.PopStyleVar();
        blocks.Push(Block.Area);
    }

    public Vector2 BeginScroll(float height)
    {
        MoveToNextControl();
        ImGui.BeginChild($"scroll {areaCount++}", new Vector2(0f, height), true, ImGuiWindowFlags.HorizontalScrollbar);
        blocks.Push(Block.Scroll);
        return new Vector2(ImGui.GetScrollX(), ImGui.GetScrollY());
    }

    public void BeginRow()
    {
        MoveToNextControl();
        ImGui.BeginGroup();
        blocks.Push(Block.Row);
        isRowStart = true;
    }

    public void End()
    {
        switch (blocks.Pop())
        {
            case Block.Scroll:
                ImGui.EndChild();
                break;
            case Block.Row:
                ImGui.EndGroup();
                break;
            // Windows and areas were both opened with ImGui.Begin.
            default:
                ImGui.End();
                break;
        }
        // Matters after an empty row inside another row: the flag would still be set, and the
        // outer row's next control would go below instead of beside it.
        isRowStart = false;
    }

    public void Space(float size)
    {
        // Space runs along the layout: sideways directly inside a row, downwards elsewhere, also
        // when no block is open.
        bool isInRow = blocks.TryPeek(out Block block) && block == Block.Row;
        MoveToNextControl();
        ImGui.Dummy(isInRow ? new Vector2(size, 0f) : new Vector2(0f, size));
    }

    /// <summary>
    /// Fills the label up to the width with an empty item: a text of 60 in a width of 100 gets 40
    /// before it if right-aligned, else after it. A wider text is not cut. The group makes text and
    /// filler one item for a following SameLine.
    /// </summary>
    public void Label(string text, float width, bool isRightAligned)
    {
        MoveToNextControl();
        float emptyWidth = width - ImGui.CalcTextSize(text).X;
        ImGui.BeginGroup();
        ImGui.AlignTextToFramePadding();
        if (emptyWidth > 0f && isRightAligned)
        {
            ImGui.Dummy(new Vector2(emptyWidth, 0f));
            ImGui.SameLine(0f, 0f);
        }
        ImGui.PushStyleColor(ImGuiCol.Text, Color.ToRgba32());
        ImGui.TextUnformatted(text);
        ImGui.PopStyleColor();
        if (emptyWidth > 0f && !isRightAligned)
        {
            ImGui.SameLine(0f, 0f);
            ImGui.Dummy(new Vector2(emptyWidth, 0f));
        }
        ImGui.EndGroup();
    }

    public bool Button(string text, Vector2 size)
    {
        MoveToNextControl();
        // The number keeps buttons with equal texts apart; toggles draw from the same counter.
        ImGui.PushID(buttonCount++);
        bool isPressed = ImGui.Button(text, size);
        ImGui.PopID();
        return isPressed;
    }

    public bool Toggle(string text, bool value)
    {
        MoveToNextControl();
        ImGui.PushID(buttonCount++);
        ImGui.Checkbox(text, ref value);
        ImGui.PopID();
        return value;
    }

    public string TextField(string text, float width)
    {
        const uint maxLength = 4096;
        MoveToNextControl();
        // A negative width makes the field reach to the right edge.
        ImGui.SetNextItemWidth(width > 0f ? width : -1f);
        // ImGui hides what follows ##, so this is an ID without a visible label.
        ImGui.InputText($"##field {fieldCount++}", ref text, maxLength);
        return text;
    }

    public float Slider(string text, float value, float min, float max)
    {
        MoveToNextControl();
        ImGui.SliderFloat(text, ref value, min, max);
        return value;
    }

    /// <summary>Draws the overlays that were built in this frame.</summary>
    public void Render()
    {
        // Set before the early return, so that a frame without overlays also ends their input.
        IsShown = isDrawing;
        if (!isDrawing)
        {
            return;
        }
        isDrawing = false;
        // Closes blocks that callers left open, innermost first, because ImGui needs every Begin
        // matched before it renders.
        while (blocks.Count > 0)
        {
            End();
        }
        ImGui.Render();
        // Both sizes are the window's, as overlay coordinates are window coordinates, not canvas
        // ones.
        painter.Paint(frameBuilder!.Draw(ImGui.GetDrawData()), new Letterbox(Size, Size));
    }

    /// <summary>Starts the overlays of this frame at the first call, so that nothing is done in a frame without any.</summary>
    private void BeginFrameIfNeeded()
    {
        if (isDrawing)
        {
            return;
        }
        // Set before Color is assigned below, whose setter calls this method again and would
        // otherwise recurse without end.
        isDrawing = true;
        frameBuilder ??= new OverlayFrameBuilder();
        areaCount = fieldCount = buttonCount = 0;
        Color = Color.White;
        ImGuiIOPtr io = ImGui.GetIO();
        io.DisplaySize = Size;
        // The game draws its own cursor below the overlays, so they need another one.
        io.MouseDrawCursor = io.WantCaptureMouse && !Runtime.Current.Screen.IsCursorVisible;
        // ImGui needs a time step above zero, so a delta of 0 becomes 0.0001.
        io.DeltaTime = Math.Max(0.0001f, Runtime.Current.Time.UnscaledDelta);
        ImGui.NewFrame();
    }

    /// <summary>Moves to the position of the next control: below the last one, or beside it in a row.</summary>
    private void MoveToNextControl()
    {
        BeginFrameIfNeeded();
        if (blocks.TryPeek(out Block block) && block == Block.Row && !isRowStart)
        {
            ImGui.SameLine();
        }
        isRowStart = false;
    }
}
