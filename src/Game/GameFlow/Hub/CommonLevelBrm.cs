/*
 * Starts the game's data managers for a scene, waits until they and some scene objects are ready,
 * and then lets play begin. StartManagers sets the loading going, InitProgress names what must
 * report ready, and OnReady raises OnLevelReady, on which SceneTransitionState enters its wanted
 * state. Where there is a StateManager, the level also follows its changes of state: they restart
 * the notices, and reaching MAIN begins them. That subscription ends in OnNoticesEnded or when the
 * level is destroyed.
 */
using Brindlemoor.Characters;
using Brindlemoor.Creatures;
using Brindlemoor.Events;
using Brindlemoor.Items;
using Brindlemoor.SceneObjects;

namespace Brindlemoor.GameFlow;

/// <summary>Opens a scene of the game; in the hub it offers the notices each time the player comes to the main place.</summary>
public class CommonLevelBrm : LevelController
{
    /// <summary>
    /// PreBattleState preloads the scene under the same name, so the two constants must agree.
    /// </summary>
    private const string BATTLE_SCENE = "Gameplay";

    /// <summary>Objects that the scene waits for as well.</summary>
    public List<ObjectStatus?> _CheckReadyStatusList = [];

    /// <summary>Raised with the scene's name, once, when the scene is ready.</summary>
    public static event Action<string>? OnLevelReady;

    protected override void StartManagers()
    {
        // Static methods are assigned here, not added: a further scene replaces them with the same
        // ones, and no level is kept alive through them.
        GameUtilities.ForgetGameData = ForgetPlayer;
        GameUtilities.EndGame = DestroyManagers;
        ProductConfig.Init();
        UserState.Init();
        GamePairData.Init();
        PlayerPairData.Init();
        Money.Init();
        CommonInventoryData.Init();
        ServerTime.Init(false);
        LocaleData.Init();
        GameDataConfig.Init();
        RedeemableAchievements.GetAchievements();
        UserRankData.Init();
        AvatarDataBrm.Init();
        BuddyManagerBrm.Init();
        GameData.Init();
        DailyBonusAndPromo.Init();
        RateTheGame.Init();
    }

    /// <summary>
    /// Passes tests instead of values, so that readiness can be asked for again later. UserInfo,
    /// CharacterInventoryManager and UserMessage are waited for too, though StartManagers does not
    /// start them.
    /// </summary>
    protected override void InitProgress()
    {
        foreach (ObjectStatus? status in _CheckReadyStatusList)
        {
            // The list may hold empty entries, which would throw when asked for their name.
            if (status != null)
            {
                AddTask(status.Name, () => status.pIsReady);
            }
        }
        AddTask("ProductConfig", () => ProductConfig.pIsReady);
        AddTask("UserState", () => UserState.pIsReady);
        AddTask("GameDataState", () => GamePairData.pIsReady);
        AddTask("SharedGameState", () => PlayerPairData.pIsReady);
        AddTask("UserInfo", () => UserInfo.pIsReady);
        AddTask("Money", () => Money.pIsReady);
        AddTask("CommonInventoryData", () => CommonInventoryData.pIsReady);
        AddTask("ServerTime", () => ServerTime.pIsReady);
        AddTask("LocaleData", () => LocaleData.pIsReady);
        AddTask("GameDataConfig", () => GameDataConfig.pIsReady);
        AddTask("RedeemableAchievements", () => RedeemableAchievements.pIsReady);
        AddTask("UserRankData", () => UserRankData.pIsReady);
        AddTask("AvatarDataBrm", () => AvatarDataBrm.pIsReady);
        AddTask("BuddyManagerBrm", () => BuddyManagerBrm.pIsReady);
        AddTask("GameData", () => GameData.pIsReady);
        AddTask("DailyBonusAndPromo", () => DailyBonusAndPromo.pIsReady);
        AddTask("RateTheGame", () => RateTheGame.pIsReady);
        AddTask("InventoryManager", () => CharacterInventoryManager.pIsReady);
        AddTask("UserMessages", () => UserMessage.pIsReady);
    }

    protected override void OnStarted()
    {
        base.OnStarted();
        if (StateManager.pInstance != null)
        {
            StateManager.pInstance.OnStateChanged += OnStateChanged;
        }
    }

    protected override void OnDestroyed()
    {
        base.OnDestroyed();
        StopListening();
    }

    protected override void OnReady()
    {
        RewardRegistration();
        ActivateObjects();
        SaveScene();
        // Listeners run inside this call, so a state that one of them sets is requested before the
        // load screen can go.
        OnLevelReady?.Invoke(ResourceManager.pCurrentLevel);
        // In Gameplay the load screen goes at once. Elsewhere it stays if the StateManager has an
        // FTUE state and that tutorial is not complete yet.
        if (ResourceManager.pCurrentLevel == BATTLE_SCENE || !IsFirstBattleNext())
        {
            ResourceManager.DestroyLoadScreen();
        }
    }

    protected override bool BeginNotice(SceneObject entry)
    {
        if (!entry.TryGet(out UserNotifyBrm? notice))
        {
            return false;
        }
        notice.OnWaitBegin(Owner);
        return true;
    }

    protected override void OnNoticesEnded()
    {
        if (pHasListeners)
        {
            StopListening();
        }
    }

    /// <summary>A player who has just registered is rewarded in the first scene.</summary>
    private static void RewardRegistration()
    {
        if (LoginManager.pInstance == null || !LoginManager.pInstance.pAchievementOnRegister)
        {
            return;
        }
        // Cleared before the award, so that the next scene does not give it a second time.
        LoginManager.pInstance.pAchievementOnRegister = false;
        if (AchievementManager.pInstance != null)
        {
            AchievementManager.pInstance.SetAchievement(AchievementType.REGISTER);
        }
    }

    /// <summary>The scripted first battle of a new player opens the curtain itself.</summary>
    private static bool IsFirstBattleNext() =>
        StateManager.pInstance != null && StateManager.pInstance._States.Exists(entry => entry._State == HubState.FTUE)
        && !UserState.TutorialComplete(GameData.pInstance!._LevelFTUEKey);

    private void OnStateChanged(HubState state, List<object?> parameters)
    {
        // Leaving the main place restarts the notices as well, but only reaching it begins them:
        // MAIN to STORE does the first, STORE to MAIN does both.
        RestartNotices();
        if (state == HubState.MAIN)
        {
            OnWaitBegin();
        }
    }

    private void StopListening()
    {
        if (StateManager.pInstance != null)
        {
            StateManager.pInstance.OnStateChanged -= OnStateChanged;
        }
    }

    private static void ForgetPlayer()
    {
        DailyBonusAndPromo.Reset();
        StoreLoader.Reset();
    }

    private static void DestroyManagers()
    {
        CharacterInventoryManager.DestroyInstance();
        StateManager.DestroyInstance();
    }
}
