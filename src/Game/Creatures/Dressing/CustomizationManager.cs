using Brindlemoor.Screens;
using Veltrix.Ui;

namespace Brindlemoor.Creatures;

/// <summary>
/// Leads through the making of a creature and through its wardrobe. Both have the same screen, so what is seen and worn there
/// is here; each of the two has files of its own.
/// </summary>
public partial class CustomizationManager : Singleton<CustomizationManager>
{
    /// <summary>The categories of the wardrobe, and of every creature after the first.</summary>
    public CustomizationCategory[] _CustomizationCategories = [];

    /// <summary>The categories for the first creature; without any it is not dressed at once.</summary>
    public CustomizationCategory[] _CreationCategories = [];

    /// <summary>What a creature can't do without: it begins with the first that the player owns.</summary>
    public List<int> _DefaultCategories = [.. mUsualCategories];

    private const string DIALOG = "PfUIGenericDB";
    private const string NO_ITEMS = "NoitemsText";

    /// <summary>The screen in use; none while the player is elsewhere.</summary>
    private UIWumbleCustomization? mScreen;

    private UIWumbleDisplay? mDisplay;
    private UIWumbleSelectionMenu? mSpeciesMenu;

    private bool mIsCreation;
    private bool mIsFirstCreation;

    /// <summary>The gear turns for this screen.</summary>
    private bool mIsWaiting;

    /// <summary>The creature's entry in the inventory; none before it is made.</summary>
    private UserItemData? mSelectedWumble;

    /// <summary>The species.</summary>
    private ItemData? mSelectedWumbleItem;

    /// <summary>The record of the creature that is made or dressed.</summary>
    private WumbleData? mWumbleData;

    /// <summary>What the creature wears on the screen: at most one item of each category.</summary>
    private List<ItemData> mEquippedItems = [];

    /// <summary>Forgets the visit. What the stores have is kept for the next one.</summary>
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

    /// <summary>The player has gone elsewhere: what was asked for comes too late.</summary>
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
        hub.SetBottomActionBar(bar, (ui, _) => OnActionBarLoaded(ui!), onGivenUp: static () => StateManager.pInstance!.SetState(HubState.MAIN), showLoadingGear: true);
    }

    private void OnScreenLoaded(UIWumbleCustomization screen)
    {
        mScreen = screen;
        mSpeciesMenu = screen.GetBelow<UIWumbleSelectionMenu>(includeInactive: true);
        mCategoryMenu = screen.GetBelow<UICustomizationCategoryMenu>(includeInactive: true);
        mItemMenu = screen.GetBelow<UICustomizationMenu>(includeInactive: true);
        UIBase.SetVisible(screen._UICustomization.FindWidget(NO_ITEMS), visible: false);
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
        if (bar is UIWumbleCreationActionBar creationBar)
        {
            mCreationBar = creationBar;
            bar.pEventReceiver.OnClick += (widget, _) => OnCreationBarClick(creationBar, widget);
            creationBar.Init(mIsFirstCreation);
            ShowWayOn();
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

    /// <summary>Puts an item on, in place of what the creature wears of this category.</summary>
    private void EquipItem(ItemData item, int categoryId)
    {
        List<ItemData> replaced = mEquippedItems.FindAll(worn => worn.HasCategory(categoryId));
        mEquippedItems.RemoveAll(replaced.Contains);
        replaced.ForEach(TakeOffDisplay);
        mEquippedItems.Add(item);
        if (mDisplay != null && mSelectedWumbleItem is { } species)
        {
            mDisplay.SetWumbleDisplay(species, item);
        }
    }

    private void TakeOffDisplay(ItemData item)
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

/// <summary>An entry of the wardrobe's upper list.</summary>
public class CustomizationCategory
{
    public const string ALL = "All";
    public const string FAVORITES = "Favorites";

    public string _Name = "";

    /// <summary>The items' category; 0 for <see cref="ALL"/> and <see cref="FAVORITES"/>.</summary>
    public int _Id;

    public Sprite? _Icon;
}
