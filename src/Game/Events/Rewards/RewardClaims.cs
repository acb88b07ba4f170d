using System.Linq;
using System.Text.Json.Serialization;
using Brindlemoor.Screens;
using Veltrix.Ui;

namespace Brindlemoor.Events;

/// <summary>
/// Claims the rewards of missions, challenges and achievements. A claim also adds points to the large box and pauses the mission. The
/// device stores each claim until this is saved in the player's data, so that the next start can finish what a closed game left open.
/// </summary>
public static class RewardClaims
{
    private const string STORAGE_KEY_PREFIX = "fetchedRewards";

    /// <summary>Key of the list with the last claims that are already recorded in the player's data.</summary>
    private const string RECORDED_KEY = "countedrewards";

    /// <summary>Length of that list. Another device may have claimed some rewards since this one was last used.</summary>
    private const int MAX_RECORDED_REWARDS = 20;

    private static List<PendingClaim>? mPendingClaims;

    private static string pStorageKey => STORAGE_KEY_PREFIX + UserInfo.pInstance?.UserID;

    private static List<PendingClaim> pPendingClaims => mPendingClaims ??= EncryptedStorage.Read<List<PendingClaim>>(pStorageKey) ?? [];

    /// <summary>Claims the reward of a mission or challenge and shows it. If that fails, the reward can still be claimed later.</summary>
    public static void Claim(DailyMissionTask mission, Action? onClosed = null) =>
        Claim(
            mission._TaskData?._AchievementTaskGroupId ?? 0,
            mission._TaskData?._AchievementPoints ?? 0,
            MissionKey.Of(mission),
            onFetched: null,
            onClosed,
            (RewardLootBoxType.ACHIEVEMENT, RarityType.ANY));

    /// <param name="look">With <paramref name="rarity"/>, the chest in which the reward is shown.</param>
    public static void Claim(
        AchievementTitleInfo achievement, Action onFetched, RewardLootBoxType look = RewardLootBoxType.ACHIEVEMENT, RarityType rarity = RarityType.ANY) =>
        Claim(achievement._ID, achievement._LootBoxXp, mission: null, onFetched, onClosed: null, (look, rarity));

    /// <summary>Records rewards in the player's data that were claimed before the game was closed, but not recorded.</summary>
    public static void Resume()
    {
        if (UserInfo.pInstance is null
            || GamePairData.pPairData is not { } pairs
            || RedeemableAchievements.pRedeemableRewards is null
            || RewardManager.pInstance == null)
        {
            return;
        }
        string[] recorded = pairs.GetStringValue(RECORDED_KEY, "").Split(' ');
        int recordedCount = pPendingClaims.RemoveAll(claim => claim.Stage == Stage.Unrecorded
            && (recorded.Contains(claim.Name) || RedeemableAchievements.IsClaimable(claim.Info)));
        if (recordedCount > 0)
        {
            SavePendingClaims();
        }
        foreach (PendingClaim claim in pPendingClaims.FindAll(static claim => claim.Stage == Stage.Unrecorded && claim.Mission?.pIsKnown != false))
        {
            RecordInPlayerData(claim);
        }
    }

    /// <summary>Clears the loaded claims when the player leaves; they stay on the device.</summary>
    public static void Reset() => mPendingClaims = null;

    private static void Claim(
        int group, int points, MissionKey? mission, Action? onFetched, Action? onClosed, (RewardLootBoxType Look, RarityType Rarity) chest)
    {
        if (RedeemableAchievements.FindAchievementTask(group) is not { } task
            || RedeemableAchievements.FindClaimableReward(group)?._AchievementInfoID is not { } info)
        {
            onClosed?.Invoke();
            return;
        }
        var claim = new PendingClaim { Info = info, Points = points, Mission = mission, Name = RedeemableAchievements.GetRewardKey(info), Stage = Stage.Sent };
        pPendingClaims.RemoveAll(other => other.Info == info && other.Stage != Stage.Recorded);
        pPendingClaims.Add(claim);
        SavePendingClaims();
        UICursorManager.ShowExclusiveLoadingGear(true);
        RedeemableAchievements.RedeemReward(task, rewards =>
        {
            UICursorManager.ShowExclusiveLoadingGear(false);
            if (rewards.Length == 0)
            {
                if (RedeemableAchievements.IsClaimable(info) && !RedeemableAchievements.IsClaimUnconfirmed(info))
                {
                    // The server has refused the claim, so there is nothing to finish later.
                    pPendingClaims.Remove(claim);
                    SavePendingClaims();
                }
                RetryDialog.Ask(
                    () => Claim(group, points, mission, onFetched, onClosed, chest), onClosed ?? RetryDialog.JustClose, RetryDialog.RewardText);
                return;
            }
            // Between two scenes there is no RewardManager; then the next scene records the reward.
            claim.Stage = Stage.Unrecorded;
            Action? showPoints = RewardManager.pInstance == null ? null : RecordInPlayerData(claim);
            onFetched?.Invoke();
            UiRewardDisplay.ShowGranted(
                rewards,
                chest.Look,
                () =>
                {
                    showPoints?.Invoke();
                    onClosed?.Invoke();
                },
                chest.Rarity);
        });
    }

    /// <summary>
    /// Records a claimed reward in the player's data: adds its points and marks the mission as claimed. Returns an action that shows
    /// the points gained.
    /// </summary>
    private static Action RecordInPlayerData(PendingClaim claim)
    {
        RewardManager rewards = RewardManager.pInstance!;
        DailyMissionTask? daily = null;
        if (claim.Mission?.Find() is { } mission)
        {
            if (rewards.pActiveMissions?._ActiveMissions.Contains(mission) == true)
            {
                daily = mission;
                // The time lies in the future if the clock was set back since.
                rewards.OnMissionRedeemed(mission, claim.Time < ServerTime.pCurrentTime ? claim.Time : ServerTime.pCurrentTime);
            }
            else
            {
                CrossOverEventManager.pInstance!.SetClaimedStatus(mission._TaskCode!);
            }
        }
        claim.Stage = Stage.Recorded;
        PendingClaim[] recorded = [.. pPendingClaims.Where(static other => other.Stage == Stage.Recorded)];
        GamePairData.pPairData?.SetValue(
            RECORDED_KEY,
            string.Join(' ', GamePairData.pPairData.GetStringValue(RECORDED_KEY, "").Split(' ').Append(claim.Name).TakeLast(MAX_RECORDED_REWARDS)));
        // The points are saved together with the name above, so that they can't be added twice.
        Action showPoints = daily is null ? rewards.AddParentLootBoxPoints(claim.Points) : rewards.OnClaimDailyTask(daily);
        PairData.SaveAll(isSaved =>
        {
            if (isSaved)
            {
                pPendingClaims.RemoveAll(recorded.Contains);
                SavePendingClaims();
            }
        });
        return showPoints;
    }

    private static void SavePendingClaims() => EncryptedStorage.WriteList(pStorageKey, pPendingClaims);

    private enum Stage
    {
        /// <summary>The server has given the reward, but the player's data doesn't record it yet. Claims loaded from the device begin here.</summary>
        Unrecorded,
        /// <summary>The claim was sent, and there is no response yet.</summary>
        Sent,
        /// <summary>Recorded in the player's data, which isn't saved yet.</summary>
        Recorded,
    }

    private sealed class PendingClaim
    {
        /// <summary>Achievement info id with which the reward is claimed.</summary>
        public int Info { get; init; }

        public int Points { get; init; }

        public MissionKey? Mission { get; init; }

        /// <summary>Identifies the reward in the list of recorded claims.</summary>
        public string Name { get; init; } = "";

        /// <summary>Time of the claim, when the mission's pause begins.</summary>
        public DateTime Time { get; init; } = ServerTime.pCurrentTime;

        [JsonIgnore]
        public Stage Stage { get; set; }
    }
}
