using Veltrix.Ui;

namespace Veltrix.Inputs;

/// <summary>Drives an input by a key. Keys are ignored while the player types into a text field.</summary>
public class KeyboardProcessor(InputInfo info) : InputProcessor
{
    public bool Update(GameInput input)
    {
        if (IsPressed())
        {
            input.SetValue(info);
            return true;
        }
        return false;
    }

    public bool IsPressed() => !UIManager.IsTyping() && VlxInput.GetKey(info._KeyCode);

    public bool IsUp() => !UIManager.IsTyping() && VlxInput.GetKeyUp(info._KeyCode);

    public bool IsDown() => !UIManager.IsTyping() && VlxInput.GetKeyDown(info._KeyCode);
}
