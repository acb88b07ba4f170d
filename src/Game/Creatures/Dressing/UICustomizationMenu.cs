using Veltrix.Ui;

namespace Brindlemoor.Creatures;

/// <summary>The clothes themselves.</summary>
public class UICustomizationMenu : UIMenu
{
    /// <summary>The seconds after which a press asks for details.</summary>
    public float _HoldDetectionTime = 1f;

    public event Action<CustomizationItem>? OnItemSelected;

    public event Action<CustomizationItem>? OnItemHeld;

    /// <param name="screen">Has the text that is shown when there is nothing.</param>
    public void LoadMenu(List<CustomizationItem> items, UI screen)
    {
    }

    public void MarkItemEquipped(CustomizationItem item, bool equipped)
    {
    }

    protected override void OnClick(UIWidget widget, PointerEvent eventData)
    {
        base.OnClick(widget, eventData);
        if (widget.pData is CustomizationItem item)
        {
            OnItemSelected?.Invoke(item);
        }
    }

    /// <summary>The press has lasted long enough.</summary>
    private void Hold(CustomizationItem item) => OnItemHeld?.Invoke(item);
}

public class UICustomizationSelect : UIWidget
{
    public UIWidget _Icon;
    public UIWidget _EquippedIcon;
    public UIWidget _LockedIcon;
    public SceneObject? _LoadingGears;
}
