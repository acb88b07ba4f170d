/*
 * Leads the player from an egg to a named creature. InitCreation resumes a pending hatching or
 * opens the screens; the next button then goes from the species to the clothes and on to
 * CreateWumble, which fills mWumbleData, has the name checked and calls Hatch. Answers arrive
 * later, so the name check, Hatch and VerifyEgg compare the record they began with to mWumbleData
 * and drop out if the creation has ended or been replaced. A hatched creature ends in
 * CompleteCreation, a refused egg in VerifyEgg.
 */
using System.Linq;
using Brindlemoor.Items;
using Brindlemoor.Screens;
using Veltrix.Ui;

namespace Brindlemoor.Creatures;

// Hatching a new creature: the player chooses its species, dresses it and gives it a name.
public partial class CustomizationManager
{
    /// <summary>Popup that asks the player to log in or register.</summary>
    public SceneObject? _LoginPopup;

    public string _UIWumbleCreationObject = "";
    public string _UICreationActionBarObject = "";
    public LocaleString _CreationFailedMessage = new("Creation Failed");
    /// <summary>
    /// Both bounds are allowed and apply to the trimmed name: with 8 and 32, seven letters and two
    /// trailing spaces are refused, although nine characters were typed.
    /// </summary>
    public int _NameMinLength = 8;
    public int _NameMaxLength = 32;
    public LocaleString _InvalidName = new("You have entered an Invalid name");
    public LocaleString _InvalidLength = new("Name of this length is not allowed");
    public LocaleString _BlockedName = new("The name you selected is not allowed");
    public LocaleString _UncheckedName = new("We couldn't check this name. Please try again.");
    public LocaleString _UnansweredHatching = new("The egg is still wobbling. Shall we look again?");

    /// <summary>Maximum seconds to wait while the inventory is reloaded.</summary>
    private const float MAX_RELOAD_SECONDS = 20f;

    /// <summary>
    /// Inventory entry of the egg. ShowSpecies, Hatch and VerifyEgg rely on it being set, so
    /// InitCreation has to come first.
    /// </summary>
    private UserItemData? mCreationToken;
    private UIWumbleCreationActionBar? mCreationBar;

    /// <summary>Raised with the inventory entry of the new creature.</summary>
    public event Action<UserItemData>? OnCreationCompleted;

    /// <summary>
    /// Whether the player still has to create the first creature. A player who owns one has done so, even if the game was closed
    /// before that was saved.
    /// </summary>
    public static bool pIsFirstCreationNext => !UserState.TutorialComplete(GameData.pInstance!._FirstWumbleCreationKey) && !pHasCreature;

    /// <summary>
    /// Also false while the inventory isn't ready, so false alone doesn't prove that the player has
    /// no creature.
    /// </summary>
    public static bool pHasCreature => CommonInventoryData.pIsReady && CommonInventoryData.pInstance.GetItems(ItemCategory.WUMBLE_LEADER) is { Length: > 0 };

    /// <summary>Whether the species menu is closed and the creature is being dressed.</summary>
    private bool pIsDressing => mSpeciesMenu != null && !mSpeciesMenu.pVisible;

    /// <summary>Starts the creation with an egg, or continues a hatching that has already begun.</summary>
    public void InitCreation(bool isFirstTime, UserItemData creationToken)
    {
        ResetData();
        mIsCreation = true;
        mIsFirstCreation = isFirstTime;
        mCreationToken = creationToken;
        // Besides holding the choices, this object tells late answers whether their creation is
        // still the current one.
        mWumbleData = new WumbleData();
        if (Hatching.FindPending() is { } pending)
        {
            // The pending record brings its own species, clothes and name, so no screens are
            // opened. VerifyEgg therefore has to cope with a missing screen.
            mWumbleData = pending;
            Hatch();
        }
        else
        {
            OpenScreens(_UIWumbleCreationObject, _UICreationActionBarObject);
        }
    }

    public void OnNextClick(string wumbleName)
    {
        if (mSpeciesMenu == null || mSelectedWumbleItem is null)
        {
            return;
        }
        // Next means "go on to the clothes" only if there are categories to dress. With none, the
        // first click already creates the creature.
        if (mSpeciesMenu.pVisible && _CreationCategories.Length > 0)
        {
            GoToClothes();
        }
        else
        {
            CreateWumble(wumbleName);
        }
    }

    /// <summary>Returns to the species menu. The creature keeps its clothes.</summary>
    public void OnBackClicked()
    {
        StopListening();
        ClearCurrentCategory();
        ShowMenus(areSpecies: true);
        SubscribeToSpeciesMenu();
    }

    /// <summary>Opens the login screens above the game. Silent login is turned off, so that the player can choose the account.</summary>
    public void OnRecoverAccountClicked()
    {
        if (_LoginPopup != null && LoginManager.pInstance != null)
        {
            LoginManager.pInstance._EnableSilentLogin = false;
            Instantiate(_LoginPopup).Get<LoginPopup>()!.pBeginsWithLogin = true;
        }
    }

    private void OnCreationBarClick(UIWumbleCreationActionBar bar, UIWidget widget)
    {
        if (widget == bar._NextButton)
        {
            OnNextClick(bar._NameEditBox.pText);
        }
        else if (widget == bar._RecoverAccountButton)
        {
            OnRecoverAccountClicked();
        }
        else if (widget == bar._BackButton)
        {
            OnBackClicked();
        }
    }

    private void ShowSpecies()
    {
        if (mCreationToken!.Item.GetUserSelectionItems() is not { } species)
        {
            VlxDebug.LogError($"Creation token {mCreationToken.UserInventoryID} has no Wumble items");
            return;
        }
        ShowMenus(areSpecies: true);
        // Subscribed before loading, so that OnWumblesLoaded, which makes the screen visible,
        // can't miss the event.
        SubscribeToSpeciesMenu();
        mSpeciesMenu!.LoadItems([.. species]);
    }

    private void SubscribeToSpeciesMenu()
    {
        // Removing a handler that isn't attached does nothing, while attaching it twice would run
        // it twice for each selection.
        UnsubscribeFromSpeciesMenu();
        mSpeciesMenu!.OnItemSelected += OnWumbleSelected;
        mSpeciesMenu.OnItemsLoaded += OnWumblesLoaded;
    }

    private void UnsubscribeFromSpeciesMenu()
    {
        if (mSpeciesMenu != null)
        {
            mSpeciesMenu.OnItemSelected -= OnWumbleSelected;
            mSpeciesMenu.OnItemsLoaded -= OnWumblesLoaded;
        }
    }

    private void OnWumblesLoaded(List<ItemData> species)
    {
        mScreen!.pVisible = true;
        UIBase.SetVisible(mCreationBar, visible: true);
        // A single species leaves nothing to choose, so it is selected and the menu is skipped.
        // With none the creation is left for the hub, and with two or more the menu waits for the
        // player.
        if (species.Count == 1)
        {
            OnWumbleSelected(species[0]);
            GoToClothes();
        }
        else if (species.Count == 0)
        {
            StateManager.pInstance!.SetState(HubState.MAIN);
        }
    }

    private void OnWumbleSelected(ItemData species)
    {
        mSelectedWumbleItem = species;
        // The player has come back from the clothes and chosen again: the same items are put on
        // the new species, and the defaults are left out.
        if (mEquippedItems.Count > 0)
        {
            // Loops over a copy, because a change to the list by EquipItem would otherwise break
            // the loop.
            foreach (ItemData item in mEquippedItems.ToArray())
            {
                if (ItemCategory.IsCustomizationItem(item, out int category))
                {
                    EquipItem(item, category);
                }
            }
            return;
        }
        // Shows the species bare and forgets its former items, so it must precede the default
        // clothes.
        mDisplay!.SetWumbleDisplay(species);
        foreach (int category in _DefaultCategories)
        {
            // Takes the first owned item of the category. A null or empty result doesn't match,
            // and the category stays bare.
            if (CommonInventoryData.pInstance.GetItems(category) is [var first, ..])
            {
                EquipItem(first.Item, category);
            }
        }
    }

    private void GoToClothes()
    {
        UnsubscribeFromSpeciesMenu();
        if (_CreationCategories.Length > 0)
        {
            InitCustomization();
        }
        UpdateNavigation();
    }

    /// <summary>Shows the name field and the back button on the pages that need them.</summary>
    private void UpdateNavigation()
    {
        if (mCreationBar != null)
        {
            // The name belongs to the last page: the clothes, or the species menu if there are no
            // categories.
            mCreationBar.ShowNameField(pIsDressing || _CreationCategories.Length == 0);
            // Going back needs a species menu with entries in it.
            mCreationBar.EnableBack(pIsDressing && mSpeciesMenu!.pChildWidgets.Count > 0);
        }
    }

    private void CreateWumble(string name)
    {
        if (!PlayerPairData.pIsReady)
        {
            ShowDialog(_CreationFailedMessage);
            return;
        }
        // The lambda below captures this record, and Hatch later reads it from mWumbleData, so
        // name, species and clothes must be complete before the request.
        WumbleData wumble = mWumbleData!;
        wumble._Name = name.Trim();
        wumble._Id = mSelectedWumbleItem!.ItemID;
        wumble._EquippedItems = [.. mEquippedItems.Select(static item => item.ItemID)];
        if (wumble._Name.Length < _NameMinLength || wumble._Name.Length > _NameMaxLength)
        {
            ShowDialog(_InvalidLength);
            return;
        }
        ShowGear(true);
        ContentService.ValidateName(
            new NameValidationRequest { Name = wumble._Name, Category = NameCategory.Pet },
            (_, serviceEvent, _, response, _) =>
            {
                // Progress events are passed over, as are answers that come after the manager was
                // destroyed or the creation changed.
                if (serviceEvent.IsFinal() && this != null && mWumbleData == wumble && mIsCreation)
                {
                    OnNameChecked(response as NameValidationResponse);
                }
            },
            null);
    }

    private void OnNameChecked(NameValidationResponse? response)
    {
        if (response?.Result == NameValidationResult.Ok)
        {
            // The gear keeps turning, since Hatch needs it too.
            Hatch();
            return;
        }
        ShowGear(false);
        if (response is null)
        {
            VlxDebug.LogError("Name Validation service failed");
        }
        // No response means that the name wasn't judged, so the player is asked to try again
        // instead of being told that it is bad.
        ShowDialog(response?.Result switch
        {
            null => _UncheckedName,
            NameValidationResult.Blocked => _BlockedName,
            NameValidationResult.InvalidLength => _InvalidLength,
            _ => _InvalidName,
        });
    }

    private void Hatch()
    {
        ShowGear(true);
        WumbleData wumble = mWumbleData!;
        Hatching.Begin(mCreationToken!, wumble, creature =>
        {
            if (this == null || mWumbleData != wumble || !mIsCreation)
            {
                return;
            }
            // No creature and no pending record means that the egg was refused. If a record is
            // still pending, the outcome is unknown, and the player is asked below whether to try
            // again.
            if (creature is null && Hatching.FindPending() is null)
            {
                StartRoutine(VerifyEgg(wumble));
                return;
            }
            ShowGear(false);
            if (creature is not null)
            {
                CompleteCreation(creature);
            }
            else
            {
                // Trying again runs Hatch with the same record. Otherwise the player goes to the
                // hub, and InitCreation can resume the hatching as long as it is pending.
                RetryDialog.Ask(Hatch, static () => StateManager.pInstance!.SetState(HubState.MAIN), _UnansweredHatching);
            }
        });
    }

    /// <summary>
    /// Reloads the inventory after the server has refused the hatching. If the egg is gone, it has hatched on another device, and the
    /// creation ends.
    /// </summary>
    private IEnumerator VerifyEgg(WumbleData wumble)
    {
        CommonInventoryData inventory = CommonInventoryData.pInstance;
        inventory.Reload();
        // Unscaled time keeps the limit at real seconds even if the game's time is slowed or
        // stopped. After 20 seconds the check goes on with the inventory as it stands.
        for (float waited = 0f; inventory.pIsReloadPending && waited < MAX_RELOAD_SECONDS; waited += Runtime.Current.Time.UnscaledDelta)
        {
            yield return null;
        }
        // The player may have left or started anew during the wait.
        if (mWumbleData != wumble || !mIsCreation)
        {
            yield break;
        }
        ShowGear(false);
        if (mCreationToken!.Quantity == 0)
        {
            StateManager.pInstance!.SetState(HubState.MAIN);
        }
        else if (mScreen == null)
        {
            // A resumed hatching opened no screens. Nothing was pending when VerifyEgg was
            // started, so beginning again now leads to the species menu.
            InitCreation(mIsFirstCreation, mCreationToken);
        }
        ShowDialog(_CreationFailedMessage);
    }

    private void CompleteCreation(UserItemData wumble)
    {
        if (mScreen != null)
        {
            mScreen.pVisible = false;
        }
        // Raised before the reset, so listeners run while the state of this creation is still
        // there.
        OnCreationCompleted?.Invoke(wumble);
        ResetData();
    }

    private void ResetCreation()
    {
        // Has no effect without a menu or subscription, so the reset doesn't depend on how far the
        // creation got.
        UnsubscribeFromSpeciesMenu();
        mCreationToken = null;
        mCreationBar = null;
    }
}
