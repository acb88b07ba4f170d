using Veltrix.Ui;

namespace Brindlemoor.Creatures;

/// <summary>The kinds of clothes.</summary>
public class UICustomizationCategoryMenu : UIMenu
{
    public event Action<CustomizationCategory>? OnItemSelected;

    public void LoadItems(CustomizationCategory[] customizationTypes)
    {
    }

    protected override void OnClick(UIWidget widget, PointerEvent eventData)
    {
        base.OnClick(widget, eventData);
        if (widget.pData is CustomizationCategory category)
        {
            OnItemSelected?.Invoke(category);
        }
    }
}

public class UICustomizationCategorySelect : UIToggleButton
{
    public UIWidget _Icon;
}
