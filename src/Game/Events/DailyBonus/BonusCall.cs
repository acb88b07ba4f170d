using System.Globalization;
using Veltrix.Achievement;

namespace Brindlemoor.Events;

/// <summary>Fetches the bonus of a day. After a lost answer or a closed game the player still sees what was won.</summary>
internal static class BonusCall
{
    /// <param name="endOfDay">Tells the day from others that bring the same bonus.</param>
    public static void Send(int achievement, ServiceEventHandler callback, DateTime endOfDay)
    {
        string? user = UserInfo.pInstance?.UserID;
        var bonus = OccasionCall.For("dailyBonus", string.Create(CultureInfo.InvariantCulture, $"{achievement} {endOfDay:s}"), () => AchievementService.NewAchievement(achievement));
        bonus.Send<AchievementReward[]>(WebService.mAchievementURL, (type, serviceEvent, progress, answer, userData) =>
        {
            if (answer is AchievementReward[] rewards && UserInfo.pInstance?.UserID == user)
            {
                if (bonus.pIsRepeated)
                {
                    GameUtilities.RecountRewards(rewards);
                }
                else
                {
                    GameUtilities.AddRewards(rewards, inUseRewardManager: false, inImmediateShow: true, "DailyBonus", "");
                }
            }
            callback(type, serviceEvent, progress, answer, userData);
        });
    }
}
