using Veltrix.Inputs;

namespace Veltrix.Ui;

public partial class UIManager
{
    private bool mWasTyping;

    /// <summary>Escape clicks the back button that a tap would reach. In a text field it only ends the typing.</summary>
    protected override void OnFrame()
    {
        bool isTyping = IsTyping();
        if (VlxInput.GetKeyDown(KeyCode.Escape) && !isTyping && !mWasTyping)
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

    /// <summary>Clicks a button for a key, if a tap would reach it.</summary>
    internal static bool PressByKey(UIButton? button)
    {
        if (button == null || !button.pInteractableInHierarchy || !button.pVisibleInHierarchy || !IsOnTop(button))
        {
            return false;
        }
        var key = new PointerEvent { PointerId = -1 };
        button.OnPointerDown(key);
        button.OnPointerUp(key);
        button.OnPointerClick(key);
        return true;
    }

    /// <summary>Keys belong to a text field now, whatever else they do.</summary>
    public static bool IsTyping()
    {
        SceneObject? selected = Runtime.Current.Pointer.Selected;
        InputField? field = selected == null ? null : selected.Get<InputField>();
        return field != null && field.IsFocused;
    }

    private static bool IsOnTop(UIButton button)
    {
        Vector2 middle = button.pParentUI!.pCanvas.WorldToScreen(new Vector3(button.Owner.Element!.WorldRect.Center, 0f));
        SceneObject? top = Runtime.Current.Pointer.CastTop(middle).Target;
        return top != null && top.Transform.IsBelow(button.Transform);
    }
}
