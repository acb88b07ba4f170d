/*
 * Builds a button for each category of the open store and reports clicks through
 * OnCategoryChanged. CreateMenuItems rebuilds the buttons only for a different store, but sets
 * their checked state in either case. CreateWidget keeps the category in the button's data, where
 * OnClick finds it.
 */
using Veltrix.Store;
using Veltrix.Ui;

namespace Brindlemoor.Items;

/// <summary>Buttons for the categories of a store.</summary>
public class UIStoreCategoryMenu : UIMenu
{
    private StoreInfo? mStoreInfo;

    public event Action<StoreMenuItemData?>? OnCategoryChanged;

    /// <summary>Shows the categories of a store and marks the selected one. The buttons are kept if the store is the same as before.</summary>
    public virtual void CreateMenuItems(StoreInfo storeInfo, string? selectedCategory)
    {
        if (storeInfo != mStoreInfo)
        {
            ClearChildren();
            mStoreInfo = storeInfo;
            Array.ForEach(storeInfo._MenuData, CreateWidget);
        }
        foreach (UIWidget widget in pChildWidgets)
        {
            if (widget is UIToggleButton button)
            {
                // Matches the name given to AddWidget, which is the category's _Name and not its
                // localized text. An unknown name leaves these buttons unchecked.
                button.pChecked = button.Name == selectedCategory;
            }
        }
    }

    protected virtual void CreateWidget(StoreMenuItemData menuItemData)
    {
        UIWidget? widget = AddWidget(menuItemData._Name);
        if (widget == null)
        {
            return;
        }
        widget.pVisible = true;
        widget.pState = WidgetState.INTERACTIVE;
        if (widget._Text != null)
        {
            widget.pText = menuItemData._DisplayText.GetLocalizedString();
        }
        if (menuItemData._Background != null)
        {
            StoreItemData.ShowPicture(widget, menuItemData._Background);
        }
        widget.pData = menuItemData;
    }

    protected override void OnClick(UIWidget widget, PointerEvent eventData)
    {
        base.OnClick(widget, eventData);
        // Subscribers get null if the widget carries no category.
        OnCategoryChanged?.Invoke(widget.pData as StoreMenuItemData);
    }
}
