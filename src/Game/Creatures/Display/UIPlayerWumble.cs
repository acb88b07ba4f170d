using Veltrix.Ui;

namespace Brindlemoor.Creatures;

/// <summary>Widget that shows one creature with the icon of its element.</summary>
public class UIPlayerWumble : UIWidget
{
    public UIWidget? _WumbleDisplayContainer;

    /// <summary>Whether the creature's background and foreground are shown too.</summary>
    public bool _ShowNonParts;

    private UIWumbleDisplay? mDisplay;

    /// <summary>The record or inventory entry that is shown now. Responses for an earlier one are ignored.</summary>
    private object? mShown;

    /// <summary>Item of the creature's species.</summary>
    public ItemData? pWumble { get; private set; }

    /// <summary>Shows a creature by its record, which may belong to another player.</summary>
    public void SetDetails(ItemData wumble, WumbleData wumbleData)
    {
        Show(wumble, wumbleData, display =>
        {
            display.SetWumbleDisplay(wumble);
            foreach (int id in wumbleData._EquippedItems ?? [])
            {
                ItemData.Load(
                    id,
                    (_, item, _) =>
                    {
                        if (item is not null && display != null && mShown == wumbleData)
                        {
                            display.SetWumbleDisplay(wumble, item);
                        }
                    });
            }
        });
    }

    /// <summary>Shows the inventory entry that is the widget's data.</summary>
    public void SetDetails()
    {
        if (pData is UserItemData entry)
        {
            Show(entry.Item, entry, display => display.SetWumbleDisplay(entry));
        }
    }

    /// <summary>Returns the display, or null until it is loaded.</summary>
    public UIWumbleDisplay? GetUIWumbleDisplay() => mDisplay;

    private void Show(ItemData wumble, object source, Action<UIWumbleDisplay> onLoaded)
    {
        pWumble = wumble;
        mShown = source;
        if (_Background != null && GameData.pInstance != null)
        {
            pSprite = GameData.pInstance.GetCharacterElementIconSprite(DataManager.pInstance.GetElementTypeByItemID(wumble.ItemID));
        }
        if (_WumbleDisplayContainer == null)
        {
            return;
        }
        UIWumbleDisplay.Load(
            (display, _) =>
            {
                mDisplay = display;
                if (mShown == source)
                {
                    onLoaded(display);
                }
            },
            _WumbleDisplayContainer,
            null,
            _ShowNonParts);
    }
}
