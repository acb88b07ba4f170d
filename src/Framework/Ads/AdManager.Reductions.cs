/*
 * Works out how much waiting time a watched ad saves, from the reward text of its event. Text with
 * a percent sign means a share of the remaining time, other text means minutes.
 */
using System.Globalization;

namespace Veltrix.Ad;

// Rewards that shorten a waiting time, by minutes or by a percentage.
public partial class AdManager
{
    private const string PERCENT_SIGN = "%";
    private const float SECONDS_PER_MINUTE = 60f;

    public LocaleString _ReductionTimePostFixText = new("min");

    /// <summary>Whether some waiting time remains after the reduction.</summary>
    public bool IsReductionTimeGreater(AdEventType eventType, float remainingTime) =>
        GetAdReward(eventType) is { Length: > 0 } reward
            && (reward.Contains(PERCENT_SIGN, StringComparison.Ordinal) || Parse(reward) * SECONDS_PER_MINUTE < remainingTime);

    /// <summary>
    /// Returns seconds. For 600 remaining seconds, "25%" gives 25 / 100 * 600 = 150, and "5" gives
    /// 5 * 60 = 300, however little time remains.
    /// </summary>
    public float GetReductionTime(AdEventType eventType, float remainingSeconds)
    {
        string reward = GetAdReward(eventType);
        return reward.Contains(PERCENT_SIGN, StringComparison.Ordinal)
            ? Parse(reward.Trim('%')) / PERCENT * remainingSeconds
            : Parse(reward) * SECONDS_PER_MINUTE;
    }

    public string GetReductionTimeText(AdEventType eventType)
    {
        string reward = GetAdReward(eventType);
        return reward.Contains(PERCENT_SIGN, StringComparison.Ordinal) ? "-" + reward : $"-{reward} {_ReductionTimePostFixText.GetLocalizedString()}";
    }

    /// <summary>
    /// Text that is no number, such as an empty reward, counts as 0.
    /// </summary>
    private static float Parse(string text) => float.TryParse(text, CultureInfo.InvariantCulture, out float number) ? number : 0f;
}
