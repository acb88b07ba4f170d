/*
 * Previews a store item on the player's active creature. OnInitialize requests a display only if
 * there is a container and an active creature, and its callback keeps the display and repeats
 * TryOn with the remembered item. TryOn therefore works in either order, before or after the
 * display arrives.
 */
using Brindlemoor.Creatures;
using Veltrix.Ui;

namespace Brindlemoor.Items;

// The player's creature tries on clothes from the store.
public partial class UiStorePreviewBrm
{
    public UI? _WumbleDisplayContainer;

    private UIWumbleDisplay? mWumbleDisplay;
    private ItemData? mTriedItem;

    protected override void OnInitialize()
    {
        base.OnInitialize();
        if (_WumbleDisplayContainer != null && CustomizationManager.pActiveWumble is not null)
        {
            UIWumbleDisplay.Load(
                (display, _) =>
                {
                    mWumbleDisplay = display;
                    TryOn(mTriedItem);
                },
                _WumbleDisplayContainer,
                null,
                showNonParts: false);
        }
    }

    private partial bool TryOn(ItemData? item)
    {
        // Stored before the display is checked, so that the load callback can apply a choice made
        // earlier.
        mTriedItem = item;
        UserItemData? wumble = item is null ? null : CustomizationManager.pActiveWumble;
        if (mWumbleDisplay == null)
        {
            return false;
        }
        // Hides the creature when the item is null or no creature is active.
        mWumbleDisplay.Owner.IsActive = wumble is not null;
        if (wumble is null)
        {
            return false;
        }
        SetVisible(_ChosenIcon, visible: false);
        // The last purchase may have changed what the creature wears.
        mWumbleDisplay.SetWumbleDisplay(wumble);
        // Comes after SetWumbleDisplay, which shows the creature anew from its inventory entry.
        mWumbleDisplay.PreviewItem(item!);
        return true;
    }
}
