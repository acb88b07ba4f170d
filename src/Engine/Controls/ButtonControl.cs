namespace Engine;

/// <summary>A button that raises an event when it is clicked.</summary>
public class ButtonControl : Selectable, IClickHandler
{
    [Authored]
    public BoundEvent Clicked { get; } = new();

    public virtual void OnPointerClick(PointerEvent pointer)
    {
        if (IsUsable && pointer.Button == 0)
        {
            Clicked.Raise();
        }
    }
}
