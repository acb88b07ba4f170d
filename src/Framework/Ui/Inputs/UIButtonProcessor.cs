/*
 * Reads a named button through a UIButtons screen held in the shared InputInfo. If the screen is
 * not set at construction, Update looks it up by name until it is found; until then the button
 * reads as not pressed.
 */
namespace Veltrix.Inputs;

/// <summary>Drives an input by a button on the screen.</summary>
public class UIButtonProcessor : InputProcessor
{
    private readonly InputInfo mInfo;

    public UIButtonProcessor(InputInfo info)
    {
        mInfo = info;
        // The button must be registered, because UIButtons ignores presses of widgets that are not
        // in its list. FindButtons does the same for a screen found later.
        if (info._UIButtons != null)
        {
            info._UIButtons.AddButtonForCheck(info._ButtonName);
        }
    }

    public bool Update(GameInput input)
    {
        // Done before the press check, so a screen found now already counts in this update.
        if (mInfo._UIButtons == null)
        {
            FindButtons();
        }
        if (IsPressed())
        {
            input.SetValue(mInfo);
            return true;
        }
        return false;
    }

    public bool IsPressed() => mInfo._UIButtons != null && mInfo._UIButtons.IsWidgetPressed(mInfo._ButtonName);

    /// <summary>
    /// True in the frame of a click, not for every release.
    /// </summary>
    public bool IsUp() => mInfo._UIButtons != null && mInfo._UIButtons.IsWidgetClicked(mInfo._ButtonName);

    public bool IsDown() => mInfo._UIButtons != null && mInfo._UIButtons.IsWidgetDown(mInfo._ButtonName);

    /// <summary>Called until the screen is found, because it may belong to a later scene.</summary>
    private void FindButtons()
    {
        SceneObject? screen = Finder.ByName(mInfo._UIButtonString);
        if (screen == null)
        {
            return;
        }
        if (screen.TryGet(out UIButtons? buttons))
        {
            mInfo._UIButtons = buttons;
            buttons.AddButtonForCheck(mInfo._ButtonName);
        }
        else
        {
            VlxDebug.LogError(" @@ UIButtons not defined for: " + mInfo._UIButtonString);
        }
    }
}
