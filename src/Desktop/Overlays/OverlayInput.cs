/*
 * Copies an input sample into ImGui and then removes from it what ImGui claims, so later readers
 * of the same sample get only the rest. It does nothing unless overlays were drawn in the last
 * frame, which also ensures that OverlayGui has created the ImGui context.
 */
using ImGuiNET;

namespace Desktop;

/// <summary>Gives the input to the overlays first; the game gets what they don't use.</summary>
internal sealed class OverlayInput(OverlayGui gui, GameWindow window)
{
    /// <summary>
    /// Keys for editing and shortcuts only; typed letters arrive separately through TypedText.
    /// </summary>
    private static readonly (KeyCode Code, ImGuiKey Key)[] Keys =
    [
        (KeyCode.Backspace, ImGuiKey.Backspace), (KeyCode.Delete, ImGuiKey.Delete), (KeyCode.Escape, ImGuiKey.Escape), (KeyCode.Tab, ImGuiKey.Tab),
        (KeyCode.Enter, ImGuiKey.Enter), (KeyCode.KeypadEnter, ImGuiKey.KeypadEnter),
        (KeyCode.Left, ImGuiKey.LeftArrow), (KeyCode.Right, ImGuiKey.RightArrow),
        (KeyCode.Up, ImGuiKey.UpArrow), (KeyCode.Down, ImGuiKey.DownArrow), (KeyCode.Home, ImGuiKey.Home), (KeyCode.End, ImGuiKey.End),
        (KeyCode.A, ImGuiKey.A), (KeyCode.C, ImGuiKey.C), (KeyCode.V, ImGuiKey.V), (KeyCode.X, ImGuiKey.X), (KeyCode.Z, ImGuiKey.Z),
        (KeyCode.LeftControl, ImGuiKey.ImGuiMod_Ctrl), (KeyCode.LeftShift, ImGuiKey.ImGuiMod_Shift),
    ];

    public void Process(InputSample sample)
    {
        if (!gui.IsShown)
        {
            return;
        }
        ImGuiIOPtr io = ImGui.GetIO();
        // Converted because OverlayGui gives ImGui the window's size as its display size.
        Vector2 mouse = window.Letterbox.ToWindow(sample.MousePosition);
        io.AddMousePosEvent(mouse.X, mouse.Y);
        io.AddMouseWheelEvent(-sample.Wheel.X, sample.Wheel.Y);
        for (int i = 0; i < 3; i++)
        {
            // Bit i stands for button i: a value of 5 means that buttons 0 and 2 are down.
            io.AddMouseButtonEvent(i, (sample.MouseButtons & (1 << i)) != 0);
        }
        foreach ((KeyCode code, ImGuiKey key) in Keys)
        {
            // Released keys are reported too, or ImGui would think them still held.
            io.AddKeyEvent(key, sample.HeldKeys.Contains(code));
        }
        foreach (char letter in sample.TypedText)
        {
            io.AddInputCharacterUTF16(letter);
        }
        // Cleared only after ImGui has received everything above. The mouse position stays in the
        // sample.
        if (io.WantCaptureMouse)
        {
            sample.MouseButtons = 0;
            sample.Wheel = default;
        }
        // Set while a text field is being edited; otherwise keys reach both ImGui and the game.
        if (io.WantTextInput)
        {
            sample.HeldKeys.Clear();
            sample.PressedKeys.Clear();
            sample.TypedText.Clear();
        }
    }
}
