using System.Globalization;

namespace Brindlemoor.Events;

// The daily chest. Its steps become available one after another, each some time after the previous one was claimed. After the last
// one, they start again from the first.
public partial class RewardManager
{
    private const string DAILY_REWARD_INDEX_KEY = "drindex";
    private const string DAILY_REWARD_COOLDOWN_TIMER_KEY = "drcooldown";
    private const string DAILY_REWARD_GLOBAL_REFRESHTIMER_KEY = "drg_refreshtimer";

    private DateTime mGlobalDLCooldownTimer = DateTime.UnixEpoch;
    private DateTime mDLCooldownTimer = DateTime.UnixEpoch;
    private long mLastSecond;

    /// <summary>Raised with the index of a step that can be claimed now.</summary>
    public event Action<int>? OnDailyRewardReady;

    /// <summary>Raised with the index of a claimed step, just before its box opens.</summary>
    public event Action<int>? OnDailyRewardClaimed;

    /// <summary>Raised each second with the seconds until the steps start again from the first.</summary>
    public event Action<double>? OnLootBoxCooldown;

    /// <summary>Raised each second with the seconds until the next step.</summary>
    public event Action<double>? OnDailyRewardCooldown;

    /// <summary>Whether the player has to wait, for the next step or for the restart.</summary>
    public bool pIsOnCooldown { get; private set; }

    private static List<DailyRewardLootBoxDetails> pSteps => DataManager.pInstance._DailyRewardLootBoxDetails;

    /// <summary>Whether the player has to wait for the next step.</summary>
    public bool IsRewardOnCooldown() => mDLCooldownTimer > ServerTime.pCurrentTime;

    /// <summary>Whether the player has to wait until the steps start again from the first.</summary>
    public bool IsDailyRewardOnCooldown() => mGlobalDLCooldownTimer > ServerTime.pCurrentTime;

    /// <summary>Returns the index of the next step, or the number of steps after the last one.</summary>
    public static int GetDailyRewardIndex() => GamePairData.pPairData?.GetIntValue(DAILY_REWARD_INDEX_KEY, 0) ?? 0;

    /// <summary>Updates the waiting times, and starts again from the first step if it is time.</summary>
    public void GetDailyRewardCooldown()
    {
        if (GamePairData.pPairData is not { } pairs)
        {
            return;
        }
        ReadTimers();
        pIsOnCooldown = IsRewardOnCooldown() || IsDailyRewardOnCooldown();
        if (!IsDailyRewardOnCooldown() && pSteps.Count > 0 && GetDailyRewardIndex() >= pSteps.Count)
        {
            pairs.SetValue(DAILY_REWARD_INDEX_KEY, "0");
        }
    }

    /// <summary>Records that the player has got a step's box, and shows its contents.</summary>
    public void OnDailyRewardRedeemedIndex(int index)
    {
        DailyRewardLootBoxDetails step = pSteps[index];
        Action showPoints = AdvanceStep(index);
        Screens.UiRewardDisplay.DisplayRewardDrop(
            display =>
            {
                display.OnOkButtonClicked += showPoints;
                display.AddLootBoxRewards(step._Id);
                display.SetLootBoxRarity(step._RarityType, Screens.RewardLootBoxType.DAILY_REWARD);
                display.RedeemAllRewards();
                OnDailyRewardClaimed?.Invoke(index);
            },
            container: null,
            allowSell: true,
            onGivenUp: showPoints);
    }

    /// <summary>Goes on to the next step, unless that was already done. Returns an action that shows the points gained.</summary>
    public Action AdvanceStep(int index)
    {
        if (index != GetDailyRewardIndex() || index >= pSteps.Count)
        {
            BoxClaims.FinishStepClaim();
            return static () => { };
        }
        if (index + 1 < pSteps.Count)
        {
            WriteTime(DAILY_REWARD_COOLDOWN_TIMER_KEY, ServerTime.pCurrentTime.AddSeconds(pSteps[index + 1]._RewarUnlockTimer));
        }
        else
        {
            WriteTime(DAILY_REWARD_GLOBAL_REFRESHTIMER_KEY, ServerTime.pCurrentTime.AddSeconds(DataManager.pInstance._DailyRewardLootBoxRefreshTime));
        }
        GamePairData.pPairData!.SetValue(DAILY_REWARD_INDEX_KEY, (index + 1).ToString(CultureInfo.InvariantCulture));
        GetDailyRewardCooldown();
        Action showPoints = AddParentLootBoxPoints(pSteps[index]._ParentLootBoxPoints);
        SaveMissionsData(true);
        BoxClaims.FinishStepClaim();
        return showPoints;
    }

    /// <summary>Changes the waiting time for the next step; for the developers' console.</summary>
    public void UpdateCoolDownTime(int minutes) => ShiftStoredTime(DAILY_REWARD_COOLDOWN_TIMER_KEY, minutes);

    /// <summary>Changes the waiting time until the steps start again; for the developers' console.</summary>
    public void UpdateDailRefreshTime(int minutes) => ShiftStoredTime(DAILY_REWARD_GLOBAL_REFRESHTIMER_KEY, minutes);

    /// <summary>Changes a stored end time. If the waiting time is over then, the next tick reports it.</summary>
    private void ShiftStoredTime(string key, int minutes)
    {
        WriteTime(key, ReadTime(key).AddMinutes(minutes));
        ReadTimers();
    }

    private void ReadTimers()
    {
        mGlobalDLCooldownTimer = ReadTime(DAILY_REWARD_GLOBAL_REFRESHTIMER_KEY);
        mDLCooldownTimer = ReadTime(DAILY_REWARD_COOLDOWN_TIMER_KEY);
    }

    private void TickChest()
    {
        if (!pIsOnCooldown || !ServerTime.IsUpdateDue(ref mLastSecond))
        {
            return;
        }
        if (IsDailyRewardOnCooldown())
        {
            OnLootBoxCooldown?.Invoke(ServerTime.GetSecondsLeft(mGlobalDLCooldownTimer));
        }
        if (IsRewardOnCooldown())
        {
            OnDailyRewardCooldown?.Invoke(ServerTime.GetSecondsLeft(mDLCooldownTimer));
        }
        else if (!IsDailyRewardOnCooldown())
        {
            GetDailyRewardCooldown();
            OnDailyRewardReady?.Invoke(GetDailyRewardIndex());
        }
    }
}
