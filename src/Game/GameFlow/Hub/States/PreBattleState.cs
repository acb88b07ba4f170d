/*
 * Shows the party before a battle and takes the player into it. OnBattleClicked builds a
 * BattleConfig and keeps it in mAwaitedBattle while FetchScene preloads the battle scene;
 * OnSceneFetched then passes it to Begin, which takes the energy and changes the state. That field
 * also tells whether a fetch is wanted: it blocks a second click, and clearing it makes a late
 * answer count for nothing. Besides this, the state starts a waiting tutorial once both the bottom
 * bar and the character inventory have reported that they are loaded.
 */
using System.Text.Json;
using Brindlemoor.Battles;
using Brindlemoor.Creatures;
using Brindlemoor.Screens;
using Veltrix.Ui;

namespace Brindlemoor.GameFlow;

/// <summary>The last look at the party; from here the player goes into battle.</summary>
public class PreBattleState : BaseStateLogic
{
    public string _UIPreBattlePath = "RS_DATA/pfuiprebattle/PfUiPreBattle";

    private const string BATTLE_SCENE = "Gameplay";

    /// <summary>
    /// System.Text.Json leaves public fields out unless told otherwise; with this option they are
    /// filled too.
    /// </summary>
    private static readonly JsonSerializerOptions Options = new() { IncludeFields = true };

    private SelectedLevelInfo? mSelectedLevelInfo;
    private UiPreBattle? mPreBattle;
    private bool mBottomBarLoaded;
    private bool mCharacterInventoryLoaded;

    /// <summary>What the player wants to begin, while its scene is being fetched.</summary>
    private BattleConfig? mAwaitedBattle;

    public override void Initialize(List<object?> stateParams)
    {
        base.Initialize(stateParams);
        pStateManager.ShowTopHud(true);
        // The first parameter must be a SelectedLevelInfo: an empty list or another type throws
        // here.
        mSelectedLevelInfo = (SelectedLevelInfo)stateParams[0]!;
        pStateManager.SetContent(_UIPreBattlePath, showLoadingGear: true, OnUIPreBattleLoaded);
    }

    public override void DeInitialize()
    {
        StopWaiting();
        base.DeInitialize();
        // Empties the bottom place, so a tabbed state that comes next finds no bar and loads its
        // own.
        pStateManager.SetBottomActionBar(null, instantiate: false);
        if (CharacterInventoryManager.pInstance != null)
        {
            CharacterInventoryManager.pInstance.HideUI();
        }
    }

    private void OnUIPreBattleLoaded(UI? ui, object? userData)
    {
        // The flags are reset and the handlers attached before Setup, so that a part which reports
        // during Setup is neither missed nor forgotten.
        mBottomBarLoaded = mCharacterInventoryLoaded = false;
        mPreBattle = (UiPreBattle)ui!;
        mPreBattle.OnBackClicked += OnBackClicked;
        mPreBattle.OnBattleClicked += OnBattleClicked;
        mPreBattle.OnHandleBottomBarLoaded += OnBottombarLoaded;
        mPreBattle.OnUICharacterInventoryLoaded += OnCharacterInventoryLoaded;
        mAdditionalUI.Add(mPreBattle);
        mPreBattle.Setup();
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

    /// <summary>A lesson goes on when all parts of the screen are there.</summary>
    private void TutorialStepHandler()
    {
        // Both loaded events lead here in either order; the first one stops at this test and the
        // second goes on.
        if (!mBottomBarLoaded || !mCharacterInventoryLoaded)
        {
            return;
        }
        // Only one lesson is started, and that of the level selection goes first if both managers
        // exist.
        if (LevelSelectTutorialManager.pInstance != null)
        {
            if (mPreBattle!._AlliesMenu.pScrollRect != null)
            {
                mPreBattle._AlliesMenu.pScrollRect.Enabled = false;
            }
            LevelSelectTutorialManager.pInstance._Target = mPreBattle.pProgression!._BattleButton;
            LevelSelectTutorialManager.pInstance.StartNextTutorial();
        }
        else if (PowerUpSelectionTutorialManager.pInstance != null)
        {
            PowerUpSelectionTutorialManager.pInstance.PlayTutorial();
            AnalyticAgent.LogOnBoardingEvent(EngineOnBoardingEvent.TUTORIAL_START, PowerUpSelectionTutorialManager.pInstance._TutIndexKeyName, 0);
            PowerUpSelectionTutorialManager.pInstance.pUiPreBattle = mPreBattle;
        }
    }

    private void OnBackClicked() => pStateManager.SetState(HubState.LEVEL_SELECTION, mSelectedLevelInfo!._Land);

    private void OnBattleClicked(CharacterData? ally, List<PowerUp> powerUps)
    {
        CharacterInventoryManager parties = CharacterInventoryManager.pInstance!;
        // A battle needs at least one party member; without one the player is asked for a leader
        // and nothing is fetched.
        if (parties.pCurrentParty.Count == 0)
        {
            VlxDebug.LogError("Party cannot be null!!!!!!!!!!!", 0);
            parties.AskForLeader();
            return;
        }
        var config = new BattleConfig { _AdditionalMember = ally, _SelectedPowerUps = powerUps, mSuggestFriend = ReadSuggestedFriend(ally) };
        foreach (UserItemData member in parties.pCurrentParty)
        {
            // Members without character data are left out, so the config can hold fewer fighters
            // than the party.
            if (CharacterData.GetDataForInventoryItem(member) is { } character)
            {
                config._PartyMembers.Add(character);
            }
        }
        parties.SetupLeaderForEnergy();
        // Only a check, which spares the player a fetch in vain. The energy is taken in Begin,
        // after the scene has arrived.
        if (EnergyManager.pInstance != null && !EnergyManager.pInstance.IsHavingEnergy(mSelectedLevelInfo!._Level!._EnergyRequired))
        {
            UIPetFeedPopup.ShowFeedPopup();
            return;
        }
        // Further clicks during a fetch are dropped, and the config of the first one stays in
        // force.
        if (mAwaitedBattle is null)
        {
            mAwaitedBattle = config;
            FetchScene();
        }
    }

    /// <summary>A battle whose scene does not arrive costs nothing.</summary>
    private void FetchScene()
    {
        if (mAwaitedBattle is not null)
        {
            UICursorManager.ShowExclusiveLoadingGear(true);
            ResourceManager.PreloadLevel(BATTLE_SCENE, OnSceneFetched);
        }
    }

    private void OnSceneFetched(string inURL, ResourceLoadEvent inEvent, float inProgress, object? inObject, object? inUserData)
    {
        // Progress reports are passed over, and so is an answer that comes after the state was
        // destroyed or left, when StopWaiting has cleared the config.
        if (!inEvent.IsFinal() || this == null || mAwaitedBattle is not { } config)
        {
            return;
        }
        UICursorManager.ShowExclusiveLoadingGear(false);
        if (inEvent == ResourceLoadEvent.ERROR)
        {
            // The config stays set while the dialog is open, so a retry fetches for the same
            // battle; going back clears it and makes the button work again. If the state is left
            // meanwhile, FetchScene finds no config and does nothing.
            RetryDialog.Ask(FetchScene, goBack: () => mAwaitedBattle = null);
            return;
        }
        // Cleared before Begin, so that StopWaiting has nothing to cancel when the state changes,
        // and a refusal for want of energy leaves the player free to click again.
        mAwaitedBattle = null;
        Begin(config);
    }

    private void Begin(BattleConfig config)
    {
        // The amount may have changed during the fetch, so this call decides. It comes before the
        // other steps because a refusal must leave the friend's rest and the saved land untouched.
        if (EnergyManager.pInstance != null && !EnergyManager.pInstance.RemoveEnergy(mSelectedLevelInfo!._Level!._EnergyRequired))
        {
            UIPetFeedPopup.ShowFeedPopup();
            return;
        }
        LetFriendRest(config._AdditionalMember);
        // The user's id is part of the key, so players who share a device each keep their own last
        // land. Without UserInfo the id adds nothing to the key.
        Runtime.Current.Store.SetInt(DataManager.LAST_PLAYED_LAND + UserInfo.pInstance?.UserID, mSelectedLevelInfo!.pLandIndex);
        pStateManager.SetState(HubState.BATTLE, mSelectedLevelInfo, config);
    }

    private void StopWaiting()
    {
        // The loading gear is shared, so it is switched off only if this state was waiting and had
        // switched it on.
        if (mAwaitedBattle is not null)
        {
            mAwaitedBattle = null;
            UICursorManager.ShowExclusiveLoadingGear(false);
        }
    }

    /// <summary>A friend's character that fights along rests afterwards.</summary>
    private static void LetFriendRest(CharacterData? ally)
    {
        string friend = DataManager.GetPairDataAttribute(ally?.pCharacterItemData?.UserItemAttributes, DataManager.PLAYERLASTPLAYED, "");
        // Without the PLAYERLASTPLAYED text there is no friend to rest.
        if (friend.Length > 0)
        {
            // With a cooldown of 3600 seconds, a battle begun at 12:00 keeps the friend's
            // character resting until 13:00.
            DateTime end = ServerTime.pCurrentTime.AddSeconds(GameData.pInstance!._FriendAllyCharacterCoolDownInSeconds);
            BuddyManagerBrm.pInstance?.AddBuddyCooldownData(new BuddyCooldownData(friend, end), inSave: true);
        }
    }

    /// <summary>The text stems from another player: one that can't be read counts as none.</summary>
    private static SuggestFriendListResult? ReadSuggestedFriend(CharacterData? ally)
    {
        string text = DataManager.GetPairDataAttribute(ally?.pCharacterItemData?.UserItemAttributes, DataManager.SUGGESTED_FRIEND, "");
        try
        {
            // Empty text is not valid JSON and would throw, so it is answered before parsing and
            // leaves no warning in the log.
            return text.Length == 0 ? null : JsonSerializer.Deserialize<SuggestFriendListResult>(text, Options);
        }
        catch (JsonException failure)
        {
            VlxDebug.LogWarning("The suggested friend could not be read: " + failure.Message, 0);
            return null;
        }
    }
}
