/*
 * Opens, fills and hides the two panels of the details screen in which cards are chosen for
 * training or ascending. SetPanels takes them from a newly loaded screen and connects their
 * events, and ClearPanels drops them when the screen closes. In between, ShowTrainingUI hides
 * both, resets the shared selection and sort order, and shows the requested one. The panels work
 * on pCurrentCharacterItem, which must be set first.
 */
using Veltrix.Ui;

namespace Brindlemoor.Characters;

/// <summary>Whether the selected cards are used for training or for ascending, which is also called evolving.</summary>
public enum TrainingType
{
    NONE,
    TRAIN,
    EVOLVE,
}

// The panels for training and ascending in the details screen.
public partial class CharacterTrainingManager
{
    public LocaleString _ReachedMaxLevelTitleText = new("[Review] Max Level Reached");
    public LocaleString _ReachedMaxLevelDescriptionText = new("[Review] Character has reached the max level. Evolve this character to level up further");
    public LocaleString _LevelUpAbilityDescriptionText =
        new("[Review] Character has been maxed out. You can continue training to have a chance at leveling up the special ability");

    /// <summary>
    /// These four are null until SetPanels has run and again after ClearPanels, and a screen may
    /// lack any of them, so each use checks for null.
    /// </summary>
    private UICharacterTraining? mTrainingUI;
    private UICharactersMenu? mTrainingMenu;
    private UICharacterTraining? mAscendUI;
    private UICharactersMenu? mAscendMenu;

    public UICharactersMenu? pAscendMenu => mAscendMenu;

    /// <summary>
    /// Starts as NONE and changes when ShowTrainingUI gets past its checks. ClearPanels leaves it
    /// as it is.
    /// </summary>
    public TrainingType pType { get; set; }

    public ItemSorting.SortingType pCurrentSortType { get; set; }

    /// <summary>Whether the selected cards fill the last level that the character's stars allow.</summary>
    public bool pMaxLevelReached { get; set; }

    /// <summary>Cards selected for training or ascending.</summary>
    public List<UserItemData> pSelectedItems { get; } = [];

    /// <summary>
    /// Replaced each time the panel for ascending opens; empty if there are no requirements for the
    /// character.
    /// </summary>
    public List<EvolveCardRequirements> pCurrentEvolveRequirements { get; private set; } = [];

    /// <summary>Opens the panel for training or ascending, without any selected cards.</summary>
    public void ShowTrainingUI(TrainingType inType)
    {
        if (pCurrentCharacterItem is not { } character || DataManager.pInstance.GetCharacterStats(character.Item.ItemID) is not { } row)
        {
            return;
        }
        // If a panel is open already, it starts again.
        ClosePanels();
        StarLevel star = GetCurrentStarLevel(character.UserItemAttributes);
        StarLevelUpData? limits = DataManager.pInstance.GetStarLevelUpData(star);
        // The limit depends on the current stars: with _MaxLevels at 20, a character at level 20
        // gets the message and one at level 19 gets the panel. If the limits are missing, the
        // comparison with null is false and training opens. When the message appears, both panels
        // are already hidden, but type, selection and sort order are unchanged.
        if (inType == TrainingType.TRAIN && GetCurrentLevel(character.UserItemAttributes, 1) >= limits?._MaxLevels)
        {
            LocaleString reason = (int)star == row._MaxStarLevel ? _LevelUpAbilityDescriptionText : _ReachedMaxLevelDescriptionText;
            GameUtilities.ShowMessage(reason.GetLocalizedString(), _ReachedMaxLevelTitleText.GetLocalizedString());
            return;
        }
        pType = inType;
        // Both panels share this list, so it is emptied before a menu is filled; otherwise cards
        // picked for training would still be selected for ascending.
        pSelectedItems.Clear();
        pCurrentSortType = ItemSorting.SortingType.NORMAL;
        if (inType == TrainingType.EVOLVE)
        {
            ShowAscendUI(character);
        }
        else if (mTrainingUI != null)
        {
            mTrainingUI.Owner.IsActive = true;
            if (mTrainingMenu != null)
            {
                mTrainingMenu.ShowMenuItems(ItemSorting.SortingType.NORMAL);
                mTrainingMenu.UpdateSelectedState(false);
            }
        }
    }

    /// <summary>Enables the button for ascending if the character can get another star. Has no effect during the tutorial for training.</summary>
    public void SetAscendState()
    {
        if (Tutorials.TrainingTutorialManager.pInstance == null
            && pCharacterDetailsUI != null
            && pCharacterDetailsUI._BtnAscend != null
            && pCurrentCharacterItem is { } character
            && DataManager.pInstance.GetCharacterStats(character.Item.ItemID) is { } row)
        {
            // The maximum belongs to the character: with _MaxStarLevel 5, the button is enabled at
            // 4 stars and disabled at 5.
            bool isLast = (int)GetCurrentStarLevel(character.UserItemAttributes) >= row._MaxStarLevel;
            pCharacterDetailsUI._BtnAscend.pState = isLast ? WidgetState.DISABLED : WidgetState.INTERACTIVE;
        }
    }

    private void ShowAscendUI(UserItemData character)
    {
        // Set before the menu is filled and before the check for the panel, so the requirements
        // match the current character even if the screen has no such panel.
        pCurrentEvolveRequirements = DataManager.pInstance.GetEvolveRequirements(character) ?? [];
        if (mAscendUI == null)
        {
            return;
        }
        mAscendUI.Owner.IsActive = true;
        ShowAscendPrice();
        if (mAscendMenu != null)
        {
            mAscendMenu.ShowMenuItems(ItemSorting.SortingType.NORMAL);
        }
    }

    private void ShowAscendPrice()
    {
        SetAscendCurrency();
        // Both prices come from the row of the stars that the character has now, not of those it
        // would get. Without that row the old texts stay.
        if (mAscendUI != null
            && pCurrentCharacterItem is { } character
            && DataManager.pInstance.GetStarLevelUpData(DataManager.GetStarLevel(character)) is { } star)
        {
            UIBase.SetText(mAscendUI._EvolveCoinsPrice, GameUtilities.FormatNumber(ItemManager.GetStarPrice(star)));
            UIBase.SetText(mAscendUI._EvolveAscendCurrencyPrice, GameUtilities.FormatNumber(star._AscendCurrencyCost));
        }
    }

    /// <summary>
    /// Call it once for each loaded screen. The handlers are added without removing earlier ones,
    /// so a second call for the same screen would make each event run its handler twice.
    /// </summary>
    private void SetPanels(UICharacterDetails screen)
    {
        (mTrainingUI, mTrainingMenu) = (screen._TrainingUI, screen._TraininMenu);
        (mAscendUI, mAscendMenu) = (screen._AscendUI, screen._AscendMenu);
        if (mTrainingMenu != null)
        {
            mTrainingMenu.OnItemSelected += HandleOnItemSelected;
        }
        if (mAscendMenu != null)
        {
            mAscendMenu.OnItemSelected += HandleOnItemSelected;
        }
        if (mTrainingUI != null)
        {
            mTrainingUI.OnHandleTrain += HandleOnTrain;
            mTrainingUI.OnHandleSortingSelected += HandleOnSortingSelected;
        }
        if (mAscendUI != null)
        {
            mAscendUI.OnHandleEvolve += HandleOnEvolve;
            mAscendUI.OnHandleAscendRequired += HandleOnAscendRequiredClicked;
            mAscendUI.OnItemSelected += HandleOnItemSelected;
            mAscendUI.OnHandleSortingSelected += HandleOnSortingSelected;
        }
        // The panels stay hidden until ShowTrainingUI opens one.
        ClosePanels();
    }

    /// <summary>
    /// Only hides the panels; references and handlers stay, so they can be shown again. Open also
    /// calls this when it reuses the screen for another character.
    /// </summary>
    private void ClosePanels()
    {
        UIBase.SetActive(mTrainingUI, isActive: false);
        UIBase.SetActive(mAscendUI, isActive: false);
    }

    /// <summary>
    /// OnHandleClose calls this after destroying the screen, so that nothing here refers to its
    /// panels and the next screen starts without selected cards.
    /// </summary>
    private void ClearPanels()
    {
        mTrainingUI = mAscendUI = null;
        mTrainingMenu = mAscendMenu = null;
        pSelectedItems.Clear();
        pMaxLevelReached = false;
    }
}
