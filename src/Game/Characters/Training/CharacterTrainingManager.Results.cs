using System.Linq;
using Brindlemoor.Screens;
using Veltrix.Ui;

namespace Brindlemoor.Characters;

// How a training or an ascension is paid and ends. The cards go with the payment; what comes afterwards only shows it.
public partial class CharacterTrainingManager
{
    /// <summary>Where the screen lies that shows what was won.</summary>
    public string _TrainingResultAssetPath = "";

    private bool mAbilityUpgraded;
    private bool mIsEvolve;
    private bool mIsCharacterLeveledUp;

    /// <summary>The character as it was before the last training or ascension.</summary>
    private CharacterGrowth mBefore;

    /// <summary>Trains a character on panels that stand alone, without its details around them.</summary>
    public void Attach(UserItemData character, UICharacterDetails? panels)
    {
        pCurrentCharacterItem = character;
        if (panels != null)
        {
            TakePanels(panels);
        }
    }

    /// <summary>Tells how an upgrade ended. Without success everything is as it was.</summary>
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
        Dictionary<string, object> fed = pSelectedItems.Index().ToDictionary(static card => $"characterFedID_{card.Index}", static card => (object)card.Item.Item.ItemID);
        AnalyticAgent.LogProgressionEvent(EngineProgressionEvent.LEVEL_UP, Text(character.Item.ItemID), fed);
        GrowthBonus.Give(character);
        if (mIsEvolve)
        {
            OnAscended();
        }
        UserItemData[] cards = [.. pSelectedItems];
        ScreenRequest.For<UICharacterTrainingResult>(_TrainingResultAssetPath, screen => OnTrainingResultsUILoaded(screen, cards), onGivenUp: ReturnToDetails).Send();
    }

    /// <summary>Shows the character as it is now, here and on the team screen.</summary>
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

    /// <summary>With some luck the ability rises, too.</summary>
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
        mBefore = CharacterGrowth.Of(character);
        ItemManager.UpgradeItem(character, attributes, ascendCurrency, cost, currency, OnCharacterUpgradeResult, [.. pSelectedItems]);
    }

    private void OnUpgradeFailed()
    {
        if (UpgradeFailure.Tell())
        {
            // The chosen cards are as good as spent.
            ReturnToDetails();
        }
        else
        {
            FreePanels();
            if (!pSelectedItems.TrueForAll(static card => CommonInventoryData.pInstance.Holds(card, 1) == true))
            {
                // The services don't know a chosen card any more, so no other try could succeed.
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

    /// <summary>The services have answered after all: who is on the screen may have grown, and cards may be gone.</summary>
    private void ShowLateEnd(bool success)
    {
        if (!success)
        {
            UpgradeFailure.TellUndone();
        }
        GrowthBonus.GiveAll();
        OnHandleOK();
        if ((mTrainingUI != null && mTrainingUI.Owner.ActiveInHierarchy) || (mAscendUI != null && mAscendUI.Owner.ActiveInHierarchy))
        {
            ShowTrainingUI(pType);
        }
    }

    /// <summary>Lets the player go on in the open panel.</summary>
    private void FreePanels()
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
        screen.pBefore = mBefore;
        screen.ShowResult(cards, mIsCharacterLeveledUp, mAbilityUpgraded, mIsEvolve);
        ReturnToDetails();
    }

    private void ReturnToDetails()
    {
        if (this == null)
        {
            return;
        }
        FreePanels();
        ClosePanels();
        pSelectedItems.Clear();
        ShowGeneralTab();
        OnHandleOK();
    }

    /// <summary>The panels cover the details, and the tab for ascending is empty without its panel.</summary>
    private void ShowGeneralTab()
    {
        if (pCharacterDetailsUI != null)
        {
            pCharacterDetailsUI.ShowGeneralUI();
        }
        pCurrentTab = CharacterTab.GENERAL;
    }
}

/// <summary>How far a character has come.</summary>
public readonly record struct CharacterGrowth(int Level, StarLevel StarLevel, int TotalXP)
{
    public static CharacterGrowth Of(UserItemData character) =>
        new(DataManager.GetLevel(character), DataManager.GetStarLevel(character), CharacterTrainingManager.GetCharactersXP(character, isForFeed: false));
}
