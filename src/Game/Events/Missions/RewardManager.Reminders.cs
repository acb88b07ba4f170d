namespace Brindlemoor.Events;

// When the game is put away, the device is told when the next reward will wait.
public partial class RewardManager
{
    private void OnScheduleNotifications()
    {
        if (NotificationData.pAreWanted && GameData.pIsFirstBattleDone)
        {
            SetReminders(GameData.pInstance!);
        }
    }

    private void SetReminders(GameData data)
    {
        string chest = UserInfo.pInstance?.UserID + data._DailyRewardNotification._ID;
        string missions = UserInfo.pInstance?.UserID + data._DailyMissionNotification._ID;
        NotificationData.RemoveNotification(chest);
        NotificationData.RemoveNotification(missions);
        DateTime now = Runtime.Current.Options.TimeProvider.GetLocalNow().DateTime;
        if (IsRewardOnCooldown() || !IsDailyRewardOnCooldown())
        {
            DateTime time = IsRewardOnCooldown()
                ? now + (mDLCooldownTimer - ServerTime.pCurrentTime)
                : now.AddMinutes(data._DailyRewardNotification._NotificationTime);
            NotificationData.SetNotification(time, chest, data._DailyRewardNotification._Message.GetLocalizedString());
        }
        if (GetClaimableMissionAchievementCount() >= 1)
        {
            NotificationData.SetNotification(now.AddMinutes(data._DailyMissionNotification._NotificationTime), missions, data._DailyMissionNotification._Message.GetLocalizedString());
        }
    }
}
