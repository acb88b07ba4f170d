/*
 * Carries events from the code that raises them to their subscribers. C# lets only the declaring
 * class raise an event, so each one has a public Trigger method for other classes. A UI creates
 * its instance when it is first initialized, subscribes its own handlers and then hands the
 * instance to its widgets and child screens as pEventTarget. Handlers run synchronously in order
 * of subscription, so an exception in one skips those after it and reaches the caller of the
 * Trigger method.
 */
namespace Veltrix.Ui;

/// <summary>The events of a screen's widgets.</summary>
public class UIEvents
{
    public event Action<UIWidget, int>? OnAnimEnd;

    public event Action<UIWidget, PointerEvent>? OnDrag;

    public event Action<UIWidget, PointerEvent>? OnDrop;

    public event Action<UIWidget, PointerEvent>? OnBeginDrag;

    public event Action<UIWidget, PointerEvent>? OnEndDrag;

    public event Action<UIWidget, PointerEvent>? OnClick;

    public event Action<UIWidget, bool, PointerEvent>? OnPress;

    public event Action<UIWidget>? OnPressRepeated;

    public event Action<UIWidget, bool, PointerEvent>? OnHover;

    public event Action<UIEditBox, string>? OnEndEdit;

    public event Action<UIEditBox, string>? OnValueChanged;

    public event Action<UIToggleButton, bool>? OnCheckedChanged;

    /// <summary>
    /// Passes the screen separately, since the widget can be null and then cannot tell where the
    /// selection changed.
    /// </summary>
    public event Action<UIWidget?, UI>? OnSelected;

    /// <summary>
    /// An event without subscribers is null, and the conditional call then does nothing.
    /// </summary>
    public void TriggerOnAnimEnd(UIWidget widget, int animationIndex) => OnAnimEnd?.Invoke(widget, animationIndex);

    public void TriggerOnDrag(UIWidget widget, PointerEvent eventData) => OnDrag?.Invoke(widget, eventData);

    public void TriggerOnDrop(UIWidget widget, PointerEvent eventData) => OnDrop?.Invoke(widget, eventData);

    public void TriggerOnBeginDrag(UIWidget widget, PointerEvent eventData) => OnBeginDrag?.Invoke(widget, eventData);

    public void TriggerOnEndDrag(UIWidget widget, PointerEvent eventData) => OnEndDrag?.Invoke(widget, eventData);

    public void TriggerOnClick(UIWidget widget, PointerEvent eventData) => OnClick?.Invoke(widget, eventData);

    public void TriggerOnPress(UIWidget widget, bool isPressed, PointerEvent eventData) => OnPress?.Invoke(widget, isPressed, eventData);

    public void TriggerOnPressRepeated(UIWidget widget) => OnPressRepeated?.Invoke(widget);

    public void TriggerOnHover(UIWidget widget, bool isHovering, PointerEvent eventData) => OnHover?.Invoke(widget, isHovering, eventData);

    /// <summary>
    /// Raises OnEndEdit, not OnValueChanged, which has its own method below.
    /// </summary>
    public void TriggerOnEdit(UIEditBox editBox, string text) => OnEndEdit?.Invoke(editBox, text);

    public void TriggerOnValueChanged(UIEditBox editBox, string text) => OnValueChanged?.Invoke(editBox, text);

    public void TriggerOnCheckedChanged(UIToggleButton toggleButton, bool isChecked) => OnCheckedChanged?.Invoke(toggleButton, isChecked);

    public void TriggerOnSelected(UIWidget? widget, UI fromUI) => OnSelected?.Invoke(widget, fromUI);
}
