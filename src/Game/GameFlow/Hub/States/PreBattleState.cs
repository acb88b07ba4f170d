using System.Text.Json;
using Brindlemoor.Battles;
using Brindlemoor.Creatures;
using Brindlemoor.Screens;
using Brindlemoor.Tutorials;
using Veltrix.Ui;

namespace Brindlemoor.GameFlow;

/// <summary>The last look at the party; from here the player goes into battle.</summary>
public class PreBattleState : BaseStateLogic
{
    public string _UIPreBattlePath = "RS_DATA/pfuiprebattle/PfUiPreBattle";

    private static readonly JsonSerializerOptions Options = new() { IncludeFields = true };

    private SelectedLevelInfo? mSelectedLevelInfo;
    private UiPreBattle? mPreBattle;

    public override void Initialize(List<object?> stateParams)
    {
        base.Initialize(stateParams);
        pStateManager.ShowTopHud(true);
        // The screen has buttons in the place of the hub's bar.
        pStateManager.SetBottomActionBar(null, instantiate: false);
        mSelectedLevelInfo = (SelectedLevelInfo)stateParams[0]!;
        pStateManager.SetContent(_UIPreBattlePath, showLoadingGear: true, OnUIPreBattleLoaded);
    }

    public override void DeInitialize()
    {
        base.DeInitialize();
        pStateManager.SetBottomActionBar(null, instantiate: false);
        if (CharacterInventoryManager.pInstance != null)
        {
            CharacterInventoryManager.pInstance.HideUI();
        }
    }

    private void OnUIPreBattleLoaded(UI? ui, object? userData)
    {
        mPreBattle = (UiPreBattle)ui!;
        mPreBattle.OnBackClicked += OnBackClicked;
        mPreBattle.OnBattleClicked += OnBattleClicked;
        mPreBattle.Setup(mSelectedLevelInfo!);
        mAdditionalUI.Add(mPreBattle);
        if (LevelSelectTutorialManager.pInstance != null)
        {
            LevelSelectTutorialManager.pInstance._Target = mPreBattle._BattleButton;
            LevelSelectTutorialManager.pInstance.StartNextTutorial();
        }
        else if (PowerUpSelectionTutorialManager.pInstance != null)
        {
            PowerUpSelectionTutorialManager.pInstance.PlayTutorial();
            AnalyticAgent.LogOnBoardingEvent(EngineOnBoardingEvent.TUTORIAL_START, PowerUpSelectionTutorialManager.pInstance._TutIndexKeyName, 0);
        }
    }

    private void OnBackClicked() => pStateManager.SetState(HubState.LEVEL_SELECTION, mSelectedLevelInfo!._Land);

    private void OnBattleClicked(CharacterData? ally, List<PowerUp> powerUps)
    {
        CharacterInventoryManager parties = CharacterInventoryManager.pInstance!;
        if (parties.pCurrentParty.Count == 0)
        {
            VlxDebug.LogError("Party cannot be null!!!!!!!!!!!", 0);
            parties.AskForLeader();
            return;
        }
        var config = new BattleConfig { _AdditionalMember = ally, _SelectedPowerUps = powerUps, mSuggestFriend = ReadSuggestedFriend(ally) };
        foreach (UserItemData member in parties.pCurrentParty)
        {
            if (CharacterData.GetDataForInventoryItem(member) is { } character)
            {
                config._PartyMembers.Add(character);
            }
        }
        parties.SetupLeaderForEnergy();
        if (EnergyManager.pInstance != null && !EnergyManager.pInstance.RemoveEnergy(mSelectedLevelInfo!._Level!._EnergyRequired))
        {
            UIPetFeedPopup.ShowFeedPopup();
            return;
        }
        LetFriendRest(ally);
        Runtime.Current.Store.SetInt(DataManager.LAST_PLAYED_LAND + UserInfo.pInstance?.UserID, mSelectedLevelInfo!.pLandIndex);
        pStateManager.SetState(HubState.BATTLE, mSelectedLevelInfo, config);
    }

    /// <summary>A friend's character that fights along rests afterwards.</summary>
    private static void LetFriendRest(CharacterData? ally)
    {
        string friend = ally?.pCharacterItemData?.UserItemAttributes?.GetStringValue(DataManager.PLAYERLASTPLAYED, "") ?? "";
        if (friend.Length > 0)
        {
            DateTime end = ServerTime.pCurrentTime.AddSeconds(GameData.pInstance!._FriendAllyCharacterCoolDownInSeconds);
            BuddyManagerBrm.AddBuddyCooldownData(new BuddyCooldownData(friend, end), save: true);
        }
    }

    /// <summary>The text stems from another player: one that can't be read counts as none.</summary>
    private static SuggestFriendListResult? ReadSuggestedFriend(CharacterData? ally)
    {
        string text = ally?.pCharacterItemData?.UserItemAttributes?.GetStringValue(DataManager.SUGGESTED_FRIEND, "") ?? "";
        try
        {
            return text.Length == 0 ? null : JsonSerializer.Deserialize<SuggestFriendListResult>(text, Options);
        }
        catch (JsonException failure)
        {
            VlxDebug.LogWarning("The suggested friend could not be read: " + failure.Message, 0);
            return null;
        }
    }
}
