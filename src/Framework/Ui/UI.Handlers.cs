/*
 * Gives a screen empty handlers for the events of its widgets, so that a subclass overrides just
 * the ones it needs. CollectParts calls SubscribeHandlers once, right after creating the receiver
 * and before widgets get it as their target, which puts these handlers at the front of each event.
 */
namespace Veltrix.Ui;

public partial class UI
{
    protected virtual void OnAnimEnd(UIWidget widget, int animationIndex)
    {
    }

    protected virtual void OnDrag(UIWidget widget, PointerEvent eventData)
    {
    }

    protected virtual void OnDrop(UIWidget widget, PointerEvent eventData)
    {
    }

    protected virtual void OnBeginDrag(UIWidget widget, PointerEvent eventData)
    {
    }

    protected virtual void OnEndDrag(UIWidget widget, PointerEvent eventData)
    {
    }

    protected virtual void OnClick(UIWidget widget, PointerEvent eventData)
    {
    }

    protected virtual void OnPress(UIWidget widget, bool isPressed, PointerEvent eventData)
    {
    }

    protected virtual void OnPressRepeated(UIWidget widget)
    {
    }

    protected virtual void OnHover(UIWidget widget, bool isHovering, PointerEvent eventData)
    {
    }

    /// <summary>
    /// Called through UIEvents.TriggerOnEdit, whose name lacks the "End".
    /// </summary>
    protected virtual void OnEndEdit(UIEditBox editBox, string text)
    {
    }

    protected virtual void OnValueChanged(UIEditBox editBox, string text)
    {
    }

    protected virtual void OnCheckedChanged(UIToggleButton toggleButton, bool isChecked)
    {
    }

    /// <summary>
    /// The widget can be null, so an override has to check it before use.
    /// </summary>
    protected virtual void OnSelected(UIWidget? widget, UI fromUI)
    {
    }

    /// <summary>Subscribes the screen's own handlers, which are called before those of other listeners.</summary>
    private void SubscribeHandlers(UIEvents events)
    {
        // The delegates bind to virtual methods, so a subclass's override is what runs. An
        // override that is also subscribed by hand would run twice per event.
        events.OnAnimEnd += OnAnimEnd;
        events.OnDrag += OnDrag;
        events.OnDrop += OnDrop;
        events.OnBeginDrag += OnBeginDrag;
        events.OnEndDrag += OnEndDrag;
        events.OnClick += OnClick;
        events.OnPress += OnPress;
        events.OnPressRepeated += OnPressRepeated;
        events.OnHover += OnHover;
        events.OnEndEdit += OnEndEdit;
        events.OnValueChanged += OnValueChanged;
        events.OnCheckedChanged += OnCheckedChanged;
        events.OnSelected += OnSelected;
    }
}
