using Brindlemoor.Battles;
using Veltrix.Ui;

namespace Brindlemoor.Creatures;

public delegate void OnWumbleDisplayLoaded(UIWumbleDisplay display, object? userData);

/// <summary>Shows an animated creature with everything it wears, between its background and foreground.</summary>
public partial class UIWumbleDisplay : UIFigure
{
    /// <summary>Path of the display's prefab.</summary>
    public const string ASSET_PATH = "RS_DATA/pfuiwumbledisplay/PfUIWumbleDisplay";

    private List<ItemData> mEquippedItems = [];

    /// <summary>The species that is shown.</summary>
    private ItemData? mSpecies;

    /// <summary>The inventory entry that is shown; null if only a species is shown.</summary>
    public UserItemData? pCurrentWumbleDisplayed { get; private set; }

    /// <summary>
    /// Creates a display in a widget, or uses the one that is there. If <paramref name="userData"/> is an inventory entry, it is
    /// shown at once.
    /// </summary>
    /// <param name="showNonParts">Whether the creature's background and foreground are shown too.</param>
    public static void Load(OnWumbleDisplayLoaded? callback, UIWidget container, object? userData, bool showNonParts) =>
        new WumbleDisplayLoader(callback, container, userData, showNonParts, ASSET_PATH).Load();

    /// <summary>Creates a display in a screen, or uses the one that is there.</summary>
    /// <param name="onMissing">Called if the display can't be loaded, for screens that need it.</param>
    public static void Load(OnWumbleDisplayLoaded? callback, UI container, object? userData, bool showNonParts, Action? onMissing = null) =>
        new WumbleDisplayLoader(callback, container, userData, showNonParts, ASSET_PATH, onMissing).Load();

    /// <summary>Shows one of the player's creatures with the worn items that the player still owns.</summary>
    public void SetWumbleDisplay(UserItemData? wumble)
    {
        if (wumble is null)
        {
            return;
        }
        pCurrentWumbleDisplayed = wumble;
        // The worn items are unknown while the inventory is reloaded.
        mEquippedItems = CustomizationManager.GetEquippedItems(wumble) ?? [];
        Wear(wumble.Item, mEquippedItems);
    }

    /// <summary>Shows a species without any items.</summary>
    public void SetWumbleDisplay(ItemData wumble)
    {
        pCurrentWumbleDisplayed = null;
        mEquippedItems = [];
        Wear(wumble, []);
    }

    private void Wear(ItemData species, List<ItemData> items)
    {
        ShowSpecies(species);
        pOutfit.Wear(species, items);
    }

    private void ShowSpecies(ItemData species)
    {
        mSpecies = species;
        pOutfit.pSceneryCategory = _BackgroundItemCategory;
        ReplaceFigure(CharacterData.GetDataForItemId(species.ItemID, 1, StarLevel.STAR_1)?.GetBattlePoseName());
        ShowParts(true);
    }
}
