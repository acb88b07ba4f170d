/*
 * Polls the key given by info; while it is held, Update passes info to the GameInput and returns
 * true, otherwise false.
 */
namespace Veltrix.Inputs;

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

    public bool IsPressed() => VlxInput.GetKey(info._KeyCode);

    public bool IsUp() => VlxInput.GetKeyUp(info._KeyCode);

    public bool IsDown() => VlxInput.GetKeyDown(info._KeyCode);
}
