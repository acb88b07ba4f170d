using System.Globalization;

namespace Veltrix.Ad;

// Rewards that shorten a wait: by minutes, or by a share of it.
public partial class AdManager
{
    private const string PERCENT_SIGN = "%";
    private const float MINUTE = 60f;

    public LocaleString _ReductionTimePostFixText = new("min");

    /// <summary>Whether something is left to wait for after the reduction.</summary>
    public bool IsReductionTimeGreater(AdEventType eventType, float remainingTime) =>
        GetAdReward(eventType) is { Length: > 0 } reward && (reward.Contains(PERCENT_SIGN, StringComparison.Ordinal) || Parse(reward) * MINUTE < remainingTime);

    public float GetReductionTime(AdEventType eventType, float remainingSeconds)
    {
        string reward = GetAdReward(eventType);
        return reward.Contains(PERCENT_SIGN, StringComparison.Ordinal) ? Parse(reward.Trim('%')) / PERCENT * remainingSeconds : Parse(reward) * MINUTE;
    }

    public string GetReductionTimeText(AdEventType eventType)
    {
        string reward = GetAdReward(eventType);
        return reward.Contains(PERCENT_SIGN, StringComparison.Ordinal) ? "-" + reward : $"-{reward} {_ReductionTimePostFixText.GetLocalizedString()}";
    }

    private static float Parse(string text) => float.TryParse(text, CultureInfo.InvariantCulture, out float number) ? number : 0f;
}
