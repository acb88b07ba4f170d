using System.Globalization;
using Veltrix.Achievement;

namespace Brindlemoor.Events;

/// <summary>
/// Claims the login bonus of a day. After a lost response or a closed game the request is repeated, so that the player still sees the
/// reward.
/// </summary>
internal static class DailyBonusClaim
{
    /// <param name="endOfDay">Distinguishes this day from others with the same bonus.</param>
    public static void Send(int achievement, ServiceEventHandler callback, DateTime endOfDay)
    {
        string? user = UserInfo.pInstance?.UserID;
        var bonus = OneTimeCall.GetOrCreate(
            "dailyBonus",
            string.Create(CultureInfo.InvariantCulture, $"{achievement} {endOfDay:s}"),
            () => AchievementService.NewAchievementRequest(achievement));
        bonus.Send<AchievementReward[]>(WebService.mAchievementURL, (type, serviceEvent, progress, response, userData) =>
        {
            if (response is AchievementReward[] rewards && UserInfo.pInstance?.UserID == user)
            {
                if (bonus.pIsRepeated)
                {
                    GameUtilities.ReloadRewardAmounts(rewards);
                }
                else
                {
                    GameUtilities.AddRewards(rewards, inUseRewardManager: false, inImmediateShow: true, "DailyBonus", "");
                }
            }
            callback(type, serviceEvent, progress, response, userData);
        });
    }
}
