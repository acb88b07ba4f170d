using System.Globalization;
using Veltrix.Ui;

namespace Veltrix.Ad;

// How many ads are left today. The family's account keeps it, so that it is the same on every device.
public partial class AdManager
{
    private const string DAY_START_KEY = "AdDayStart";
    private const string AD_EVENT_COUNT_KEY = "AdEventCount";

    /// <summary>The group in which the services keep the numbers.</summary>
    public int _PairDataID = 2017;

    private PairData? mPairData;
    private bool mUpdateEventData = true;
    private DateTime mCountedDay;

    /// <summary>Whether today's ads at a place have all been watched. False while that is unknown.</summary>
    public static bool IsUsedUp(AdEventType eventType) =>
        pInstance != null && pInstance.mCountedDay == pToday && pInstance.mPairData?.GetIntValue(AD_EVENT_COUNT_KEY + eventType, 1) < 1;

    private static DateTime pToday => ServerTime.pCurrentTime.ToLocalTime().Date;

    /// <summary>For a log-out.</summary>
    public static void ForgetFamily()
    {
        if (pInstance != null)
        {
            pInstance.Reset();
        }
    }

    /// <summary>Forgets the family's numbers, and reads those of the next one.</summary>
    public void Reset()
    {
        mPairData = null;
        mUpdateEventData = true;
        pSettings?.EventsData.ForEach(static place => place.pAvailableCount = 0);
    }

    private void FetchCounters()
    {
        // The family is known before one of its players is signed in.
        if (mUpdateEventData && mAdProviders.Count > 0 && LoginManager.pParentInfo is { } family && WebService.pUserToken.Length > 0 && ServerTime.pIsReady)
        {
            mUpdateEventData = false;
            UserService.GetKeyValuePairByUserID(family.UserID, _PairDataID, OnCountersRead, family);
        }
    }

    private void OnCountersRead(string type, ServiceEvent serviceEvent, float progress, object? answer, object? family)
    {
        if (!serviceEvent.IsFinal() || this == null || family != LoginManager.pParentInfo)
        {
            return;
        }
        if (answer is not PairData group)
        {
            VlxDebug.LogError("WEB SERVICE CALL GET PAIR DATA FAILED!!!");
            return;
        }
        mPairData = group;
        group.Init();
        group._IsDirty = false;
        UpdateEventsData();
    }

    /// <summary>Begins a new day where one has begun. False while the numbers are unknown; they are read again then.</summary>
    private bool UpdateEventsData()
    {
        if (mPairData is not { } group || !ServerTime.pIsReady)
        {
            mUpdateEventData = true;
            return false;
        }
        mCountedDay = pToday;
        bool isNewDay = BeginDay(group);
        foreach (EventsData place in pSettings?.EventsData ?? [])
        {
            string key = AD_EVENT_COUNT_KEY + place.AdEventType;
            if (place.LimitsPerDay < 1)
            {
                if (group.RemoveByKey(key))
                {
                    VlxDebug.Log($"Ad Manager - Ad Event removed : {place.AdEventType}");
                }
                continue;
            }
            int left = isNewDay ? -1 : group.GetIntValue(key, -1);
            place.pAvailableCount = left < 0 ? place.LimitsPerDay : left;
            group.SetValue(key, place.pAvailableCount.ToString(CultureInfo.InvariantCulture));
            VlxDebug.Log($"Ad Manager - {place.AdEventType} : {(isNewDay ? "Reset" : "Same")} day, Display count : {place.pAvailableCount}");
        }
        SavePairData(watched: null);
        return true;
    }

    private static bool BeginDay(PairData group)
    {
        DateTime today = pToday;
        string stored = group.GetStringValue(DAY_START_KEY, "");
        bool isKnown = DateTime.TryParse(stored, Utilities.pEnglish, DateTimeStyles.None, out DateTime day);
        if (!isKnown && stored.Length > 0)
        {
            VlxDebug.Log("Ad Manager - Unable to parse start date time : " + stored);
        }
        bool isNewDay = isKnown && (today - day).Days is >= 1 or < -1;
        if (!isKnown || isNewDay)
        {
            group.SetValue(DAY_START_KEY, today.ToString(Utilities.pEnglish));
        }
        return isNewDay;
    }

    /// <summary>Counts a watched ad; whoever wanted it is told when the services have it. Places without a limit count nothing.</summary>
    private void UpdateAdAvailableCount(AdEventType eventType, SceneObject gameObject)
    {
        string key = AD_EVENT_COUNT_KEY + eventType;
        if (GetEventData(eventType) is not { } place || mPairData?.KeyExists(key) != true)
        {
            return;
        }
        int left = Math.Max(place.pAvailableCount - 1, 0);
        mPairData.SetValue(key, left.ToString(CultureInfo.InvariantCulture));
        VlxDebug.Log($"Ad Manager - {eventType} : Update Display count : {left}");
        SavePairData(new EventObjectData(gameObject, eventType, mPairData));
    }

    private void SavePairData(EventObjectData? watched)
    {
        if (mPairData is not { _IsDirty: true } group || LoginManager.pParentInfo is not { } family)
        {
            return;
        }
        if (watched is not null)
        {
            UICursorManager.SetCursor(LOADING, showHideSystemCursor: true);
            // Whoever left now would miss the reward.
            UICursorManager.ShowExclusiveLoadingGear(true);
        }
        group.PrepareArray();
        group._IsDirty = false;
        UserService.SetKeyValuePairByUserID(family.UserID, _PairDataID, group, OnCountersSaved, watched);
    }

    private void OnCountersSaved(string type, ServiceEvent serviceEvent, float progress, object? answer, object? userData)
    {
        if (!serviceEvent.IsFinal() || this == null)
        {
            return;
        }
        bool isSaved = answer is true;
        if (!isSaved)
        {
            VlxDebug.LogError("-----WEB SERVICE CALL SetPairData FAILED!!!");
            mPairData?._IsDirty = true;
        }
        if (userData is not EventObjectData watched)
        {
            return;
        }
        UICursorManager.SetCursor(ARROW, showHideSystemCursor: true);
        UICursorManager.ShowExclusiveLoadingGear(false);
        if (!isSaved)
        {
            // It has brought nothing, so it doesn't count.
            watched.Group.SetValue(AD_EVENT_COUNT_KEY + watched.EventType, (GetEventData(watched.EventType)?.pAvailableCount ?? 0).ToString(CultureInfo.InvariantCulture));
            GameUtilities.ShowMessage(_AdRewardFailedText.GetLocalizedString());
        }
        if (watched.Object != null)
        {
            watched.Object.Send("OnAdWatched", isSaved);
        }
    }

    /// <summary>Who waits for the saving of a watched ad.</summary>
    private sealed record EventObjectData(SceneObject Object, AdEventType EventType, PairData Group);
}
