using System.Linq;
using System.Text.Json.Serialization;
using Brindlemoor.Screens;
using Veltrix.Ui;

namespace Brindlemoor.Events;

/// <summary>
/// Fetches what waits for a mission, a challenge or an achievement. It brings more than the services give: points for the large
/// box, and the mission rests. The device notes it until the player's data tell of that, so that the next start makes up for
/// what a closed game left open.
/// </summary>
public static class FetchedReward
{
    private const string NOTE = "fetchedRewards";

    /// <summary>The names of the last rewards that are counted in the player's data.</summary>
    private const string COUNTED_KEY = "countedrewards";

    /// <summary>Another device may have fetched some since this one was used.</summary>
    private const int MOST_COUNTED = 20;

    private static List<Note>? mNotes;

    private static string pNote => NOTE + UserInfo.pInstance?.UserID;

    private static List<Note> pNotes => mNotes ??= KeptNote.Read<List<Note>>(pNote) ?? [];

    /// <summary>Fetches the reward of a mission or a challenge, and shows it. One that can't be fetched still waits.</summary>
    public static void Fetch(DailyMissionTask mission, Action? onClosed = null) =>
        Fetch(mission._TaskData?._AchievementTaskGroupId ?? 0, mission._TaskData?._AchievementPoints ?? 0, MissionKey.Of(mission), onFetched: null, onClosed);

    public static void Fetch(AchievementTitleInfo achievement, Action onFetched) => Fetch(achievement._ID, achievement._LootBoxXp, mission: null, onFetched, onClosed: null);

    /// <summary>Counts what an earlier game has fetched without noting it in the player's data.</summary>
    public static void Resume()
    {
        if (UserInfo.pInstance is null || GamePairData.pPairData is not { } pairs || RedeemableAchievements.pRedeemableRewards is null || RewardManager.pInstance == null)
        {
            return;
        }
        string[] counted = pairs.GetStringValue(COUNTED_KEY, "").Split(' ');
        if (pNotes.RemoveAll(note => note.Stage == Stage.Left && (counted.Contains(note.Name) || RedeemableAchievements.IsWaiting(note.Info))) > 0)
        {
            Write();
        }
        foreach (Note note in pNotes.FindAll(static note => note.Stage == Stage.Left && note.Mission?.pIsKnown != false))
        {
            Count(note);
        }
    }

    /// <summary>Forgets the player; the note stays on the device.</summary>
    public static void Reset() => mNotes = null;

    private static void Fetch(int group, int points, MissionKey? mission, Action? onFetched, Action? onClosed)
    {
        if (RedeemableAchievements.FindAchievementTask(group) is not { } task || RedeemableAchievements.FindWaitingReward(group)?._AchievementInfoID is not { } info)
        {
            onClosed?.Invoke();
            return;
        }
        var note = new Note { Info = info, Points = points, Mission = mission, Name = RedeemableAchievements.NameReward(info), Stage = Stage.Asked };
        pNotes.RemoveAll(other => other.Info == info && other.Stage != Stage.Counted);
        pNotes.Add(note);
        Write();
        UICursorManager.ShowExclusiveLoadingGear(true);
        RedeemableAchievements.RedeemReward(task, rewards =>
        {
            UICursorManager.ShowExclusiveLoadingGear(false);
            if (rewards.Length == 0)
            {
                if (RedeemableAchievements.IsWaiting(info) && !RedeemableAchievements.IsUnanswered(info))
                {
                    // The services have refused it, so there is nothing to make up for.
                    pNotes.Remove(note);
                    Write();
                }
                RetryDialog.Ask(() => Fetch(group, points, mission, onFetched, onClosed), onClosed ?? (static () => { }), RetryDialog.RewardText);
                return;
            }
            // Between two scenes nobody counts it; the next one does.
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

    /// <summary>Gives what lets the points be seen.</summary>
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
        GamePairData.pPairData?.SetValue(COUNTED_KEY, string.Join(' ', GamePairData.pPairData.GetStringValue(COUNTED_KEY, "").Split(' ').Append(note.Name).TakeLast(MOST_COUNTED)));
        // These two are saved together.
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

    private static void Write() => KeptNote.WriteList(pNote, pNotes);

    private enum Stage
    {
        /// <summary>An earlier game has asked for it.</summary>
        Left,
        Asked,
        Counted,
    }

    private sealed class Note
    {
        /// <summary>By it the services give the reward.</summary>
        public int Info { get; init; }

        public int Points { get; init; }

        public MissionKey? Mission { get; init; }

        public string Name { get; init; } = "";

        [JsonIgnore]
        public Stage Stage { get; set; }
    }
}
