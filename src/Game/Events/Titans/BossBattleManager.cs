using System.Linq;
using System.Text.Json;

namespace Brindlemoor.Events;

/// <summary>
/// The hunt for the titans, which goes on without end. It stays when scenes change: a fight is counted for the event from which
/// the player set out.
/// </summary>
public partial class BossBattleManager : Singleton<BossBattleManager>
{
    public const string SOLO_TITAN = "soloTitanEvent";
    public const string BOSS_EVENT_TOKEN_DATA = "bossEventTokenData";
    public const string SOLO_TITAN_EVENT_DATES = "sted";

    /// <summary>Names the event's high scores.</summary>
    public int _GameID = 125;

    /// <summary>So many minutes before its end, whoever sets out is warned.</summary>
    public int _EndThresholdTime = 15;

    private EventMap? mEventMap;
    private TitanRotation mRotation = new(DateTime.MinValue, 0, 0, 0);
    private bool mIsSearching = true;
    private float mRefreshTime;

    /// <summary>The player has joined an event.</summary>
    public static event Action? OnBossBattleEventStart;

    /// <summary>An event is over.</summary>
    public static event Action? OnBossBattleEventEnd;

    /// <summary>The player's progress was read.</summary>
    public event Action? OnBossBattleProgressionReady;

    /// <summary>The event whose turn it is; it may have ended.</summary>
    public BossBattleEvent? pActiveBossBattleEvent { get; private set; }

    /// <summary>The event that the player has opened or joined last.</summary>
    public BossBattleEvent? pParticipatedBossBattleEvent { get; private set; }

    public BossEventProgress pBossEventProgress { get; private set; } = new();

    public BossEventDates pParticipateBossBattleDates { get; set; } = new();

    public BossEventTokenData pBossEventTokenData { get; private set; } = new();

    /// <summary>The highest rung that the ladder has shown as reached.</summary>
    public int mLastClaimIndex { get; set; } = -1;

    public int pPlayTokensCost => mEventMap?._PlayTokensCost ?? 0;

    public int pEventFriendTokensCost => mEventMap?._FriendTokensCost ?? 0;

    public int pEventTokensCap => mEventMap?._TokensCap ?? 0;

    public int pEventMinimumTokensAtStart => mEventMap?._MinimumTokensAtEventStart ?? 0;

    public int pEventTokenReplenishTime => mEventMap?._TokenReplenishTime ?? 0;

    public string pEventDescription => mEventMap?._EventDescription.GetLocalizedString() ?? "";

    public string pEventStoryText => mEventMap?._EventStoryText._Text ?? "";

    public bool IsBossBattleEventActive() => pActiveBossBattleEvent is { } running && ServerTime.pCurrentTime < running.pEndDate;

    /// <summary>Whether the player has joined the event whose turn it is. The same titan's earlier turns were other events.</summary>
    public bool IsParticipatedSoloTitanEventActive() =>
        pActiveBossBattleEvent is { } running
        && running._ID == pBossEventProgress.EventID
        && running.pStartDate == (pBossEventProgress.StartDate ?? pParticipateBossBattleDates._StartDate);

    /// <summary>Whether the player can still fight in the event that it has joined. Meanwhile another one may have begun.</summary>
    public bool IsHuntOpen() => IsBossBattleEventActive() && IsParticipatedSoloTitanEventActive();

    /// <summary>Takes the event whose turn it is. In a pause the one before stays.</summary>
    public void GetNewBossBattleEvent()
    {
        mIsSearching = false;
        if (mRotation.GetTurn(ServerTime.pCurrentTime) is var (titan, start, end))
        {
            pActiveBossBattleEvent = new BossBattleEvent(titan, start, end) { pBossBattleEventTimeLeft = (end - ServerTime.pCurrentTime).TotalSeconds };
        }
    }

    /// <summary>How long the pause of the present turn still lasts; nothing or less when it is over.</summary>
    public TimeSpan GetNextEventStartTime() => mRotation.pIsValid ? mRotation.GetStart(ServerTime.pCurrentTime) - ServerTime.pCurrentTime : TimeSpan.Zero;

    /// <summary>Whether there is an event that the player can still join.</summary>
    public bool ShouldTriggerNewEvent()
    {
        if (!IsPlayerQualifiedForEvent() || IsHuntOpen())
        {
            return false;
        }
        GetNewBossBattleEvent();
        return IsBossBattleEventActive();
    }

    /// <summary>The player joins the event whose turn it is, and begins from nothing.</summary>
    public void SetupNewSoloTitanEvent()
    {
        pBossEventProgress = new BossEventProgress();
        UpdateParticipatedBattleBossEvent(updateEventID: true);
        if (SoloTitanTokenManager.pInstance != null)
        {
            SoloTitanTokenManager.pInstance.UpdateSoloTitanEventTokens();
        }
        OnBossBattleEventStart?.Invoke();
    }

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
        mIsSearching = true;
        OnBossBattleEventEnd?.Invoke();
    }

    /// <summary>Whether the player has come far enough to meet a titan.</summary>
    public bool IsPlayerQualifiedForEvent() =>
        mEventMap is { } map && PlayerProgress.GetPlayerProgress()?.HasCompletedLevel(map._EntryCriteria._Land, map._EntryCriteria._Level) == true;

    /// <summary>A titan of the list; the first one for a number that the list doesn't have.</summary>
    public BossData? GetBossData(int id) => mEventMap is not { _BossDataList: [var first, ..] list } ? null : id >= 0 && id < list.Count ? list[id] : first;

    public BossEvent? GetBossEventByID(int inID) => mEventMap?._Events.Find(entry => entry._ID == inID);

    /// <summary>A titan was defeated.</summary>
    public void UpdateBossBattleKillCounts() => SetBossBattleKillCount(pBossEventProgress.KillCount + 1);

    /// <summary>Counts a victory of which the player may hear late: once, and only in the event to which it belongs.</summary>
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
            // The tables come with the first scene that has them.
            GamePairDataReady();
        }
        if (pActiveBossBattleEvent is { } running && (mRefreshTime -= Runtime.Current.Time.Delta) <= 0f)
        {
            mRefreshTime = 1f;
            running.pBossBattleEventTimeLeft = (running.pEndDate - ServerTime.pCurrentTime).TotalSeconds;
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

    /// <summary>A player's progress has arrived.</summary>
    private void GamePairDataReady()
    {
        mEventMap = DataManager.pInstance._EventData == null
            ? null
            : DataManager.pInstance._EventData._EventList.FirstOrDefault(static map => map._EventType == BossEventType.SOLO_EVENT);
        if (mEventMap is null)
        {
            return;
        }
        mRotation = new TitanRotation(BossEvent.ReadDate(mEventMap._EventStartDate), mEventMap._EventDuration, mEventMap._EventGapDuration, mEventMap._BossDataList.Count);
        pBossEventProgress = SavedRecord.Read<BossEventProgress>(GamePairData.pPairData, SOLO_TITAN) ?? new BossEventProgress();
        pParticipateBossBattleDates = SavedRecord.Read<BossEventDates>(GamePairData.pPairData, SOLO_TITAN_EVENT_DATES) ?? new BossEventDates();
        pBossEventTokenData = SavedRecord.Read<BossEventTokenData>(GamePairData.pPairData, BOSS_EVENT_TOKEN_DATA) ?? new BossEventTokenData();
        if (mIsSearching)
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
