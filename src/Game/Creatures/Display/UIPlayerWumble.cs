using Veltrix.Ui;

namespace Brindlemoor.Creatures;

/// <summary>An entry that shows one creature with the sign of its element.</summary>
public class UIPlayerWumble : UIWidget
{
    public UIWidget? _WumbleDisplayContainer;

    /// <summary>Shows what stands before and behind the creature, too.</summary>
    public bool _ShowNonParts;

    private UIWumbleDisplay? mDisplay;

    /// <summary>Whom the entry shows now: late answers for somebody else are not shown.</summary>
    private object? mShown;

    /// <summary>The species.</summary>
    public ItemData? pWumble { get; private set; }

    /// <summary>Shows a creature by its record, which may be another player's.</summary>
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

    /// <summary>Shows the inventory's entry that the widget holds as its data.</summary>
    public void SetDetails()
    {
        if (pData is UserItemData entry)
        {
            Show(entry.Item, entry, display => display.SetWumbleDisplay(entry));
        }
    }

    /// <summary>The display; none until it is loaded.</summary>
    public UIWumbleDisplay? GetUIWumbleDisplay() => mDisplay;

    private void Show(ItemData wumble, object shown, Action<UIWumbleDisplay> show)
    {
        pWumble = wumble;
        mShown = shown;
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
                if (mShown == shown)
                {
                    show(display);
                }
            },
            _WumbleDisplayContainer,
            null,
            _ShowNonParts);
    }
}
