using System.Linq;
using Brindlemoor.Battles;
using Veltrix.Achievement;
using Veltrix.Ui;

namespace Brindlemoor.Screens;

/// <summary>The screen at the end of a level. It requests the rewards, shows victory or defeat, and leads back to the hub or to another level.</summary>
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

    /// <summary>Character that represents the party: its leader, or the first party member if there is no leader yet.</summary>
    public static UserItemData? pHero =>
        CharacterInventoryManager.pInstance != null && CharacterInventoryManager.pInstance.pLeaderInParty is { } leader ? leader
            : BattleManager.pInstance != null && BattleManager.pInstance.pBattleConfig._PartyMembers is [var first, ..]
                ? CommonInventoryData.pInstance.FindItem(first.pId)
            : null;

    /// <summary>Whether the result is that of a skipped level.</summary>
    public static bool IsSkipTicketUsed { get; set; }

    /// <summary>Boxes that were found in the level.</summary>
    public List<LootRarity> pLootRarityList { get; set; } = [];

    /// <summary>Report of the level for the server; created by <see cref="Show"/> if it is null.</summary>
    public LevelReport? pReport { get; set; }

    /// <summary>Shows the result. Set <see cref="pLootRarityList"/> before; call this only once.</summary>
    public void Show(bool gameWon, SelectedLevelInfo levelInfo, bool isFirstAttempt)
    {
        mGameWon = gameWon;
        mSelectedLevelInfo = levelInfo;
        pReport ??= LevelReport.Create(gameWon, levelInfo, isFirstAttempt, pLootRarityList);
        if (GameData.pIsFirstBattleDone && GameManager.pGameMode == GameMode.NORMAL && levelInfo._Land != null)
        {
            mNewOffers = DailyBonusAndPromo.pInstance?.StartOffers(levelInfo) ?? [];
        }
        pVisible = false;
        SetExclusive(_Backdrop);
        RequestRewards();
    }

    public void ApplyRewardsCallback(string serviceType, ServiceEvent serviceEvent, float progress, object? result, object? userData) =>
        OnRewardsReceived(serviceEvent, result, "", "");

    public void SetAchievementCallback(string serviceType, ServiceEvent serviceEvent, float progress, object? result, object? userData) =>
        OnRewardsReceived(serviceEvent, result, serviceType, "0");

    /// <summary>Whether the player must return to the main hub instead of the level selection. New players continue from there.</summary>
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
            BossBattleManager.pInstance.pAnalytic_dic = new Dictionary<string, object>
            {
                ["GEMS"] = SumRewards(RewardType.VCash),
                ["COINS"] = SumRewards(RewardType.Coins),
            };
        }

        int SumRewards(int type) => mRewards.Where(reward => reward.PointTypeID == type).Sum(static reward => reward.Amount ?? 0);
    }

    protected override void OnDestroyed()
    {
        base.OnDestroyed();
        pReport?.ContinueWithoutScreen();
    }

    private void RequestRewards()
    {
        UICursorManager.ShowExclusiveLoadingGear(true);
        pReport!.RequestRewards(GameManager.pGameMode == GameMode.SOLO_TITAN ? SetAchievementCallback : ApplyRewardsCallback);
    }

    private void OnRewardsReceived(ServiceEvent serviceEvent, object? response, string module, string playerLevel)
    {
        if (!serviceEvent.IsFinal())
        {
            return;
        }
        if (this == null)
        {
            LevelReport.ApplyLateRewards(serviceEvent, response);
            return;
        }
        UICursorManager.ShowExclusiveLoadingGear(false);
        if (serviceEvent == ServiceEvent.ERROR)
        {
            RetryDialog.Ask(RequestRewards, ContinueWithoutRewards, _LateText);
            return;
        }
        mRewards = LevelReport.GetRewards(response);
        GameUtilities.AddRewards(mRewards, inUseRewardManager: false, inImmediateShow: true, module, playerLevel);
        pVisible = true;
        if (GameManager.pGameMode == GameMode.SOLO_TITAN)
        {
            SetBossBattleAnalytics();
        }
        (int coins, int gems) = (GetRewardAmount(RewardType.Coins), GetRewardAmount(RewardType.VCash));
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
        _WinUi.SetXPReward(coins, gems, GetRewardAmount(RewardType.Points));
        _WinUi.Load(mSelectedLevelInfo, pLootRarityList);

        int GetRewardAmount(int type) => mRewards.LastOrDefault(reward => reward.PointTypeID == type)?.Amount ?? 0;
    }

    /// <summary>Continues without the rewards, which are given later. A victory is recorded anyway, and a defeated party can still be revived.</summary>
    private void ContinueWithoutRewards()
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
        int reviveItemID = GameManager.pInstance == null ? 0 : GameManager.pInstance.GetReviveItemID();
        if (reviveItemID == 0 || GameManager.pGameMode == GameMode.SOLO_TITAN)
        {
            StateManager.pInstance!.SetState(HubState.MAIN);
            return;
        }
        _LoseUi.SetRewardsAndReviveID(coins, gems, reviveItemID);
        _LoseUi.pVisible = true;
        // After a victory, the hub shows the offers.
        if (mNewOffers is [var offer, ..])
        {
            UILimitedTimeSalePopup.LoadLimitedTimeSalePopup(offer);
        }
    }
}
