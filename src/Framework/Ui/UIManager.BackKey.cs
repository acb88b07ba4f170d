using Veltrix.Inputs;

namespace Veltrix.Ui;

public partial class UIManager
{
    private bool mWasTyping;

    /// <summary>
    /// On Escape, clicks the back button that a tap would reach. In a text field, Escape only ends the typing; if a list is open, it only
    /// closes the list.
    /// </summary>
    protected override void OnFrame()
    {
        bool isTyping = IsTyping();
        if (VlxInput.GetKeyDown(KeyCode.Escape) && !isTyping && !mWasTyping && !CloseList())
        {
            foreach (UI screen in Finder.AllOfType<UI>())
            {
                if (PressByKey(screen._BackButton))
                {
                    break;
                }
            }
        }
        mWasTyping = isTyping;
    }

    /// <summary>Clicks a button because of a key press, if a tap would reach it. Returns whether it was clicked.</summary>
    internal static bool PressByKey(UIButton? button)
    {
        if (button == null || !button.pInteractableInHierarchy || !button.pVisibleInHierarchy || !IsOnTop(button.Owner, button.pParentUI!.pCanvas))
        {
            return false;
        }
        var pointerEvent = new PointerEvent { PointerId = -1 };
        button.OnPointerDown(pointerEvent);
        button.OnPointerUp(pointerEvent);
        button.OnPointerClick(pointerEvent);
        return true;
    }

    /// <summary>Whether the player types into a text field, so that keys must not do anything else.</summary>
    public static bool IsTyping()
    {
        SceneObject? selected = Runtime.Current.Pointer.Selected;
        InputField? field = selected == null ? null : selected.Get<InputField>();
        return field != null && field.IsFocused;
    }

    private static bool CloseList()
    {
        foreach (UIDropDown list in Finder.AllOfType<UIDropDown>())
        {
            // A list may still be open behind a dialog.
            if (list._Menu.pVisibleInHierarchy && IsOnTop(list._Menu.Owner, list._Menu.pCanvas))
            {
                list.pIsDropped = false;
                return true;
            }
        }
        return false;
    }

    private static bool IsOnTop(SceneObject element, Canvas canvas)
    {
        Vector2 center = canvas.WorldToScreen(new Vector3(element.Element!.WorldRect.Center, 0f));
        SceneObject? top = Runtime.Current.Pointer.CastTop(center).Target;
        return top != null && top.Transform.IsSameOrBelow(element.Transform);
    }
}
