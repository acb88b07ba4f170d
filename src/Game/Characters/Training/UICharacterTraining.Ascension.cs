using System.Globalization;
using System.Linq;
using Veltrix.Ui;

namespace Brindlemoor.Characters;

// The slots for the cards that an ascension consumes. A slot's data is its requirement, or the card that was put into it.
public partial class UICharacterTraining
{
    public List<UiCardThumbnail> _EvolveRequiredCards = [];
    public UIWidget? _EvolveCoinsPrice;
    public UIWidget? _EvolveAscendCurrencyPrice;

    /// <summary>The player's amount of stardust.</summary>
    public UIWidget? _AscendCurrency;

    /// <summary>Hint that is shown while no cards are listed.</summary>
    public UIWidget? _RecipeWidget;
    public UIWidget? _MessageWidget;
    public Sprite? _CoinSprite;
    public Sprite? _GemSprite;
    public LocaleString _SelectRecipeText = new("Select a recipe component");
    public LocaleString _NotValidRecipe = new("No Valid characters");

    public LocaleString _NextStarText = new("{1}\nNew levels, up to {0}!");

    /// <summary>Shown until the character can ascend; {0} is the level needed, {1} the current one.</summary>
    public LocaleString _LevelFirstText = new("Ready at level {0}, now at {1}");

    private const string SELECTED = "Selected";
    private const float LIST_DELAY = 0.1f;

    /// <summary>The slot that was clicked last.</summary>
    public UiCardThumbnail? pPreviousAscendWidget { get; private set; }

    public void ShowRecipeText(string inText, bool inVisibility)
    {
        SetText(_RecipeWidget, inText);
        SetVisible(_RecipeWidget, inVisibility);
    }

    /// <summary>Shows an empty slot for each card that is needed.</summary>
    public void SetupEvolveRequirementCards()
    {
        for (int i = 0; i < _EvolveRequiredCards.Count; i++)
        {
            bool isNeeded = i < pManager.pCurrentEvolveRequirements.Count;
            _EvolveRequiredCards[i].Owner.IsActive = isNeeded;
            if (isNeeded)
            {
                ShowRequirement(_EvolveRequiredCards[i], pManager.pCurrentEvolveRequirements[i]);
                UpdateSelectedAscend(_EvolveRequiredCards[i], inVisibility: false);
            }
        }
    }

    /// <summary>Empties a slot and shows the element and the stars that its card must have.</summary>
    public void ShowRequirement(UiCardThumbnail slot, EvolveCardRequirements requirement)
    {
        slot.ResetCardThumbnail();
        slot.pData = requirement;
        slot.EnableAddButton(inVisibility: true);
        if (slot._ElementWidget != null && requirement._CardType != ElementType.ALL && GameData.pInstance != null)
        {
            slot._ElementWidget.pVisible = true;
            slot._ElementWidget.pSprite = GameData.pInstance.GetCharacterElementIconSprite(requirement._CardType);
        }
        slot.ShowStars(requirement._StarsRequired, requirement._StarsRequired);
    }

    /// <summary>Puts a card into the slot that was clicked last. Returns false if the card doesn't meet the slot's requirement.</summary>
    public bool SetUpSelectedCard(UserItemData inCardData, List<EvolveCardRequirements> inCurrentEvolveRequirements)
    {
        int slotIndex = pPreviousAscendWidget == null ? -1 : _EvolveRequiredCards.IndexOf(pPreviousAscendWidget);
        if (slotIndex < 0 || slotIndex >= inCurrentEvolveRequirements.Count || !inCurrentEvolveRequirements[slotIndex].AreMetBy(inCardData))
        {
            return false;
        }
        pPreviousAscendWidget!.ResetCardThumbnail();
        pPreviousAscendWidget.EnableAddButton(inVisibility: false);
        pPreviousAscendWidget.Setup(inCardData, loadIcon: true);
        return true;
    }

    /// <summary>Shows for a moment that party members can't be consumed.</summary>
    public void ShowInPartyMessage() => ShowNotice(_MessageWidget);

    private static void UpdateSelectedAscend(UiCardThumbnail? slot, bool inVisibility)
    {
        if (slot != null)
        {
            SetVisible(slot.FindWidget(SELECTED, recursive: false), inVisibility);
        }
    }

    private void BeginAscending()
    {
        pPreviousAscendWidget = null;
        SetupEvolveRequirementCards();
        if (pManager.pAscendMenu != null)
        {
            pManager.pAscendMenu.pVisible = false;
        }
        ShowRecipeText(_SelectRecipeText.GetLocalizedString(), inVisibility: true);
        SetVisible(_MessageWidget, visible: false);
        ShowNextStar(pManager.pCurrentCharacterItem!);
        AscendTutorialManager.Advance(AscendTutorialManager.TAB, _EvolveRequiredCards.ElementAtOrDefault(1));
    }

    /// <summary>Shows what the next star brings and which currency it costs.</summary>
    private void ShowNextStar(UserItemData character)
    {
        StarLevel star = DataManager.GetStarLevel(character);
        if (DataManager.pInstance.GetStarLevelUpData(star) is not { } currentStar || DataManager.pInstance.GetStarLevelUpData(star + 1) is not { } nextStar)
        {
            return;
        }
        if (_EvolveCoinsPrice != null && _EvolveCoinsPrice._Background != null)
        {
            _EvolveCoinsPrice.pSprite = currentStar._CurrencyType == Currency.HARD_CURRENCY ? _GemSprite : _CoinSprite;
        }
        int level = DataManager.GetLevel(character);
        SetVisible(_LevelWidget, level < currentStar._MaxLevels);
        SetText(_LevelWidget, string.Format(CultureInfo.InvariantCulture, _LevelFirstText.GetLocalizedString(), currentStar._MaxLevels, level));
        int id = character.Item.ItemID;
        CharacterStrength gains = CharacterStrength.Of(id, 1, star + 1) - CharacterStrength.Of(id, currentStar._MaxLevels, star);
        SetText(_GainWidget, string.Format(CultureInfo.InvariantCulture, _NextStarText.GetLocalizedString(), nextStar._MaxLevels, gains.FormatGains()));
    }

    private void SetAscendCard(UiCardThumbnail slot)
    {
        UpdateSelectedAscend(pPreviousAscendWidget, inVisibility: false);
        pPreviousAscendWidget = slot;
        UpdateSelectedAscend(slot, inVisibility: true);
        if (slot.pData is EvolveCardRequirements requirement)
        {
            OnHandleAscendRequired?.Invoke(requirement);
        }
        else if (slot.pData is UserItemData card)
        {
            OnItemSelected?.Invoke(card);
        }
        StartRoutine(ShowCardsAvailability());
    }

    private IEnumerator ShowCardsAvailability()
    {
        // The hint changes together with the list of cards, which appears after the same time.
        yield return Wait.Seconds(LIST_DELAY);
        bool isAvailable = pManager.CardsAvailableForAscend() == true;
        ShowRecipeText((isAvailable ? _SelectRecipeText : _NotValidRecipe).GetLocalizedString(), !isAvailable);
    }
}
