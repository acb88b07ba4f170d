/*
 * Checks whether the current character can ascend and starts the upgrade. HandleOnEvolve refreshes
 * the stardust, stores the ability chance and goes through the conditions in order; the first one
 * not met shows its message or question and ends the attempt. If all are met, or the player
 * accepts the warning about the size, EvolveCharacter builds the new attributes and hands them to
 * Upgrade together with the costs. OnCharacterUpgradeResult receives the outcome and calls
 * OnAscended after a success. The chance and the result flags are fields because the dialog and
 * the outcome can come later.
 */
using System.Linq;
using Brindlemoor.Items;
using Veltrix.Ui;

namespace Brindlemoor.Characters;

// Ascending, also called evolving: a character at the highest level for its stars gets the next star and starts again at level 1.
public partial class CharacterTrainingManager
{
    /// <summary>
    /// The level follows without a space, so at level 7 the line ends in "Lv.7".
    /// </summary>
    public LocaleString _CurrentLevelText = new("[Review] Current Lv.");
    public LocaleString _MaxLevelText = new("[Review] Max Lv.");
    public LocaleString _NotEnoughCardsSelectedForEvolveText = new("[Review] Not enough cards selected for Evolve");
    public LocaleString _LevelMaxedTitleText = new("[Review] Characeter Level Needs to be Maxed for Evolving");
    public LocaleString _NotEnoughResourceTitleText = new("[Review] Insufficient Resources");
    public LocaleString _NotEnoughResourceDescriptionText = new("[Review] Require Additional Resources");
    public LocaleString _SizeTitleText = new("[Review] Character will be too large");
    public LocaleString _SizeDescriptionText = new("[Review] Evolution will make the character too big to fit current party. Do you want to continue?");

    /// <summary>The same for a leader, whose parties would be removed.</summary>
    public LocaleString _LeaderSizeDescriptionText =
        new("With the next star this leader will be too big for some of its parties. They will be gone. Do you want to continue?");

    private const string DIALOG = "PfUIGenericDB";

    /// <summary>
    /// Chance in percent that the ability level rises too. HandleOnEvolve sets it before any dialog
    /// opens, because EvolveCharacter is called by name and takes no arguments.
    /// </summary>
    private int mAbilityUpgradeChance;

    /// <summary>Ascends if cards, level and money are sufficient; otherwise the player is told what is missing.</summary>
    public void HandleOnEvolve()
    {
        // Without requirements, an empty selection would match their count below (0 and 0), and
        // the character could ascend without using up a card.
        if (pCurrentCharacterItem is not { } character
            || pCurrentEvolveRequirements.Count == 0
            || DataManager.pInstance.GetStarLevelUpData(DataManager.GetStarLevel(character)) is not { } star)
        {
            return;
        }
        int level = DataManager.GetLevel(character);
        SetAscendCurrency();
        mAbilityUpgradeChance = CardFeeding.GetAscensionChance(pSelectedItems, character.Item.ItemID);
        if (pSelectedItems.Count != pCurrentEvolveRequirements.Count)
        {
            GameUtilities.ShowMessage(_NotEnoughCardsSelectedForEvolveText.GetLocalizedString());
        }
        else if (level < star._MaxLevels)
        {
            GameUtilities.ShowMessage(
                $"{_CurrentLevelText.GetLocalizedString()}{level}\n{_MaxLevelText.GetLocalizedString()}{star._MaxLevels}",
                _LevelMaxedTitleText.GetLocalizedString());
        }
        else if ((star._CurrencyType == Currency.HARD_CURRENCY ? Money.pCashCurrency : Money.pGameCurrency) < ItemManager.GetStarPrice(star))
        {
            // The price goes into the field that belongs to the star's currency; the other one
            // stays unset.
            OfferMoney(star._CurrencyType == Currency.HARD_CURRENCY ? new ItemData { CashCost = star._Cost } : new ItemData { Cost = star._Cost });
        }
        else if (mCurrentAscendCurrency < star._AscendCurrencyCost)
        {
            ShowNotEnoughResources();
        }
        else if (CheckForSizeOverShoot(star._StarLevel))
        {
            // The size only leads to a question: yes calls EvolveCharacter, no calls CancelEvolve.
            Ask(
                character.Item.HasCategory(ItemCategory.WUMBLE_LEADER) ? _LeaderSizeDescriptionText : _SizeDescriptionText,
                _SizeTitleText,
                nameof(EvolveCharacter),
                nameof(CancelEvolve));
        }
        else
        {
            EvolveCharacter();
        }
    }

    /// <summary>Tells the player that there is too little stardust, and offers to open the store.</summary>
    public void ShowNotEnoughResources() =>
        Ask(_NotEnoughResourceDescriptionText, _NotEnoughResourceTitleText, nameof(GoToAscensionStore), GameUtilities.JUST_CLOSE);

    /// <summary>Whether the next star would make the character too large for one of its parties.</summary>
    public bool CheckForSizeOverShoot(StarLevel currentStarLevel)
    {
        // If the size cannot be determined, the answer is false and the ascension goes on without
        // a question.
        if (CharacterInventoryManager.pInstance == null
            || pCurrentCharacterItem is not { } character
            || DataManager.pInstance.GetCharacterStats(character.Item.ItemID) is not { } row)
        {
            return false;
        }
        // The size consists of the character's base size and a part for rarity and stars: a base
        // of 4 and 2 for the next star make 6.
        int newSize = row._CharacterSize + DataManager.pInstance.GetLevelUpCharacterSize(row._RarityType, currentStarLevel + 1);
        // A party is a text of inventory IDs joined by '-'. In "12-40-7", character 40 counts with
        // its new size and the others with their present one. Sizes of 3, 6 and 2 add up to 11,
        // which is too large for a limit of 10 but still fits a limit of 11.
        return CharacterInventoryManager.pInstance.pParties.Values.Append(CharacterInventoryManager.pInstance.pSoloTitanParty)
            .Select(static party => Array.ConvertAll(party.Split('-', StringSplitOptions.RemoveEmptyEntries), static id => StringUtil.Parse(id, 0)))
            .Where(party => party.Contains(character.UserInventoryID))
            .Any(party => party.Sum(id => id == character.UserInventoryID ? newSize : GetSize(id)) > DataManager.pInstance.GetMaxPartySize());
    }

    /// <summary>Ascends without further checks. Also called by name from the dialog about the size.</summary>
    public void EvolveCharacter()
    {
        // Looked up again because the dialog may have been open since the checks.
        if (pCurrentCharacterItem is not { } character || DataManager.pInstance.GetStarLevelUpData(DataManager.GetStarLevel(character)) is not { } star)
        {
            return;
        }
        // A character with star value 2 gets "3" for its stars and starts again with "0"
        // experience at level "1". The reward step for that new star and level travels in the same
        // upgrade; LevelUpRewards.Give is called once it has succeeded.
        var attributes = new Dictionary<string, string>
        {
            [DataManager.STAR_LEVEL] = Text((int)star._StarLevel + 1),
            [DataManager.CHARACTER_XP] = "0",
            [DataManager.LEVEL] = "1",
            [LevelUpRewards.PENDING_ATTRIBUTE] = LevelUpRewards.AppendStep(character, star._StarLevel + 1, 1),
        };
        // Read when the outcome arrives: it selects OnAscended after a success and the ascension
        // price after a failure that can be retried.
        mIsEvolve = true;
        mIsCharacterLeveledUp = true;
        // Has to run before Upgrade, since a lucky roll adds the higher ability level to these
        // attributes.
        RollForAbility(character, mAbilityUpgradeChance, attributes);
        UICursorManager.ShowExclusiveLoadingGear(true);
        Upgrade(character, attributes, star._AscendCurrencyCost, star._Cost, star._CurrencyType);
    }

    public void CancelEvolve() => SetState(mAscendUI, WidgetState.INTERACTIVE);

    /// <summary>
    /// An ID without an item in the inventory adds 0 to the sum of its party.
    /// </summary>
    private static int GetSize(int inventoryId) =>
        CommonInventoryData.pInstance.FindItemByUserInventoryID(inventoryId) is { } member ? DataManager.pInstance.GetCharacterPartySize(member) : 0;

    private void Ask(LocaleString text, LocaleString title, string yesMethod, string noMethod) =>
        GameUtilities.DisplayGenericDB(DIALOG, text.GetLocalizedString(), title.GetLocalizedString(), Owner, null, yesMethod, noMethod);

    /// <summary>
    /// Runs before the result screen is requested; the selected cards stay in pSelectedItems until
    /// ReturnToDetails clears them.
    /// </summary>
    private void OnAscended()
    {
        if (mAscendMenu != null)
        {
            mAscendMenu.pVisible = false;
        }
        SetAscendState();
    }
}
