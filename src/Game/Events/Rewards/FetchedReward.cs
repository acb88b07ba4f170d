using System.Linq;
using System.Text.Json.Serialization;
using Brindlemoor.Screens;
using Veltrix.Ui;

namespace Brindlemoor.Events;

/// <summary>
/// Claims the rewards of missions, challenges and achievements. A claim also adds points to the large box and pauses the mission. The
/// device keeps a note until the player's data records that, so that the next start can finish what a closed game left open.
/// </summary>
public static class FetchedReward
{
    private const string STORAGE_KEY_PREFIX = "fetchedRewards";

    /// <summary>Key of the list with the last rewards that are already counted in the player's data.</summary>
    private const string COUNTED_KEY = "countedrewards";

    /// <summary>Length of that list. Another device may have claimed some rewards since this one was last used.</summary>
    private const int MAX_COUNTED_REWARDS = 20;

    private static List<Note>? mNotes;

    private static string pStorageKey => STORAGE_KEY_PREFIX + UserInfo.pInstance?.UserID;

    private static List<Note> pNotes => mNotes ??= EncryptedStorage.Read<List<Note>>(pStorageKey) ?? [];

    /// <summary>Claims the reward of a mission or challenge and shows it. If that fails, the reward can still be claimed later.</summary>
    public static void Claim(DailyMissionTask mission, Action? onClosed = null) =>
        Claim(mission._TaskData?._AchievementTaskGroupId ?? 0, mission._TaskData?._AchievementPoints ?? 0, MissionKey.Of(mission), onFetched: null, onClosed);

    public static void Claim(AchievementTitleInfo achievement, Action onFetched) => Claim(achievement._ID, achievement._LootBoxXp, mission: null, onFetched, onClosed: null);

    /// <summary>Counts rewards that an earlier game claimed without recording them in the player's data.</summary>
    public static void Resume()
    {
        if (UserInfo.pInstance is null || GamePairData.pPairData is not { } pairs || RedeemableAchievements.pRedeemableRewards is null || RewardManager.pInstance == null)
        {
            return;
        }
        string[] counted = pairs.GetStringValue(COUNTED_KEY, "").Split(' ');
        if (pNotes.RemoveAll(note => note.Stage == Stage.Left && (counted.Contains(note.Name) || RedeemableAchievements.IsClaimable(note.Info))) > 0)
        {
            Write();
        }
        foreach (Note note in pNotes.FindAll(static note => note.Stage == Stage.Left && note.Mission?.pIsKnown != false))
        {
            Count(note);
        }
    }

    /// <summary>Clears the loaded notes when the player leaves; they stay on the device.</summary>
    public static void Reset() => mNotes = null;

    private static void Claim(int group, int points, MissionKey? mission, Action? onFetched, Action? onClosed)
    {
        if (RedeemableAchievements.FindAchievementTask(group) is not { } task || RedeemableAchievements.FindClaimableReward(group)?._AchievementInfoID is not { } info)
        {
            onClosed?.Invoke();
            return;
        }
        var note = new Note { Info = info, Points = points, Mission = mission, Name = RedeemableAchievements.GetRewardKey(info), Stage = Stage.Asked };
        pNotes.RemoveAll(other => other.Info == info && other.Stage != Stage.Counted);
        pNotes.Add(note);
        Write();
        UICursorManager.ShowExclusiveLoadingGear(true);
        RedeemableAchievements.RedeemReward(task, rewards =>
        {
            UICursorManager.ShowExclusiveLoadingGear(false);
            if (rewards.Length == 0)
            {
                if (RedeemableAchievements.IsClaimable(info) && !RedeemableAchievements.IsClaimUnconfirmed(info))
                {
                    // The server has refused the claim, so there is nothing to finish later.
                    pNotes.Remove(note);
                    Write();
                }
                RetryDialog.Ask(() => Claim(group, points, mission, onFetched, onClosed), onClosed ?? (static () => { }), RetryDialog.RewardText);
                return;
            }
            // Between two scenes there is no RewardManager; the next scene counts the reward.
            note.Stage = Stage.Left;
            Action? showPoints = RewardManager.pInstance == null ? null : Count(note);
            onFetched?.Invoke();
            UiRewardDisplay.ShowGranted(rewards, RewardLootBoxType.ACHIEVEMENT, () =>
            {
                showPoints?.Invoke();
                onClosed?.Invoke();
            });
        });
    }

    /// <summary>Counts a claimed reward in the player's data. Returns an action that shows the points gained.</summary>
    private static Action Count(Note note)
    {
        RewardManager rewards = RewardManager.pInstance!;
        DailyMissionTask? daily = null;
        if (note.Mission?.Find() is { } mission)
        {
            if (rewards.pActiveMissions?._ActiveMissions.Contains(mission) == true)
            {
                daily = mission;
                rewards.OnMissionRedeemed(mission);
            }
            else
            {
                CrossOverEventManager.pInstance!.SetClaimedStatus(mission._TaskCode!);
            }
        }
        note.Stage = Stage.Counted;
        Note[] counted = [.. pNotes.Where(static other => other.Stage == Stage.Counted)];
        GamePairData.pPairData?.SetValue(COUNTED_KEY, string.Join(' ', GamePairData.pPairData.GetStringValue(COUNTED_KEY, "").Split(' ').Append(note.Name).TakeLast(MAX_COUNTED_REWARDS)));
        // The points are saved together with the name above, so that the reward can't be counted twice.
        Action showPoints = daily is null ? rewards.AddParentLootBoxPoints(note.Points) : rewards.OnClaimDailyTask(daily);
        PairData.SaveAll(isSaved =>
        {
            if (isSaved)
            {
                pNotes.RemoveAll(counted.Contains);
                Write();
            }
        });
        return showPoints;
    }

    private static void Write() => EncryptedStorage.WriteList(pStorageKey, pNotes);

    private enum Stage
    {
        /// <summary>Claimed but not counted yet. Notes loaded from the device begin with this stage.</summary>
        Left,
        Asked,
        Counted,
    }

    private sealed class Note
    {
        /// <summary>Achievement info id with which the reward is claimed.</summary>
        public int Info { get; init; }

        public int Points { get; init; }

        public MissionKey? Mission { get; init; }

        public string Name { get; init; } = "";

        [JsonIgnore]
        public Stage Stage { get; set; }
    }
}
