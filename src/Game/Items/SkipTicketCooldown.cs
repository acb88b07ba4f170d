using System.Globalization;
using TimerManager = Brindlemoor.GameFlow.TimerManager;

namespace Brindlemoor.Items;

/// <summary>The waiting time after a purchase of skip tickets, before the player can buy more.</summary>
public static class SkipTicketCooldown
{
    /// <summary>Reports the seconds left every second. Returns null if tickets can be bought now.</summary>
    public static TimerManager.TimerUtility? Watch(Action<double> onTick)
    {
        string stored = GamePairData.pPairData?.GetStringValue(DataManager.SKIP_TICKET_CDKEY, "") ?? "";
        return stored.Length > 0 && Utilities.ParseDateTime(stored) is var end && end > ServerTime.pCurrentTime
            && !ServerTime.EndsTooLate(DataManager.pInstance._SkipTicketCooldownTimer, end) && TimerManager.pInstance != null
            ? TimerManager.pInstance.AddCountdown(end, onTick)
            : null;
    }

    public static void Begin()
    {
        DateTime end = ServerTime.pCurrentTime.AddSeconds(DataManager.pInstance._SkipTicketCooldownTimer);
        GamePairData.pPairData?.SetValueAndSave(DataManager.SKIP_TICKET_CDKEY, end.ToString(CultureInfo.InvariantCulture));
    }
}
