/*
 * Scrolls a view by adding a small fraction to its position each time a button reports a repeated
 * press. Initialize hooks the buttons that are set to one shared event receiver, and OnButtonHeld
 * finds the direction by comparing references. The buttons do not scroll before Initialize has
 * run.
 */
namespace Veltrix.Ui;

/// <summary>A scroll view with buttons that scroll for as long as they are held.</summary>
public class ScrollableRect : ScrollView
{
    public UIWidget? _ScrollUpButton;
    public UIWidget? _ScrollDownButton;
    public UIWidget? _ScrollRightButton;
    public UIWidget? _ScrollLeftButton;

    /// <summary>Distance that a held button scrolls per frame.</summary>
    public float _ScrollStep = 10f;

    private readonly UIEvents mEventReceiver = new();
    private bool mInitialized;

    public void Initialize()
    {
        // A second run would add the handler again, and each press would then scroll twice.
        if (mInitialized)
        {
            return;
        }
        mInitialized = true;
        mEventReceiver.OnPressRepeated += OnButtonHeld;
        UIMenu? menu = Get<UIMenu>();
        foreach (UIWidget? button in (ReadOnlySpan<UIWidget?>)[_ScrollUpButton, _ScrollDownButton, _ScrollRightButton, _ScrollLeftButton])
        {
            if (button != null)
            {
                button.pEventTarget = mEventReceiver;
                button.Initialize(menu, null);
            }
        }
    }

    private void OnButtonHeld(UIWidget widget)
    {
        if (IsVertical && (widget == _ScrollUpButton || widget == _ScrollDownButton))
        {
            // Positions are fractions of the content: a step of 10 in content 1000 high changes
            // the position by 0.01.
            VerticalPosition += (widget == _ScrollUpButton ? _ScrollStep : -_ScrollStep) / ContentBounds.Height;
        }
        else if (IsHorizontal && (widget == _ScrollRightButton || widget == _ScrollLeftButton))
        {
            HorizontalPosition += (widget == _ScrollRightButton ? _ScrollStep : -_ScrollStep) / ContentBounds.Width;
        }
    }
}
