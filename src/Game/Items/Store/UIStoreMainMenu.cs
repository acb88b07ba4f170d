/*
 * Builds a button for each store whose _Show flag is set and reports clicks through
 * OnStoreSelected. Each button carries its StoreInfo as data. OnClick passes that object on, and
 * MarkStore compares it with the open store.
 */
using Veltrix.Store;
using Veltrix.Ui;

namespace Brindlemoor.Items;

/// <summary>Buttons for the stores.</summary>
public class UIStoreMainMenu : UIMenu
{
    public event Action<StoreInfo?>? OnStoreSelected;

    public void CreateMenuItems(StoreDataConfig storeDataConfig)
    {
        for (int i = 0; i < storeDataConfig._StoreData.Length; i++)
        {
            if (storeDataConfig._StoreData[i]._Show)
            {
                CreateWidget(storeDataConfig._StoreData[i], i);
            }
        }
    }

    /// <summary>Marks the open store, however it was opened.</summary>
    public void MarkStore(StoreInfo storeInfo)
    {
        foreach (UIWidget widget in pChildWidgets)
        {
            if (widget is UIToggleButton button)
            {
                // Compares by reference, so the store must be the same object that CreateMenuItems
                // took from the config; an equal copy would uncheck the buttons.
                button.pChecked = ReferenceEquals(button.pData, storeInfo);
            }
        }
    }

    protected virtual void CreateWidget(StoreInfo storeInfo, int itemIndex)
    {
        if (AddWidget(storeInfo._Name) is not UIToggleButton button || button == null)
        {
            return;
        }
        if (button._Text != null)
        {
            // An empty translation falls back to the store's _Name.
            button.pText = storeInfo._DisplayText.GetLocalizedString() is { Length: > 0 } text ? text : storeInfo._Name;
        }
        StoreItemData.ShowPicture(button, storeInfo._Icon);
        button.pData = storeInfo;
        // Only a starting state, which MarkStore replaces once it is told the open store.
        button.pChecked = itemIndex == 0;
    }

    protected override void OnClick(UIWidget widget, PointerEvent eventData)
    {
        base.OnClick(widget, eventData);
        OnStoreSelected?.Invoke(widget.pData as StoreInfo);
    }
}
