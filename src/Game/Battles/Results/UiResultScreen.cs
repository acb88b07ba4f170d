using System.Linq;
using Brindlemoor.Battles;
using Veltrix.Achievement;
using Veltrix.Ui;

namespace Brindlemoor.Screens;

/// <summary>The end of a level: asks the services what it brings, then celebrates or consoles, and leads on.</summary>
public class UiResultScreen : UI
{
    public UiResultScreenWin _WinUi;
    public UiResultScreenLose _LoseUi;
    public Color _Backdrop = Color.Black;
    public LocaleString _LateText = new("Your rewards are still on their way. Shall we ask for them again? If you go back, they come later.");

    private AchievementReward[] mRewards = [];
    private bool mGameWon;
    private SelectedLevelInfo mSelectedLevelInfo = new();
    private List<PromoPackage> mNewOffers = [];

    /// <summary>Who stands for the party: its leader, or before there is one whoever fights in front.</summary>
    public static UserItemData? pHero => CharacterInventoryManager.pInstance != null && CharacterInventoryManager.pInstance.pLeaderInParty is { } leader ? leader
        : BattleManager.pInstance != null && BattleManager.pInstance.pBattleConfig._PartyMembers is [var first, ..] ? CommonInventoryData.pInstance.FindItem(first.pId)
        : null;

    /// <summary>The result is that of a skipped level.</summary>
    public static bool IsSkipTicketUsed { get; set; }

    /// <summary>The boxes that the level has dropped.</summary>
    public List<LootRarity> pLootRarityList { get; set; } = [];

    /// <summary>What the services have to hear; noted here for a level that nobody has noted before.</summary>
    public LevelReport? pReport { get; set; }

    /// <summary>Called once, when it is known what the level has dropped.</summary>
    public void Show(bool gameWon, SelectedLevelInfo levelInfo, bool isFirstAttempt)
    {
        mGameWon = gameWon;
        mSelectedLevelInfo = levelInfo;
        pReport ??= LevelReport.Begin(gameWon, levelInfo, isFirstAttempt, pLootRarityList);
        if (GameData.pIsFirstBattleDone && GameManager.pGameMode == GameMode.NORMAL && levelInfo._Land != null)
        {
            mNewOffers = DailyBonusAndPromo.pInstance?.StartOffers(levelInfo) ?? [];
        }
        pVisible = false;
        SetExclusive(_Backdrop);
        AskForRewards();
    }

    public void ApplyRewardsCallback(string serviceType, ServiceEvent serviceEvent, float progress, object? result, object? userData) =>
        OnRewards(serviceEvent, result, "", "");

    public void SetAchievementCallback(string serviceType, ServiceEvent serviceEvent, float progress, object? result, object? userData) =>
        OnRewards(serviceEvent, result, serviceType, "0");

    /// <summary>Whether the way out leads to the hub's main place: new players are led from there.</summary>
    public bool ForceLoadHub() => !GameData.pIsFirstBattleDone || GameManager.pGameMode != GameMode.NORMAL || mSelectedLevelInfo._Land == null
        || mSelectedLevelInfo is { pLandIndex: 0, pDifficultyIndex: 0, pLevelIndex: 0 or 1 or 2 };

    public void SetBossBattleAnalytics()
    {
        if (BossBattleManager.pInstance == null)
        {
            return;
        }
        BossBattleManager.pInstance.SetBossBattleAnalytics(mGameWon ? "WIN" : "LOSE");
        if (mGameWon)
        {
            BossBattleManager.pInstance.pAnalytic_dic = new Dictionary<string, object> { ["GEMS"] = SumOf(RewardType.VCash), ["COINS"] = SumOf(RewardType.Coins) };
        }

        int SumOf(int type) => mRewards.Where(reward => reward.PointTypeID == type).Sum(static reward => reward.Amount ?? 0);
    }

    protected override void OnDestroyed()
    {
        base.OnDestroyed();
        pReport?.CatchUp();
    }

    private void AskForRewards()
    {
        UICursorManager.ShowExclusiveLoadingGear(true);
        pReport!.AskForRewards(GameManager.pGameMode == GameMode.SOLO_TITAN ? SetAchievementCallback : ApplyRewardsCallback);
    }

    private void OnRewards(ServiceEvent serviceEvent, object? answer, string module, string playerLevel)
    {
        if (!serviceEvent.IsFinal())
        {
            return;
        }
        if (this == null)
        {
            LevelReport.CountLater(serviceEvent, answer);
            return;
        }
        UICursorManager.ShowExclusiveLoadingGear(false);
        if (serviceEvent == ServiceEvent.ERROR)
        {
            RetryDialog.Ask(AskForRewards, GoOnWithoutRewards, _LateText);
            return;
        }
        mRewards = LevelReport.RewardsIn(answer);
        GameUtilities.AddRewards(mRewards, inUseRewardManager: false, inImmediateShow: true, module, playerLevel);
        pVisible = true;
        if (GameManager.pGameMode == GameMode.SOLO_TITAN)
        {
            SetBossBattleAnalytics();
        }
        (int coins, int gems) = (AmountOf(RewardType.Coins), AmountOf(RewardType.VCash));
        if (!mGameWon)
        {
            ShowDefeat(coins, gems);
            return;
        }
        if (!GameData.pIsFirstBattleDone && LevelFUEManager.pInstance != null)
        {
            (coins, gems) = (LevelFUEManager.pInstance._RewardedCoins, LevelFUEManager.pInstance._RewardedGems);
        }
        _WinUi.mRewards = mRewards;
        _WinUi.SetXPReward(coins, gems, AmountOf(RewardType.Points));
        _WinUi.Load(mSelectedLevelInfo, pLootRarityList);

        int AmountOf(int type) => mRewards.LastOrDefault(reward => reward.PointTypeID == type)?.Amount ?? 0;
    }

    /// <summary>The rewards stay noted and come later. A victory is recorded all the same; a defeated party can still be revived.</summary>
    private void GoOnWithoutRewards()
    {
        if (mGameWon)
        {
            _WinUi.Leave(mSelectedLevelInfo);
        }
        else
        {
            pVisible = true;
            ShowDefeat(0, 0);
        }
    }

    private void ShowDefeat(int coins, int gems)
    {
        int revival = GameManager.pInstance == null ? 0 : GameManager.pInstance.GetReviveItemID();
        if (revival == 0 || GameManager.pGameMode == GameMode.SOLO_TITAN)
        {
            StateManager.pInstance!.SetState(HubState.MAIN);
            return;
        }
        _LoseUi.SetRewardsAndReviveID(coins, gems, revival);
        _LoseUi.pVisible = true;
        // A victory's offers are told of in the hub.
        if (mNewOffers is [var offer, ..])
        {
            UILimitedTimeSalePopup.LoadLimitedTimeSalePopup(offer);
        }
    }
}
