using Veltrix.Ui;

namespace Brindlemoor.Events;

// Opens the titan event from the hub, and shows its messages and notifications.
public partial class BossBattleManager
{
    public LocaleString _EventEndDBText = new("[REVIEW] Event has ended");

    /// <summary>{0} is the level that the player has to reach, {1} its land.</summary>
    public LocaleString _RequiredCriteriaDBFormat = new("");

    /// <summary>{0} is the time until the next event.</summary>
    public LocaleString _UpComingEventTimeFormat = new("");

    private GameFlow.TimerManager.TimerUtility? mCountdown;
    private UIGenericDB? mCountdownDB;

    /// <summary>Whether the design data contains titans.</summary>
    public bool pHasTitans => mRotation.pIsValid;

    /// <summary>Opens the titan event, or tells the player what is required or when the next titan comes.</summary>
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

    /// <summary>Called when the countdown's dialog is closed.</summary>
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
        if (NotificationData.pIsEnabled && mRotation.pIsValid)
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

    /// <summary>Returns the time until the next titan comes, not counting an active one.</summary>
    private TimeSpan GetTimeToNextTitan() =>
        GetNextEventStartTime() is var timeToStart && timeToStart > TimeSpan.Zero ? timeToStart : timeToStart + TimeSpan.FromHours(mEventMap!._EventDuration);

    private void ShowCountdown()
    {
        DateTime start = GetTurnStart();
        if (start <= ServerTime.pCurrentTime || GameFlow.TimerManager.pInstance == null)
        {
            return;
        }
        OnCloseButtonClicked();
        mCountdownDB = GameUtilities.DisplayGenericDB("PfUiGenericDB", "", "", Owner, "OnCloseButtonClicked");
        mCountdown = GameFlow.TimerManager.pInstance.AddCountdown(start, secondsLeft =>
        {
            if (mCountdownDB == null)
            {
                return;
            }
            if (secondsLeft <= 0)
            {
                mCountdownDB.Destroy();
                return;
            }
            mCountdownDB.SetText(
                _UpComingEventTimeFormat.GetLocalizedString().Replace("{0}", GameUtilities.GetTimerString(secondsLeft, useFullFormat: true, showDays: true)),
                interactive: false);
        });
    }
}
