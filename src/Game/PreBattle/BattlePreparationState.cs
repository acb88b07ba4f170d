using System.Text.Json;
using Brindlemoor.Battles;
using Brindlemoor.Creatures;
using Brindlemoor.Screens;
using Veltrix.Ui;

namespace Brindlemoor.GameFlow;

/// <summary>Base of the states in which the player checks the party before a battle. The battle is paid for only when its scene has been loaded.</summary>
public abstract class BattlePreparationState : BaseStateLogic
{
    private static readonly JsonSerializerOptions Options = new() { IncludeFields = true };

    /// <summary>The battle whose scene is being loaded, or null.</summary>
    private BattleConfig? mPendingBattle;

    protected SelectedLevelInfo pSelectedLevelInfo { get; private set; } = new();

    public override void Initialize(List<object?> stateParams)
    {
        base.Initialize(stateParams);
        pStateManager.ShowTopHud(true);
        pSelectedLevelInfo = StateManager.FindParam<SelectedLevelInfo>()!;
    }

    public override void DeInitialize()
    {
        CancelPendingBattle();
        base.DeInitialize();
        pStateManager.SetBottomActionBar(null, instantiate: false);
        CharacterInventoryManager.pInstance!.HideUI();
    }

    protected void LoadScreen(string path) => pStateManager.SetContent(path, showLoadingGear: true, (ui, _) =>
    {
        var screen = (UiPreBattle)ui!;
        screen.OnBackClicked += OnBackClicked;
        screen.OnBattleClicked += OnBattleClicked;
        mAdditionalUI.Add(screen);
        OnScreenLoaded(screen);
        screen.Setup();
        pStateManager.PreloadScene(HubState.BATTLE);
    });

    protected virtual void OnScreenLoaded(UiPreBattle screen)
    {
    }

    protected abstract void OnBackClicked();

    protected virtual void OnBattleClicked(CharacterData? ally, List<PowerUp> powerUps) => EnterBattle(ally, powerUps);

    /// <summary>Starts a battle with the current party as soon as the battle scene is loaded.</summary>
    protected void EnterBattle(CharacterData? ally, List<PowerUp> powerUps)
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
        if (CanPay() && mPendingBattle is null)
        {
            mPendingBattle = config;
            LoadBattleScene();
        }
    }

    /// <summary>Whether the player can pay for the battle; if not, the player is shown where to get what is missing.</summary>
    protected abstract bool CanPay();

    /// <summary>Charges the cost of the battle. Returns false if the player can't pay; the battle doesn't start then.</summary>
    protected abstract bool Pay();

    /// <summary>Called when the battle has been paid for and is about to start.</summary>
    protected abstract void OnBattleBegins();

    /// <summary>Loads the battle scene. Nothing is charged if that fails.</summary>
    private void LoadBattleScene()
    {
        if (mPendingBattle is not null)
        {
            UICursorManager.ShowExclusiveLoadingGear(true);
            pStateManager.PreloadScene(HubState.BATTLE, OnBattleSceneLoaded);
        }
    }

    private void OnBattleSceneLoaded(string inURL, ResourceLoadEvent inEvent, float inProgress, object? inObject, object? inUserData)
    {
        if (!inEvent.IsFinal() || this == null || mPendingBattle is not { } config)
        {
            return;
        }
        UICursorManager.ShowExclusiveLoadingGear(false);
        if (inEvent == ResourceLoadEvent.ERROR)
        {
            RetryDialog.Ask(LoadBattleScene, goBack: () => mPendingBattle = null);
            return;
        }
        mPendingBattle = null;
        if (Pay())
        {
            StartFriendCooldown(config._AdditionalMember);
            OnBattleBegins();
            pStateManager.SetState(HubState.BATTLE, pSelectedLevelInfo, config);
        }
    }

    private void CancelPendingBattle()
    {
        if (mPendingBattle is not null)
        {
            mPendingBattle = null;
            UICursorManager.ShowExclusiveLoadingGear(false);
        }
    }

    /// <summary>Starts the cooldown of the ally if it is a friend's creature.</summary>
    private static void StartFriendCooldown(CharacterData? ally)
    {
        string friendID = DataManager.GetPairDataAttribute(ally?.pCharacterItemData?.UserItemAttributes, DataManager.PLAYERLASTPLAYED, "");
        if (friendID.Length > 0)
        {
            DateTime end = ServerTime.pCurrentTime.AddSeconds(GameData.pInstance!._FriendAllyCharacterCoolDownInSeconds);
            BuddyManagerBrm.pInstance?.AddBuddyCooldownData(new BuddyCooldownData(friendID, end), inSave: true);
        }
    }

    /// <summary>Returns the suggested player who owns the ally, or null. The text comes from another player, so it may be unreadable.</summary>
    private static SuggestFriendListResult? ReadSuggestedFriend(CharacterData? ally) => SavedRecord.Parse<SuggestFriendListResult>(
        DataManager.GetPairDataAttribute(ally?.pCharacterItemData?.UserItemAttributes, DataManager.SUGGESTED_FRIEND, ""),
        DataManager.SUGGESTED_FRIEND,
        Options);
}
