using Veltrix.Ui;

namespace Veltrix.Inputs;

/// <summary>A screen whose widgets drive named inputs.</summary>
public class UIButtons : UI
{
    private readonly List<string> mWidgetToCheck = [];
    private bool mAnyWidgetPressed;
    private int mLastWidgetFrame;
    private string mLastAccessedWidget = "";

    public bool IsAnyItemClicked => mLastAccessedWidget.Length > 0;

    /// <summary>Whether a widget is held. Also checks the mouse button, because a widget that is hidden while pressed gets no release event.</summary>
    private bool pIsPressed => mAnyWidgetPressed && VlxInput.GetMouseButton(0);

    public void AddButtonForCheck(string buttonName)
    {
        if (FindWidget(buttonName) == null)
        {
            VlxDebug.LogError("****************** Button " + buttonName + " Not Found *********************");
        }
        mWidgetToCheck.Add(buttonName);
    }

    public bool IsValidWidget(UIWidget widget) => mWidgetToCheck.Contains(widget.Name);

    public bool IsWidgetPressed(string widgetName) => pIsPressed && widgetName == mLastAccessedWidget;

    /// <summary>Whether the widget was pressed in this frame.</summary>
    public bool IsWidgetDown(string widgetName) => IsWidgetPressed(widgetName) && mLastWidgetFrame == Runtime.Current.Time.FrameNumber;

    /// <summary>Whether the widget was clicked in this frame.</summary>
    public bool IsWidgetClicked(string widgetName) =>
        !pIsPressed && widgetName == mLastAccessedWidget && mLastWidgetFrame == Runtime.Current.Time.FrameNumber;

    protected override void OnPress(UIWidget widget, bool isPressed, PointerEvent eventData)
    {
        base.OnPress(widget, isPressed, eventData);
        if (!IsValidWidget(widget))
        {
            return;
        }
        mAnyWidgetPressed = isPressed;
        mLastAccessedWidget = widget.Name;
        if (isPressed)
        {
            mLastWidgetFrame = Runtime.Current.Time.FrameNumber;
        }
    }

    protected override void OnClick(UIWidget widget, PointerEvent eventData)
    {
        base.OnClick(widget, eventData);
        if (IsValidWidget(widget))
        {
            mLastWidgetFrame = Runtime.Current.Time.FrameNumber;
        }
    }
}
