using System.Globalization;
using Veltrix.Achievement;

namespace Brindlemoor.Events;

/// <summary>
/// Claims the login bonus of a day. After a lost response or a closed game the request is repeated, so that the player still sees the
/// reward.
/// </summary>
internal static class DailyBonusClaim
{
    private const string CALL_NAME = "dailyBonus";

    public static void Resume(bool isNewScene)
    {
        if (isNewScene)
        {
            FinishEarlierDay();
        }
    }

    /// <summary>
    /// Finishes an earlier day's claim that got no response: counts it for the player's streak, and repeats the request. On the same day
    /// the player can claim again, and so sees the reward.
    /// </summary>
    public static void FinishEarlierDay()
    {
        if (DailyBonusAndPromo.pInstance is not { BonusData.Count: > 0 } bonus
            || OneTimeCall.Find(CALL_NAME)?.pOccasion.Split(' ') is not [var achievement, var end])
        {
            return;
        }
        DateTime endOfDay = Utilities.ParseDateTime(end), date = endOfDay.AddDays(-1);
        if (endOfDay > DailyBonusAndPromo.pToday)
        {
            return;
        }
        bonus.UpdateLastPlayedData(date, bonus.GetCalendarDay(date));
        int id = StringUtil.Parse(achievement, 0);
        if (bonus.GetBonusInfoForToday()?.AchID == id)
        {
            // The server gives each bonus once a day. A late request would use up today's, which the player is about to claim.
            Finish(endOfDay);
            return;
        }
        Send(
            id,
            UserSession.LimitToCurrentUser((_, _, _, response, _) =>
            {
                if (response is AchievementReward[])
                {
                    Finish(endOfDay);
                }
            }),
            endOfDay);
    }

    /// <summary>
    /// Saves the player's data, which now records the claim, and then deletes the stored request. If the player has claimed the next
    /// day's bonus meanwhile, that request is kept.
    /// </summary>
    public static void Finish(DateTime endOfDay) => PairData.SaveAll(isSaved =>
    {
        if (isSaved && OneTimeCall.Find(CALL_NAME)?.pOccasion.EndsWith(Format(endOfDay), StringComparison.Ordinal) == true)
        {
            OneTimeCall.Remove(CALL_NAME);
        }
    });

    /// <param name="endOfDay">Distinguishes this day from others with the same bonus.</param>
    public static void Send(int achievement, ServiceEventHandler callback, DateTime endOfDay)
    {
        string? user = UserInfo.pInstance?.UserID;
        var bonus = OneTimeCall.GetOrCreate(
            CALL_NAME,
            string.Create(CultureInfo.InvariantCulture, $"{achievement} {Format(endOfDay)}"),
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

    private static string Format(DateTime endOfDay) => endOfDay.ToString("s", CultureInfo.InvariantCulture);
}
