using System.Linq;
using Brindlemoor.Items;
using Brindlemoor.Screens;
using Veltrix.Ui;

namespace Brindlemoor.Creatures;

// A creature hatches: the player chooses who it is, dresses it, and gives it a name.
public partial class CustomizationManager
{
    /// <summary>Asks the player to sign in or to register.</summary>
    public SceneObject? _LoginPopup;

    public string _UIWumbleCreationObject = "";
    public string _UICreationActionBarObject = "";
    public LocaleString _CreationFailedMessage = new("Creation Failed");
    public int _NameMinLength = 8;
    public int _NameMaxLength = 32;
    public LocaleString _InvalidName = new("You have entered an Invalid name");
    public LocaleString _InvalidLength = new("Name of this length is not allowed");
    public LocaleString _BlockedName = new("The name you selected is not allowed");
    public LocaleString _UncheckedName = new("We couldn't check this name. Please try again.");
    public LocaleString _UnansweredHatching = new("The egg is still wobbling. Shall we look again?");

    /// <summary>For so many seconds the player waits for a look at the inventory.</summary>
    private const float LONGEST_LOOK = 20f;

    private UserItemData? mCreationToken;
    private UIWumbleCreationActionBar? mCreationBar;

    /// <summary>Told the new creature's entry once it is the player's.</summary>
    public event Action<UserItemData>? OnCreationCompleted;

    /// <summary>
    /// Whether the player has still to make the first creature. Whoever owns one has made it, also when the game was closed before
    /// that was noted.
    /// </summary>
    public static bool pIsFirstCreationNext => !UserState.TutorialComplete(GameData.pInstance!._FirstWumbleCreationKey) && !pHasCreature;

    public static bool pHasCreature => CommonInventoryData.pIsReady && CommonInventoryData.pInstance.GetItems(ItemCategory.WUMBLE_LEADER) is { Length: > 0 };

    /// <summary>The species have been left behind, and the creature is being dressed.</summary>
    private bool pIsDressing => mSpeciesMenu != null && !mSpeciesMenu.pVisible;

    /// <summary>Begins with an egg, or goes on with one that has begun to hatch.</summary>
    public void InitCreation(bool isFirstTime, UserItemData creationToken)
    {
        ResetData();
        mIsCreation = true;
        mIsFirstCreation = isFirstTime;
        mCreationToken = creationToken;
        mWumbleData = new WumbleData();
        if (Hatching.FindOpen() is { } open)
        {
            mWumbleData = open;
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
        if (mSpeciesMenu.pVisible && _CreationCategories.Length > 0)
        {
            GoToClothes();
        }
        else
        {
            CreateWumble(wumbleName);
        }
    }

    /// <summary>Back to the species. What the creature wears stays on.</summary>
    public void OnBackClicked()
    {
        StopListening();
        ResetMenuChoice();
        ShowMenus(areSpecies: true);
        ListenToSpecies();
    }

    /// <summary>Opens the login screens above the game. The player decides there, not the device.</summary>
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
        ListenToSpecies();
        mSpeciesMenu!.LoadItems([.. species]);
    }

    private void ListenToSpecies()
    {
        IgnoreSpecies();
        mSpeciesMenu!.OnItemSelected += OnWumbleSelected;
        mSpeciesMenu.OnItemsLoaded += OnWumblesLoaded;
    }

    private void IgnoreSpecies()
    {
        if (mSpeciesMenu != null)
        {
            mSpeciesMenu.OnItemSelected -= OnWumbleSelected;
            mSpeciesMenu.OnItemsLoaded -= OnWumblesLoaded;
        }
    }

    private void OnWumblesLoaded(List<ItemData> species)
    {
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
        if (mEquippedItems.Count > 0)
        {
            foreach (ItemData item in mEquippedItems.ToArray())
            {
                if (ItemCategory.IsCustomizationItem(item, out int category))
                {
                    EquipItem(item, category);
                }
            }
            return;
        }
        mDisplay!.SetWumbleDisplay(species);
        foreach (int category in _DefaultCategories)
        {
            if (CommonInventoryData.pInstance.GetItems(category) is [var first, ..])
            {
                EquipItem(first.Item, category);
            }
        }
    }

    private void GoToClothes()
    {
        IgnoreSpecies();
        if (_CreationCategories.Length > 0)
        {
            InitCustomization();
        }
        ShowWayOn();
    }

    /// <summary>The name is asked for where the creature is made.</summary>
    private void ShowWayOn()
    {
        if (mCreationBar != null)
        {
            mCreationBar.AskForName(pIsDressing || _CreationCategories.Length == 0);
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
            (_, serviceEvent, _, answer, _) =>
            {
                if (serviceEvent.IsFinal() && this != null && mWumbleData == wumble && mIsCreation)
                {
                    OnNameChecked(answer as NameValidationResponse);
                }
            },
            null);
    }

    private void OnNameChecked(NameValidationResponse? answer)
    {
        if (answer?.Result == NameValidationResult.Ok)
        {
            Hatch();
            return;
        }
        ShowGear(false);
        if (answer is null)
        {
            VlxDebug.LogError("Name Validation service failed");
        }
        ShowDialog(answer?.Result switch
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
            if (creature is null && Hatching.FindOpen() is null)
            {
                StartRoutine(LookForEgg(wumble));
                return;
            }
            ShowGear(false);
            if (creature is not null)
            {
                CompleteCreation(creature);
            }
            else
            {
                RetryDialog.Ask(Hatch, static () => StateManager.pInstance!.SetState(HubState.MAIN), _UnansweredHatching);
            }
        });
    }

    /// <summary>The services have refused. Perhaps the egg has hatched on another device: then there is nothing left to do here.</summary>
    private IEnumerator LookForEgg(WumbleData wumble)
    {
        CommonInventoryData inventory = CommonInventoryData.pInstance;
        inventory.ReadAgain();
        for (float waited = 0f; inventory.pIsInDoubt && waited < LONGEST_LOOK; waited += Runtime.Current.Time.UnscaledDelta)
        {
            yield return null;
        }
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
        OnCreationCompleted?.Invoke(wumble);
        ResetData();
    }

    private void ResetCreation()
    {
        IgnoreSpecies();
        mCreationToken = null;
        mCreationBar = null;
    }
}
