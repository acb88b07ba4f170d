using Brindlemoor.Screens;
using Veltrix.Ui;

namespace Brindlemoor.Creatures;

/// <summary>
/// Runs the creation of a creature and the wardrobe. Both use the same screen, so this file holds what they share; each has further
/// files of its own.
/// </summary>
public partial class CustomizationManager : Singleton<CustomizationManager>
{
    /// <summary>Categories in the wardrobe, and for every new creature after the first.</summary>
    public CustomizationCategory[] _CustomizationCategories = [];

    /// <summary>Categories for the first creature. If this is empty, creatures are created without choosing clothes.</summary>
    public CustomizationCategory[] _CreationCategories = [];

    /// <summary>Categories of which a creature always wears an item; a new one gets the first item that the player owns.</summary>
    public List<int> _DefaultCategories = [.. mUsualCategories];

    private const string DIALOG = "PfUIGenericDB";
    private const string NO_ITEMS = "NoitemsText";

    /// <summary>The open screen; null while the player is elsewhere.</summary>
    private UIWumbleCustomization? mScreen;

    private UIWumbleDisplay? mDisplay;
    private UIWumbleSelectionMenu? mSpeciesMenu;

    private bool mIsCreation;
    private bool mIsFirstCreation;

    /// <summary>Whether this screen shows the loading gear.</summary>
    private bool mIsWaiting;

    /// <summary>Inventory entry of the creature that is dressed; null while a new one is created.</summary>
    private UserItemData? mSelectedWumble;

    /// <summary>Item of the creature's species.</summary>
    private ItemData? mSelectedWumbleItem;

    /// <summary>Record of the creature that is created or dressed.</summary>
    private WumbleData? mWumbleData;

    /// <summary>Items that the creature wears on the screen, at most one of each category.</summary>
    private List<ItemData> mEquippedItems = [];

    /// <summary>Clears the data of this visit. The store items are kept for the next one.</summary>
    public void ResetData()
    {
        ResetCreation();
        ResetCustomization();
        ResetMenus();
        mDisplay = null;
        mSpeciesMenu = null;
        mIsCreation = false;
        mIsFirstCreation = false;
        mSelectedWumble = null;
        mSelectedWumbleItem = null;
        mEquippedItems = [];
    }

    /// <summary>Closes the screen because the player has gone elsewhere. Responses that arrive later are ignored.</summary>
    public void Leave()
    {
        if (mIsWaiting)
        {
            ShowGear(false);
        }
        if (mScreen != null)
        {
            mScreen.pVisible = false;
        }
        mScreen = null;
        ResetData();
    }

    private void OpenScreens(string screen, string bar)
    {
        StateManager hub = StateManager.pInstance!;
        hub.SetContent(screen, showLoadingGear: true, (ui, _) => OnScreenLoaded((UIWumbleCustomization)ui!));
        hub.SetBottomActionBar(
            bar, (ui, _) => OnActionBarLoaded(ui!), onGivenUp: static () => StateManager.pInstance!.SetState(HubState.MAIN), showLoadingGear: true);
    }

    private void OnScreenLoaded(UIWumbleCustomization screen)
    {
        mScreen = screen;
        mSpeciesMenu = screen.GetBelow<UIWumbleSelectionMenu>(includeInactive: true);
        mCategoryMenu = screen.GetBelow<UICustomizationCategoryMenu>(includeInactive: true);
        mItemMenu = screen.GetBelow<UICustomizationMenu>(includeInactive: true);
        UIBase.SetVisible(screen._UICustomization.FindWidget(NO_ITEMS), visible: false);
        // It is still empty.
        screen.pVisible = false;
        LoadDisplay(screen);
    }

    private void LoadDisplay(UIWumbleCustomization screen)
    {
        ShowGear(true);
        UIWumbleDisplay.Load(
            (display, _) =>
            {
                if (screen != null && mScreen == screen)
                {
                    ShowGear(false);
                    OnDisplayLoaded(display);
                }
            },
            screen._WumbleDisplayContainer,
            null,
            showNonParts: true,
            onMissing: () =>
            {
                if (screen != null && mScreen == screen)
                {
                    ShowGear(false);
                    RetryDialog.Ask(() => LoadDisplay(screen), static () => StateManager.pInstance!.SetState(HubState.MAIN));
                }
            });
    }

    private void OnDisplayLoaded(UIWumbleDisplay display)
    {
        mDisplay = display;
        LoadFavorites();
        if (mIsCreation)
        {
            ShowSpecies();
        }
        else
        {
            ShowWardrobe();
        }
    }

    private void OnActionBarLoaded(UI bar)
    {
        if (mIsWaiting)
        {
            // The request of the bar has hidden the gear.
            ShowGear(true);
        }
        if (bar is UIWumbleCreationActionBar creationBar)
        {
            mCreationBar = creationBar;
            bar.pVisible = mScreen != null && mScreen.pVisible;
            bar.pEventReceiver.OnClick += (widget, _) => OnCreationBarClick(creationBar, widget);
            creationBar.Init(mIsFirstCreation);
            UpdateNavigation();
        }
        else
        {
            bar.pEventReceiver.OnClick += (widget, _) =>
            {
                if (widget == bar._BackButton)
                {
                    LeaveWardrobe();
                }
            };
        }
    }

    /// <summary>Puts an item on in place of what the creature wears in this category.</summary>
    private void EquipItem(ItemData item, int categoryId)
    {
        List<ItemData> replaced = mEquippedItems.FindAll(worn => worn.HasCategory(categoryId));
        mEquippedItems.RemoveAll(replaced.Contains);
        replaced.ForEach(RemoveFromDisplay);
        mEquippedItems.Add(item);
        if (mDisplay != null && mSelectedWumbleItem is { } species)
        {
            mDisplay.SetWumbleDisplay(species, item);
        }
    }

    private void RemoveFromDisplay(ItemData item)
    {
        if (mDisplay != null && mSelectedWumbleItem is { } species)
        {
            mDisplay.ResetWumbleDisplay(species, item, mEquippedItems);
        }
    }

    private void ShowGear(bool show)
    {
        mIsWaiting = show;
        UICursorManager.ShowExclusiveLoadingGear(show);
    }

    private void ShowDialog(LocaleString text) => GameUtilities.DisplayGenericDB(DIALOG, text.GetLocalizedString(), "", Owner, "OnOk");
}

/// <summary>An entry in the wardrobe's list of categories.</summary>
public class CustomizationCategory
{
    public const string ALL = "All";
    public const string FAVORITES = "Favorites";

    public string _Name = "";

    /// <summary>Id of the item category; 0 for <see cref="ALL"/> and <see cref="FAVORITES"/>.</summary>
    public int _Id;

    public Sprite? _Icon;
}
