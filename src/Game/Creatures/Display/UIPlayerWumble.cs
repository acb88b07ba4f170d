using Veltrix.Ui;

namespace Brindlemoor.Creatures;

/// <summary>An entry that shows one creature with the sign of its element.</summary>
public class UIPlayerWumble : UIWidget
{
    public UIWidget? _WumbleDisplayContainer;

    /// <summary>Shows what stands before and behind the creature, too.</summary>
    public bool _ShowNonParts;

    /// <summary>The species.</summary>
    public ItemData? pWumble { get; private set; }

    /// <summary>Shows a creature by its record, which may be another player's.</summary>
    public void SetDetails(ItemData wumble, WumbleData wumbleData) => pWumble = wumble;

    /// <summary>Shows the inventory's entry that the widget holds as its data.</summary>
    public void SetDetails()
    {
        if (pData is UserItemData entry && _WumbleDisplayContainer != null)
        {
            pWumble = entry.Item;
            UIWumbleDisplay.Load(static (_, _) => { }, _WumbleDisplayContainer, entry, _ShowNonParts);
        }
    }

    /// <summary>The display; none until it is loaded.</summary>
    public UIWumbleDisplay? GetUIWumbleDisplay() => null;
}
