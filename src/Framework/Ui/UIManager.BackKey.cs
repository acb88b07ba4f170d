using Veltrix.Inputs;

namespace Veltrix.Ui;

public partial class UIManager
{
    private readonly PointerEvent mBackKey = new() { PointerId = -1 };

    private bool mWasTyping;

    /// <summary>Escape clicks the back button that a tap would reach. In a text field it only ends the typing.</summary>
    protected override void OnFrame()
    {
        bool isTyping = IsTyping();
        if (VlxInput.GetKeyDown(KeyCode.Escape) && !isTyping && !mWasTyping)
        {
            UIButton? button = FindBackButton();
            if (button != null)
            {
                button.OnPointerDown(mBackKey);
                button.OnPointerUp(mBackKey);
                button.OnPointerClick(mBackKey);
            }
        }
        mWasTyping = isTyping;
    }

    /// <summary>Keys belong to a text field now, whatever else they do.</summary>
    public static bool IsTyping()
    {
        SceneObject? selected = Runtime.Current.Pointer.Selected;
        InputField? field = selected == null ? null : selected.Get<InputField>();
        return field != null && field.IsFocused;
    }

    private static UIButton? FindBackButton()
    {
        foreach (UI screen in Finder.AllOfType<UI>())
        {
            UIButton? button = screen._BackButton;
            if (button != null && button.pInteractableInHierarchy && button.pVisibleInHierarchy && IsOnTop(button))
            {
                return button;
            }
        }
        return null;
    }

    private static bool IsOnTop(UIButton button)
    {
        Vector2 middle = button.pParentUI!.pCanvas.WorldToScreen(new Vector3(button.Owner.Element!.WorldRect.Center, 0f));
        SceneObject? top = Runtime.Current.Pointer.CastTop(middle).Target;
        return top != null && top.Transform.IsBelow(button.Transform);
    }
}
