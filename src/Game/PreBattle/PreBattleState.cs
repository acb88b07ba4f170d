/*
 * Charges energy for a level's battle and resumes a tutorial when the screen is ready. Initialize
 * requests the screen; when it arrives, the base class calls OnScreenLoaded and then the screen's
 * Setup. A battle click leads to CanPay and, once the battle scene has loaded, to Pay and
 * OnBattleBegins.
 */
using Brindlemoor.Screens;

namespace Brindlemoor.GameFlow;

/// <summary>The state before a level's battle, which costs the leader energy.</summary>
public class PreBattleState : BattlePreparationState
{
    public string _UIPreBattlePath = UiPreBattle.PATH;

    private UiPreBattle? mPreBattle;
    private bool mBottomBarLoaded;
    private bool mCharacterInventoryLoaded;

    public override void Initialize(List<object?> stateParams)
    {
        base.Initialize(stateParams);
        LoadScreen(_UIPreBattlePath);
    }

    protected override void OnScreenLoaded(UiPreBattle screen)
    {
        // This logic object is reused on later visits, so flags left from an earlier screen would
        // let the tutorial go on before both parts of this one are loaded.
        mBottomBarLoaded = mCharacterInventoryLoaded = false;
        mPreBattle = screen;
        screen.OnHandleBottomBarLoaded += OnBottombarLoaded;
        screen.OnUICharacterInventoryLoaded += OnCharacterInventoryLoaded;
    }

    protected override void OnBackClicked() => pStateManager.SetState(HubState.LEVEL_SELECTION, pSelectedLevelInfo._Land);

    protected override bool CanPay()
    {
        CharacterInventoryManager.pInstance!.SetupLeaderForEnergy();
        return EnergyManager.pInstance == null || EnergyManager.pInstance.IsHavingEnergy(pSelectedLevelInfo._Level!._EnergyRequired) || OfferFood();
    }

    /// <summary>
    /// Without an EnergyManager nothing is charged. OfferFood runs only if RemoveEnergy returns
    /// false, and its own false result keeps the battle from starting.
    /// </summary>
    protected override bool Pay() =>
        EnergyManager.pInstance == null || EnergyManager.pInstance.RemoveEnergy(pSelectedLevelInfo._Level!._EnergyRequired) || OfferFood();

    /// <summary>
    /// The key ends in the user ID, which keeps the entries of different users apart.
    /// </summary>
    protected override void OnBattleBegins() =>
        Runtime.Current.Store.SetInt(DataManager.LAST_PLAYED_LAND + UserInfo.pInstance?.UserID, pSelectedLevelInfo.pLandIndex);

    /// <summary>Offers food, which gives the leader energy. Always returns false, because the battle cannot be paid for now.</summary>
    private static bool OfferFood()
    {
        UIPetFeedPopup.ShowFeedPopup();
        return false;
    }

    private void OnBottombarLoaded()
    {
        mBottomBarLoaded = true;
        TutorialStepHandler();
    }

    private void OnCharacterInventoryLoaded()
    {
        mCharacterInventoryLoaded = true;
        TutorialStepHandler();
    }

    /// <summary>Continues a running tutorial once all parts of the screen are loaded.</summary>
    private void TutorialStepHandler()
    {
        // The two parts may load in either order: the first event stops here, the second goes on.
        if (!mBottomBarLoaded || !mCharacterInventoryLoaded)
        {
            return;
        }
        if (LevelSelectTutorialManager.pInstance != null)
        {
            LevelSelectTutorialManager.pInstance.LockScrolling(mPreBattle!._AlliesMenu.pScrollRect);
            LevelSelectTutorialManager.pInstance.StartStepAt(LevelSelectTutorialManager.BATTLE, mPreBattle.pProgression!._BattleButton);
        }
        else if (PowerUpSelectionTutorialManager.pInstance != null)
        {
            PowerUpSelectionTutorialManager.pInstance.Begin();
        }
    }
}
