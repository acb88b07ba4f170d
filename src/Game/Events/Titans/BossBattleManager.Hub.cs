using Veltrix.Ui;

namespace Brindlemoor.Events;

// The way from the hub to the titan, and what is told on it.
public partial class BossBattleManager
{
    public LocaleString _EventEndDBText = new("[REVIEW] Event has ended");

    /// <summary>{0} is the level that the player has to reach, {1} its land.</summary>
    public LocaleString _RequiredCriteriaDBFormat = new("");

    /// <summary>{0} is the time until the next event.</summary>
    public LocaleString _UpComingEventTimeFormat = new("");

    private GameFlow.TimerManager.TimerUtility? mCountdown;
    private UIGenericDB? mCountdownDB;

    /// <summary>Whether there are titans at all.</summary>
    public bool pHasTitans => mRotation.pIsValid;

    /// <summary>The player wants to see the titan.</summary>
    public void OnMonsterButtonClicked()
    {
        if (!IsPlayerQualifiedForEvent())
        {
            string text = _RequiredCriteriaDBFormat.GetLocalizedString()
                .Replace("{0}", $"{mEventMap?._EntryCriteria._Level}")
                .Replace("{1}", mEventMap?._EntryCriteria._LandDisplayName);
            GameUtilities.ShowMessage(text);
            return;
        }
        bool isNew = ShouldTriggerNewEvent();
        if (!IsBossBattleEventActive())
        {
            ShowCountdown();
            return;
        }
        if (isNew)
        {
            SetupNewSoloTitanEvent();
        }
        else
        {
            UpdateParticipatedBattleBossEvent(updateEventID: false);
        }
        StateManager.pInstance!.SetState(HubState.SOLO_TITAN);
    }

    public void ShowEventEndDB() => GameUtilities.DisplayGenericDB("PfUIGenericDB", _EventEndDBText.GetLocalizedString(), "", Owner, "EventEnd");

    /// <summary>The answer to the countdown's dialog.</summary>
    public void OnCloseButtonClicked()
    {
        if (mCountdown is not null && GameFlow.TimerManager.pInstance != null)
        {
            GameFlow.TimerManager.pInstance.RemoveTimer(mCountdown);
        }
        mCountdown = null;
    }

    private void OnScheduleNotifications()
    {
        if (NotificationData.pAreWanted && mRotation.pIsValid)
        {
            SetReminder(GameData.pInstance!._BossBattleEventNotification);
        }
    }

    private void SetReminder(GameData.Notification reminder)
    {
        string id = UserInfo.pInstance?.UserID + reminder._ID;
        NotificationData.RemoveNotification(id);
        DateTime now = Runtime.Current.Options.TimeProvider.GetLocalNow().DateTime;
        DateTime time = ShouldTriggerNewEvent() ? now.AddMinutes(reminder._NotificationTime) : now + GetTimeToNextTitan();
        NotificationData.SetNotification(time, id, reminder._Message.GetLocalizedString());
    }

    /// <summary>While a titan is awake, the next one follows after the next pause.</summary>
    private TimeSpan GetTimeToNextTitan() =>
        GetNextEventStartTime() is var pause && pause > TimeSpan.Zero ? pause : pause + TimeSpan.FromHours(mEventMap!._EventDuration);

    private void ShowCountdown()
    {
        TimeSpan pause = GetNextEventStartTime();
        if (pause <= TimeSpan.Zero || GameFlow.TimerManager.pInstance == null)
        {
            return;
        }
        OnCloseButtonClicked();
        mCountdownDB = GameUtilities.DisplayGenericDB("PfUiGenericDB", "", "", Owner, "OnCloseButtonClicked");
        mCountdown = GameFlow.TimerManager.pInstance.AddCountdown(ServerTime.pCurrentTime + pause, left =>
        {
            if (mCountdownDB == null)
            {
                return;
            }
            if (left <= 0)
            {
                mCountdownDB.Destroy();
                return;
            }
            mCountdownDB.SetText(_UpComingEventTimeFormat.GetLocalizedString().Replace("{0}", GameUtilities.GetTimerString(left, useFullFormat: true, showDays: true)), interactive: false);
        });
    }
}
