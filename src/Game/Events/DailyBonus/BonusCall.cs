using System.Linq;
using Veltrix.Achievement;

namespace Brindlemoor.Events;

/// <summary>
/// Fetches the bonus of a day. The device keeps the call: after a lost answer or a closed game it is sent as it was, and gets its
/// first answer, so the player still sees what was won.
/// </summary>
internal static class BonusCall
{
    private const string NOTE = "dailyBonus";

    /// <param name="endOfDay">Tells the day from others that bring the same bonus.</param>
    public static void Send(int achievement, ServiceEventHandler callback, DateTime endOfDay)
    {
        string? user = UserInfo.pInstance?.UserID;
        string note = NOTE + user;
        KeptBonus? sent = KeptNote.Read<KeptBonus>(note);
        if (sent?.Achievement != achievement || sent.EndOfDay != endOfDay)
        {
            sent = null;
        }
        KeptBonus bonus = sent ?? new KeptBonus(achievement, endOfDay, KeptCall.Of(AchievementService.NewAchievement(achievement)));
        KeptNote.Write(note, bonus);
        ServiceRequest request = bonus.Call.ToRequest(WebService.mAchievementURL);
        request._EventDelegate = (type, serviceEvent, progress, answer, userData) =>
        {
            if (request.pIsRefused)
            {
                KeptNote.Remove(note);
            }
            if (answer is AchievementReward[] rewards && UserInfo.pInstance?.UserID == user)
            {
                Count(rewards, isRepeated: sent is not null);
            }
            callback(type, serviceEvent, progress, answer, userData);
        };
        ServiceCall<AchievementReward[]>.Create(request).DoGet();
    }

    private static void Count(AchievementReward[] rewards, bool isRepeated)
    {
        if (isRepeated)
        {
            // Nobody knows whether this was counted when the player's things were read.
            Money.UpdateMoneyFromServer();
            CommonInventoryData.pInstance?.Recount([.. rewards.Select(static reward => reward.CommonInventoryID)]);
        }
        else
        {
            GameUtilities.AddRewards(rewards, inUseRewardManager: false, inImmediateShow: true, "DailyBonus", "");
        }
    }

    private sealed record KeptBonus(int Achievement, DateTime EndOfDay, KeptCall Call);
}
