/*
 * Fills the menu with an entry for each category and raises OnItemSelected when one is preselected
 * or clicked. Each entry keeps its category in pData, from which a click reads it back.
 */
using Veltrix.Ui;

namespace Brindlemoor.Creatures;

/// <summary>Menu of the clothes' categories.</summary>
public class UICustomizationCategoryMenu : UIMenu
{
    public event Action<CustomizationCategory>? OnItemSelected;

    public void LoadItems(CustomizationCategory[] customizationTypes)
    {
        // Preselection below needs a first entry, so an empty array changes nothing and the
        // earlier entries stay.
        if (customizationTypes.Length == 0)
        {
            return;
        }
        ClearChildren();
        foreach (CustomizationCategory category in customizationTypes)
        {
            if (AddWidget(category._Name) is UICustomizationCategorySelect entry)
            {
                entry.pData = category;
                entry.pText = category._Name;
                entry._Icon.pSprite = category._Icon;
            }
        }
        Select(pChildWidgets[0]);
    }

    protected override void OnClick(UIWidget widget, PointerEvent eventData)
    {
        base.OnClick(widget, eventData);
        if (widget.pData is CustomizationCategory category)
        {
            OnItemSelected?.Invoke(category);
        }
    }

    /// <summary>
    /// Raises the event itself, so listeners get the first category without a click. The cast
    /// throws if the entry isn't a toggle button.
    /// </summary>
    private void Select(UIWidget entry)
    {
        ((UIToggleButton)entry).pChecked = true;
        pSelectedWidget = entry;
        OnItemSelected?.Invoke((CustomizationCategory)entry.pData!);
    }
}

public class UICustomizationCategorySelect : UIToggleButton
{
    public UIWidget _Icon;
}
