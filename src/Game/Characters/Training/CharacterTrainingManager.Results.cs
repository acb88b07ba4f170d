using System.Linq;
using Brindlemoor.Screens;
using Veltrix.Ui;

namespace Brindlemoor.Characters;

// Payment and results of training and ascending. The cards are used up together with the payment; everything after that only shows
// the result.
public partial class CharacterTrainingManager
{
    /// <summary>Path of the result screen in its bundle.</summary>
    public string _TrainingResultAssetPath = "";

    private bool mAbilityUpgraded;
    private bool mIsEvolve;
    private bool mIsCharacterLeveledUp;

    /// <summary>Progress of the character before the last training or ascension.</summary>
    private CharacterGrowth mPreviousGrowth;

    /// <summary>Sets the character to train when the panels are used without the details screen.</summary>
    public void SetCharacter(UserItemData character, UICharacterDetails? panels)
    {
        pCurrentCharacterItem = character;
        if (panels != null)
        {
            SetPanels(panels);
        }
    }

    /// <summary>Handles the result of an upgrade. If it failed, nothing has changed.</summary>
    public void OnCharacterUpgradeResult(UpgradeResult result)
    {
        UICursorManager.ShowExclusiveLoadingGear(false);
        if (this == null)
        {
            return;
        }
        if (result != UpgradeResult.SUCCESS)
        {
            mAbilityUpgraded = false;
            OnUpgradeFailed();
            return;
        }
        if (pCurrentCharacterItem is not { } character)
        {
            return;
        }
        Dictionary<string, object> analyticsData = pSelectedItems.Index()
            .ToDictionary(static card => $"characterFedID_{card.Index}", static card => (object)card.Item.Item.ItemID);
        AnalyticAgent.LogProgressionEvent(EngineProgressionEvent.LEVEL_UP, Text(character.Item.ItemID), analyticsData);
        LevelUpRewards.Give(character);
        if (mIsEvolve)
        {
            OnAscended();
        }
        UserItemData[] cards = [.. pSelectedItems];
        ScreenRequest.For<UICharacterTrainingResult>(
            _TrainingResultAssetPath, screen => OnTrainingResultsUILoaded(screen, cards), onGivenUp: ReturnToDetails).Send();
    }

    /// <summary>Updates the character in the details and on the team screen.</summary>
    public void OnHandleOK()
    {
        if (this == null)
        {
            return;
        }
        if (pCharacterDetailsUI != null)
        {
            pCharacterDetailsUI.UpdateCharacterStats();
        }
        if (CharacterInventoryManager.pInstance != null)
        {
            CharacterInventoryManager.pInstance.OnHandleCharacterUpgraded();
        }
    }

    /// <summary>Decides at random whether the ability level rises as well.</summary>
    private void RollForAbility(UserItemData character, int chance, Dictionary<string, string> attributes)
    {
        int ability = GetAbilityLevel(character.UserItemAttributes, 1);
        mAbilityUpgraded = Runtime.Current.Random.Range(0, 100) < chance && ability < DataManager.pInstance._MaxAbilityLevel;
        if (mAbilityUpgraded)
        {
            attributes[DataManager.ABILITY_LEVEL] = Text(ability + 1);
        }
    }

    private void Upgrade(UserItemData character, Dictionary<string, string> attributes, int ascendCurrency, int cost, Currency currency)
    {
        mPreviousGrowth = CharacterGrowth.Of(character);
        ItemManager.UpgradeItem(character, attributes, ascendCurrency, cost, currency, OnCharacterUpgradeResult, [.. pSelectedItems]);
    }

    private void OnUpgradeFailed()
    {
        if (UpgradeFailure.Show())
        {
            // The upgrade may still be completed and use up the selected cards.
            ReturnToDetails();
        }
        else
        {
            EnablePanels();
            if (!pSelectedItems.TrueForAll(static card => CommonInventoryData.pInstance.Contains(card, 1) == true))
            {
                // The server no longer has a selected card, so a retry could not succeed.
                ShowTrainingUI(pType);
            }
            else if (mIsEvolve)
            {
                ShowAscendPrice();
            }
            else
            {
                UpdateStatswithTrainingCard();
            }
        }
    }

    /// <summary>Called when a delayed upgrade has ended. The character on the screen may have grown, and cards may be gone.</summary>
    private void OnDelayedUpgradeEnded(bool success)
    {
        if (!success)
        {
            UpgradeFailure.ShowUndone();
        }
        LevelUpRewards.GiveAll();
        OnHandleOK();
        if ((mTrainingUI != null && mTrainingUI.Owner.ActiveInHierarchy) || (mAscendUI != null && mAscendUI.Owner.ActiveInHierarchy))
        {
            ShowTrainingUI(pType);
        }
    }

    /// <summary>Enables the open panel again.</summary>
    private void EnablePanels()
    {
        UICursorManager.ShowExclusiveLoadingGear(false);
        SetState(mTrainingMenu, WidgetState.INTERACTIVE);
        SetState(mAscendUI, WidgetState.INTERACTIVE);
        UpdateButton(pType == TrainingType.EVOLVE ? mAscendUI : mTrainingUI);
    }

    private void OnTrainingResultsUILoaded(UICharacterTrainingResult screen, IReadOnlyList<UserItemData> cards)
    {
        if (this == null || pCurrentCharacterItem is null)
        {
            Destroy(screen.Owner);
            return;
        }
        screen.OnHandleOK += OnHandleOK;
        screen.pPreviousGrowth = mPreviousGrowth;
        screen.ShowResult(cards, mIsCharacterLeveledUp, mAbilityUpgraded, mIsEvolve);
        ReturnToDetails();
    }

    private void ReturnToDetails()
    {
        if (this == null)
        {
            return;
        }
        EnablePanels();
        ClosePanels();
        pSelectedItems.Clear();
        ShowGeneralTab();
        OnHandleOK();
    }

    /// <summary>Shows the first tab of the details. The tab for ascending would be empty without its panel.</summary>
    private void ShowGeneralTab()
    {
        if (pCharacterDetailsUI != null)
        {
            pCharacterDetailsUI.ShowGeneralUI();
        }
        pCurrentTab = CharacterTab.GENERAL;
    }
}

/// <summary>Level, stars and experience of a character.</summary>
public readonly record struct CharacterGrowth(int Level, StarLevel StarLevel, int TotalXP)
{
    public static CharacterGrowth Of(UserItemData character) =>
        new(DataManager.GetLevel(character), DataManager.GetStarLevel(character), CharacterTrainingManager.GetCharactersXP(character, isForFeed: false));
}
