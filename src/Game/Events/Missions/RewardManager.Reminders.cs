/*
 * Replaces the device reminders for the daily chest and for claimable achievements each time the
 * event that OnStarted subscribes to is raised. Both ids begin with the user's id, so accounts on
 * one device keep separate reminders.
 */
namespace Brindlemoor.Events;

// When the game goes to the background, notifications for the next rewards are scheduled on the device.
public partial class RewardManager
{
    private void OnScheduleNotifications()
    {
        if (NotificationData.pIsEnabled && GameData.pIsFirstBattleDone)
        {
            SetReminders(GameData.pInstance!);
        }
    }

    private void SetReminders(GameData data)
    {
        string chestId = UserInfo.pInstance?.UserID + data._DailyRewardNotification._ID;
        string missionsId = UserInfo.pInstance?.UserID + data._DailyMissionNotification._ID;
        // Removing both first means that a reminder whose condition no longer holds doesn't stay
        // scheduled.
        NotificationData.RemoveNotification(chestId);
        NotificationData.RemoveNotification(missionsId);
        DateTime now = Runtime.Current.Options.TimeProvider.GetLocalNow().DateTime;
        if (IsRewardOnCooldown() || !IsDailyRewardOnCooldown())
        {
            // The cooldown ends in server time but the reminder needs device time, so only the
            // remaining span is carried over: 40 minutes left gives now plus 40 minutes.
            DateTime time = IsRewardOnCooldown()
                ? now + (mDLCooldownTimer - ServerTime.pCurrentTime)
                : now.AddMinutes(data._DailyRewardNotification._NotificationTime);
            NotificationData.SetNotification(time, chestId, data._DailyRewardNotification._Message.GetLocalizedString());
        }
        if (GetClaimableMissionAchievementCount() >= 1)
        {
            NotificationData.SetNotification(
                now.AddMinutes(data._DailyMissionNotification._NotificationTime), missionsId, data._DailyMissionNotification._Message.GetLocalizedString());
        }
    }
}
