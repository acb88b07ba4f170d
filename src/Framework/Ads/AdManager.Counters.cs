using System.Globalization;
using Veltrix.Ui;

namespace Veltrix.Ad;

// Counts how many ads are left today. The counters are saved in the family's account, so they are the same on every device.
public partial class AdManager
{
    private const string DAY_START_KEY = "AdDayStart";
    private const string AD_EVENT_COUNT_KEY = "AdEventCount";

    /// <summary>ID of the key-value group in which the server keeps the counters.</summary>
    public int _PairDataID = 2017;

    private PairData? mPairData;
    private bool mUpdateEventData = true;
    private DateTime mCountedDay;

    /// <summary>Whether all of today's ads for an event have been watched; false while the counters are not loaded.</summary>
    public static bool IsLimitReached(AdEventType eventType) =>
        pInstance != null && pInstance.mCountedDay == pToday && pInstance.mPairData?.GetIntValue(AD_EVENT_COUNT_KEY + eventType, 1) < 1;

    private static DateTime pToday => ServerTime.pCurrentTime.ToLocalTime().Date;

    /// <summary>Clears the family's counters at log-out.</summary>
    public static void ClearFamilyCounters()
    {
        if (pInstance != null)
        {
            pInstance.Reset();
        }
    }

    /// <summary>Clears the family's counters, so that those of the next family are loaded.</summary>
    public void Reset()
    {
        mPairData = null;
        mUpdateEventData = true;
        pSettings?.EventsData.ForEach(static eventData => eventData.pAvailableCount = 0);
    }

    private void FetchCounters()
    {
        // The family is already known before one of its players has logged in and has a token.
        if (mUpdateEventData && mAdProviders.Count > 0 && LoginManager.pParentInfo is { } family && WebService.pUserToken.Length > 0 && ServerTime.pIsReady)
        {
            mUpdateEventData = false;
            UserService.GetKeyValuePairByUserID(family.UserID, _PairDataID, OnCountersRead, family);
        }
    }

    private void OnCountersRead(string type, ServiceEvent serviceEvent, float progress, object? result, object? family)
    {
        if (!serviceEvent.IsFinal() || this == null || family != LoginManager.pParentInfo)
        {
            return;
        }
        if (result is not PairData pairData)
        {
            VlxDebug.LogError("WEB SERVICE CALL GET PAIR DATA FAILED!!!");
            return;
        }
        mPairData = pairData;
        pairData.Init();
        pairData._IsDirty = false;
        UpdateEventsData();
    }

    /// <summary>Resets the counters if a new day has begun. If they are not loaded, requests them and returns false.</summary>
    private bool UpdateEventsData()
    {
        if (mPairData is not { } pairData || !ServerTime.pIsReady)
        {
            mUpdateEventData = true;
            return false;
        }
        mCountedDay = pToday;
        bool isNewDay = CheckForNewDay(pairData);
        foreach (EventsData eventData in pSettings?.EventsData ?? [])
        {
            string key = AD_EVENT_COUNT_KEY + eventData.AdEventType;
            if (eventData.LimitsPerDay < 1)
            {
                if (pairData.RemoveByKey(key))
                {
                    VlxDebug.Log($"Ad Manager - Ad Event removed : {eventData.AdEventType}");
                }
                continue;
            }
            int remainingCount = isNewDay ? -1 : pairData.GetIntValue(key, -1);
            eventData.pAvailableCount = remainingCount < 0 ? eventData.LimitsPerDay : remainingCount;
            pairData.SetValue(key, eventData.pAvailableCount.ToString(CultureInfo.InvariantCulture));
            VlxDebug.Log($"Ad Manager - {eventData.AdEventType} : {(isNewDay ? "Reset" : "Same")} day, Display count : {eventData.pAvailableCount}");
        }
        SavePairData(watchedAd: null);
        return true;
    }

    /// <summary>Stores today's date if it is a new day or if none is stored. Returns whether it is a new day.</summary>
    private static bool CheckForNewDay(PairData pairData)
    {
        DateTime today = pToday;
        string stored = pairData.GetStringValue(DAY_START_KEY, "");
        bool isParsed = DateTime.TryParse(stored, Utilities.pEnglish, DateTimeStyles.None, out DateTime day);
        if (!isParsed && stored.Length > 0)
        {
            VlxDebug.Log("Ad Manager - Unable to parse start date time : " + stored);
        }
        // A date that is more than a day ahead was stored while a clock was wrong. One day can be due to another time zone.
        bool isNewDay = isParsed && (today - day).Days is >= 1 or < -1;
        if (!isParsed || isNewDay)
        {
            pairData.SetValue(DAY_START_KEY, today.ToString(Utilities.pEnglish));
        }
        return isNewDay;
    }

    /// <summary>Counts a watched ad if its event has a daily limit. The object receives "OnAdWatched" after the counter was saved.</summary>
    private void UpdateAdAvailableCount(AdEventType eventType, SceneObject gameObject)
    {
        string key = AD_EVENT_COUNT_KEY + eventType;
        if (GetEventData(eventType) is not { } eventData || mPairData?.KeyExists(key) != true)
        {
            return;
        }
        int remainingCount = Math.Max(eventData.pAvailableCount - 1, 0);
        mPairData.SetValue(key, remainingCount.ToString(CultureInfo.InvariantCulture));
        VlxDebug.Log($"Ad Manager - {eventType} : Update Display count : {remainingCount}");
        SavePairData(new EventObjectData(gameObject, eventType, mPairData));
    }

    private void SavePairData(EventObjectData? watchedAd)
    {
        if (mPairData is not { _IsDirty: true } pairData || LoginManager.pParentInfo is not { } family)
        {
            return;
        }
        if (watchedAd is not null)
        {
            UICursorManager.SetCursor(LOADING, showHideSystemCursor: true);
            // A player who left the screen now would miss the reward.
            UICursorManager.ShowExclusiveLoadingGear(true);
        }
        pairData.PrepareArray();
        pairData._IsDirty = false;
        UserService.SetKeyValuePairByUserID(family.UserID, _PairDataID, pairData, OnCountersSaved, watchedAd);
    }

    private void OnCountersSaved(string type, ServiceEvent serviceEvent, float progress, object? result, object? userData)
    {
        if (!serviceEvent.IsFinal() || this == null)
        {
            return;
        }
        bool isSaved = result is true;
        if (!isSaved)
        {
            VlxDebug.LogError("-----WEB SERVICE CALL SetPairData FAILED!!!");
            mPairData?._IsDirty = true;
        }
        if (userData is not EventObjectData watchedAd)
        {
            return;
        }
        UICursorManager.SetCursor(ARROW, showHideSystemCursor: true);
        UICursorManager.ShowExclusiveLoadingGear(false);
        if (!isSaved)
        {
            // The ad gave no reward, so it doesn't count.
            watchedAd.Group.SetValue(
                AD_EVENT_COUNT_KEY + watchedAd.EventType, (GetEventData(watchedAd.EventType)?.pAvailableCount ?? 0).ToString(CultureInfo.InvariantCulture));
            GameUtilities.ShowMessage(_AdRewardFailedText.GetLocalizedString());
        }
        if (watchedAd.Object != null)
        {
            watchedAd.Object.Send("OnAdWatched", isSaved);
        }
    }

    /// <summary>A watched ad whose counter is being saved.</summary>
    private sealed record EventObjectData(SceneObject Object, AdEventType EventType, PairData Group);
}
