using System.Text.Json;
using Brindlemoor.Battles;
using Brindlemoor.Creatures;
using Brindlemoor.Screens;
using Veltrix.Ui;

namespace Brindlemoor.GameFlow;

/// <summary>The last look at the party; from here the player goes into battle. What that costs is taken when the battle can begin.</summary>
public abstract class BeforeBattleState : BaseStateLogic
{
    private const string BATTLE_SCENE = "Gameplay";

    private static readonly JsonSerializerOptions Options = new() { IncludeFields = true };

    /// <summary>What the player wants to begin, while its scene is being fetched.</summary>
    private BattleConfig? mAwaitedBattle;

    protected SelectedLevelInfo pSelectedLevelInfo { get; private set; } = new();

    public override void Initialize(List<object?> stateParams)
    {
        base.Initialize(stateParams);
        pStateManager.ShowTopHud(true);
        pSelectedLevelInfo = StateManager.FindParam<SelectedLevelInfo>()!;
    }

    public override void DeInitialize()
    {
        StopWaiting();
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
    });

    protected virtual void OnScreenLoaded(UiPreBattle screen)
    {
    }

    protected abstract void OnBackClicked();

    protected virtual void OnBattleClicked(CharacterData? ally, List<PowerUp> powerUps) => EnterBattle(ally, powerUps);

    /// <summary>Takes the party in hand into battle, as soon as its scene is there.</summary>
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
        if (CanPay() && mAwaitedBattle is null)
        {
            mAwaitedBattle = config;
            FetchScene();
        }
    }

    /// <summary>Whether the player has what the battle costs; whoever has not is told where to get it.</summary>
    protected abstract bool CanPay();

    /// <summary>Takes what the battle costs. Without it the battle does not begin.</summary>
    protected abstract bool Pay();

    /// <summary>The battle is paid for and begins now.</summary>
    protected abstract void OnBattleBegins();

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
        if (!inEvent.IsFinal() || this == null || mAwaitedBattle is not { } config)
        {
            return;
        }
        UICursorManager.ShowExclusiveLoadingGear(false);
        if (inEvent == ResourceLoadEvent.ERROR)
        {
            RetryDialog.Ask(FetchScene, goBack: () => mAwaitedBattle = null);
            return;
        }
        mAwaitedBattle = null;
        if (Pay())
        {
            LetFriendRest(config._AdditionalMember);
            OnBattleBegins();
            pStateManager.SetState(HubState.BATTLE, pSelectedLevelInfo, config);
        }
    }

    private void StopWaiting()
    {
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
        if (friend.Length > 0)
        {
            DateTime end = ServerTime.pCurrentTime.AddSeconds(GameData.pInstance!._FriendAllyCharacterCoolDownInSeconds);
            BuddyManagerBrm.pInstance?.AddBuddyCooldownData(new BuddyCooldownData(friend, end), inSave: true);
        }
    }

    /// <summary>The text stems from another player: one that can't be read counts as none.</summary>
    private static SuggestFriendListResult? ReadSuggestedFriend(CharacterData? ally) => SavedRecord.Parse<SuggestFriendListResult>(
        DataManager.GetPairDataAttribute(ally?.pCharacterItemData?.UserItemAttributes, DataManager.SUGGESTED_FRIEND, ""), DataManager.SUGGESTED_FRIEND, Options);
}
