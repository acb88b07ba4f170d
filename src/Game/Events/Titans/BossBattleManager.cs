using System.Linq;
using System.Text.Json;

namespace Brindlemoor.Events;

/// <summary>
/// Manages the titan events, which follow one another without end. It is kept when scenes change, so that a victory still counts on
/// the event's reward ladder if the event has ended during the fight. The leaderboard counts only victories before the end.
/// </summary>
public partial class BossBattleManager : Singleton<BossBattleManager>
{
    public const string SOLO_TITAN = "soloTitanEvent";
    public const string BOSS_EVENT_TOKEN_DATA = "bossEventTokenData";
    public const string SOLO_TITAN_EVENT_DATES = "sted";

    /// <summary>Identifies the event's scores in the high-score service.</summary>
    public int _GameID = 125;

    /// <summary>Minutes before the end of an event in which the player is warned when starting a fight.</summary>
    public int _EndThresholdTime = 15;

    private EventMap? mEventMap;
    private TitanRotation mRotation = new(DateTime.MinValue, 0, 0, 0);
    /// <summary>Whether the current event has to be determined when the player's data is loaded.</summary>
    private bool mHasToFindEvent = true;

    /// <summary>Raised when the player has joined an event.</summary>
    public static event Action? OnBossBattleEventStart;

    /// <summary>Raised when an event is over.</summary>
    public static event Action? OnBossBattleEventEnd;

    /// <summary>Raised when the player's progress has been loaded.</summary>
    public event Action? OnBossBattleProgressionReady;

    /// <summary>The current event, which may already have ended.</summary>
    public BossBattleEvent? pActiveBossBattleEvent { get; private set; }

    /// <summary>The event that the player last opened or joined.</summary>
    public BossBattleEvent? pParticipatedBossBattleEvent { get; private set; }

    public BossEventProgress pBossEventProgress { get; private set; } = new();

    public BossEventDates pParticipateBossBattleDates { get; set; } = new();

    public BossEventTokenData pBossEventTokenData { get; private set; } = new();

    /// <summary>Index of the highest tier that the ladder has already shown as reached.</summary>
    public int mLastClaimIndex { get; set; } = -1;

    public int pPlayTokensCost => mEventMap?._PlayTokensCost ?? 0;

    public int pEventFriendTokensCost => mEventMap?._FriendTokensCost ?? 0;

    public int pEventTokensCap => mEventMap?._TokensCap ?? 0;

    public int pEventMinimumTokensAtStart => mEventMap?._MinimumTokensAtEventStart ?? 0;

    public int pEventTokenReplenishTime => mEventMap?._TokenReplenishTime ?? 0;

    public string pEventDescription => mEventMap?._EventDescription.GetLocalizedString() ?? "";

    public string pEventStoryText => mEventMap?._EventStoryText._Text ?? "";

    /// <summary>Whether the current event is running. One that was chosen before the clock was set back may not have begun yet.</summary>
    public bool IsBossBattleEventActive() =>
        pActiveBossBattleEvent is { pStartDate: var start, pEndDate: var end }
            && ServerTime.pCurrentTime < end
            && !ServerTime.EndsTooLate((end - start).TotalSeconds, end);

    /// <summary>Whether the player has joined the current event. Earlier events with the same titan don't count.</summary>
    public bool IsParticipatedSoloTitanEventActive() =>
        pActiveBossBattleEvent is { } running
        && running._ID == pBossEventProgress.EventID
        && running.pStartDate == (pBossEventProgress.StartDate ?? pParticipateBossBattleDates._StartDate);

    /// <summary>Whether the player can still fight in the event that they joined; another one may have begun since.</summary>
    public bool CanFightTitan() => IsBossBattleEventActive() && IsParticipatedSoloTitanEventActive();

    /// <summary>Sets the current event. During a pause the previous one is kept.</summary>
    public void GetNewBossBattleEvent()
    {
        mHasToFindEvent = false;
        if (mRotation.GetTurn(ServerTime.pCurrentTime) is var (titan, start, end))
        {
            pActiveBossBattleEvent = new BossBattleEvent(titan, start, end);
        }
    }

    /// <summary>Returns the time until the current turn's titan comes; zero or negative if it is already there.</summary>
    public TimeSpan GetNextEventStartTime() => GetTurnStart() - ServerTime.pCurrentTime;

    /// <summary>Returns when the current turn's titan comes or has come. If there are no titans, returns the current time.</summary>
    private DateTime GetTurnStart() => mRotation.pIsValid ? mRotation.GetStart(ServerTime.pCurrentTime) : ServerTime.pCurrentTime;

    /// <summary>Returns the seconds until the current titan leaves or, during a pause, until the next one comes.</summary>
    public double GetSecondsToNextChange() =>
        IsBossBattleEventActive() ? pActiveBossBattleEvent!.pBossBattleEventTimeLeft : ServerTime.GetSecondsLeft(GetTurnStart());

    /// <summary>Updates the current event, and returns whether the player can still join it.</summary>
    public bool ShouldTriggerNewEvent()
    {
        if (!IsPlayerQualifiedForEvent() || CanFightTitan())
        {
            return false;
        }
        GetNewBossBattleEvent();
        return IsBossBattleEventActive();
    }

    /// <summary>Joins the current event and resets the player's progress.</summary>
    public void SetupNewSoloTitanEvent()
    {
        pBossEventProgress = new BossEventProgress();
        UpdateParticipatedBattleBossEvent(updateEventID: true);
        // The notice about the new titan shows this picture.
        ResourceManager.KeepInScene(GetBossBattleCoverImage());
        if (SoloTitanTokenManager.pInstance != null)
        {
            SoloTitanTokenManager.pInstance.UpdateSoloTitanEventTokens();
        }
        OnBossBattleEventStart?.Invoke();
    }

    /// <summary>Makes the current event the one in which the player takes part. <paramref name="updateEventID"/> says whether this is saved.</summary>
    public void UpdateParticipatedBattleBossEvent(bool updateEventID)
    {
        pParticipatedBossBattleEvent = pActiveBossBattleEvent;
        (pBossEventProgress.EventID, pBossEventProgress.StartDate) = (pActiveBossBattleEvent?._ID ?? -1, pActiveBossBattleEvent?.pStartDate);
        mLastClaimIndex = GetEventClaimTierIndex();
        if (updateEventID)
        {
            SaveSoloBossEventProgress(true);
        }
    }

    public void ClearBossBattleEvent()
    {
        pActiveBossBattleEvent = null;
        mHasToFindEvent = true;
        OnBossBattleEventEnd?.Invoke();
    }

    /// <summary>Whether the player has completed the level that is required for titan events.</summary>
    public bool IsPlayerQualifiedForEvent() =>
        mEventMap is { } map && PlayerProgress.GetPlayerProgress()?.HasCompletedLevel(map._EntryCriteria._Land, map._EntryCriteria._Level) == true;

    /// <summary>Returns a titan of the list; the first one if the list doesn't have this index.</summary>
    public BossData? GetBossData(int id) => mEventMap is not { _BossDataList: [var first, ..] list } ? null : id >= 0 && id < list.Count ? list[id] : first;

    public BossEvent? GetBossEventByID(int inID) => mEventMap?._Events.Find(entry => entry._ID == inID);

    /// <summary>Counts one more defeated titan.</summary>
    public void UpdateBossBattleKillCounts() => SetBossBattleKillCount(pBossEventProgress.KillCount + 1);

    /// <summary>Counts a victory that may be reported late. It counts only once, and not in the event of another titan.</summary>
    /// <param name="kills">Number of titans defeated in the event, including this one.</param>
    public void CountKill(int eventID, int kills)
    {
        if (eventID == pBossEventProgress.EventID && kills == pBossEventProgress.KillCount + 1)
        {
            UpdateBossBattleKillCounts();
        }
    }

    public void SetBossBattleKillCount(int inKillCount)
    {
        pBossEventProgress.KillCount = inKillCount;
        SaveSoloBossEventProgress(true);
    }

    public void SaveSoloBossEventProgress(bool inSave) => Write(SOLO_TITAN, pBossEventProgress, inSave);

    public void SaveBossEventTokenData(bool inSave) => Write(BOSS_EVENT_TOKEN_DATA, pBossEventTokenData, inSave);

    public void UpdateTokenData(int tokens, DateTime time)
    {
        (pBossEventTokenData.Tokens, pBossEventTokenData.NextFillTime) = (tokens, time);
        SaveBossEventTokenData(true);
    }

    protected override void OnStarted()
    {
        base.OnStarted();
        GamePairData.OnReady += GamePairDataReady;
        AppNotifier.OnScheduleNotifications += OnScheduleNotifications;
        if (GamePairData.pIsReady)
        {
            GamePairDataReady();
        }
    }

    protected override void OnDestroyed()
    {
        base.OnDestroyed();
        GamePairData.OnReady -= GamePairDataReady;
        AppNotifier.OnScheduleNotifications -= OnScheduleNotifications;
    }

    protected override void OnFrame()
    {
        base.OnFrame();
        if (mEventMap is null && GamePairData.pIsReady)
        {
            // The design data is available only after a scene that contains it has been loaded.
            GamePairDataReady();
        }
    }

    private static void Write<T>(string key, T record, bool save)
    {
        GamePairData.pPairData?.SetValue(key, JsonSerializer.Serialize(record));
        if (save && GamePairData.pIsReady)
        {
            GamePairData.Save();
        }
    }

    /// <summary>Loads the event's design data and the player's progress.</summary>
    private void GamePairDataReady()
    {
        mEventMap = DataManager.pInstance._EventData == null
            ? null
            : DataManager.pInstance._EventData._EventList.FirstOrDefault(static map => map._EventType == BossEventType.SOLO_EVENT);
        if (mEventMap is null)
        {
            return;
        }
        mRotation = new TitanRotation(
            BossEvent.ReadDate(mEventMap._EventStartDate), mEventMap._EventDuration, mEventMap._EventGapDuration, mEventMap._BossDataList.Count);
        pBossEventProgress = SavedRecord.Read<BossEventProgress>(GamePairData.pPairData, SOLO_TITAN) ?? new BossEventProgress();
        pParticipateBossBattleDates = SavedRecord.Read<BossEventDates>(GamePairData.pPairData, SOLO_TITAN_EVENT_DATES) ?? new BossEventDates();
        pBossEventTokenData = SavedRecord.Read<BossEventTokenData>(GamePairData.pPairData, BOSS_EVENT_TOKEN_DATA) ?? new BossEventTokenData();
        if (mHasToFindEvent)
        {
            GetNewBossBattleEvent();
        }
        else if (!IsBossBattleEventActive())
        {
            ClearBossBattleEvent();
        }
        OnBossBattleProgressionReady?.Invoke();
    }
}
