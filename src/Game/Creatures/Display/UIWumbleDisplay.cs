using Brindlemoor.Battles;
using Veltrix.Ui;

namespace Brindlemoor.Creatures;

public delegate void OnWumbleDisplayLoaded(UIWumbleDisplay display, object? userData);

/// <summary>Shows a creature with all that it wears, before and behind its scenery. It moves like all figures.</summary>
public partial class UIWumbleDisplay : UIFigure
{
    /// <summary>Where the display's template lies.</summary>
    public const string ASSET_PATH = "RS_DATA/pfuiwumbledisplay/PfUIWumbleDisplay";

    private List<ItemData> mEquippedItems = [];

    /// <summary>The species that is shown.</summary>
    private ItemData? mSpecies;

    /// <summary>The inventory's entry that is shown.</summary>
    public UserItemData? pCurrentWumbleDisplayed { get; private set; }

    /// <summary>Puts a display into a widget, or uses the one that is there. An entry of the inventory as user data is shown at once.</summary>
    /// <param name="showNonParts">Shows what stands before and behind a creature, too.</param>
    public static void Load(OnWumbleDisplayLoaded? callback, UIWidget container, object? userData, bool showNonParts) =>
        new WumbleDisplayLoader(callback, container, userData, showNonParts, ASSET_PATH).Load();

    /// <summary>Puts a display into a screen.</summary>
    /// <param name="onMissing">Called when none arrives, for screens that can't do without.</param>
    public static void Load(OnWumbleDisplayLoaded? callback, UI container, object? userData, bool showNonParts, Action? onMissing = null) =>
        new WumbleDisplayLoader(callback, container, userData, showNonParts, ASSET_PATH, onMissing).Load();

    /// <summary>Shows a creature of the player with what it wears, as far as the player still has it.</summary>
    public void SetWumbleDisplay(UserItemData? wumble)
    {
        if (wumble is null)
        {
            return;
        }
        pCurrentWumbleDisplayed = wumble;
        // While the inventory is read anew nobody knows what is worn.
        mEquippedItems = CustomizationManager.GetEquippedItems(wumble) ?? [];
        Wear(wumble.Item, mEquippedItems);
    }

    /// <summary>Shows a species as it was born.</summary>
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
        ShowBare(CharacterData.GetDataForItemId(species.ItemID, 1, StarLevel.STAR_1)?.GetBattlePoseName());
        ShowParts(true);
    }
}
