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

    /// <summary>
    /// Finishes an earlier day's claim if the game was closed before the response: counts it for the player's streak, and repeats the
    /// request. On the same day the player can claim again, and so sees the reward.
    /// </summary>
    public static void Resume(bool isNewScene)
    {
        if (!isNewScene
            || DailyBonusAndPromo.pInstance is not { } bonus
            || OneTimeCall.Find(CALL_NAME)?.pOccasion.Split(' ') is not [var achievement, var end])
        {
            return;
        }
        DateTime endOfDay = Utilities.ParseDateTime(end), date = endOfDay.AddDays(-1);
        if (endOfDay > DailyBonusAndPromo.pToday || bonus.BonusData.Find(info => info.AchID == StringUtil.Parse(achievement, 0)) is not { } day)
        {
            return;
        }
        if (bonus.pLastClaim is not { } lastClaim || lastClaim < date)
        {
            bonus.UpdateLastPlayedData(date, day.Day);
        }
        Send(
            day.AchID,
            static (_, _, _, response, _) =>
            {
                if (response is AchievementReward[])
                {
                    Finish();
                }
            },
            endOfDay);
    }

    /// <summary>Saves the player's data, which now records the claim, and then deletes the stored request.</summary>
    public static void Finish() => PairData.SaveAll(static isSaved =>
    {
        if (isSaved)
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
