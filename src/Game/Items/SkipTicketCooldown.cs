using System.Globalization;
using TimerManager = Brindlemoor.GameFlow.TimerManager;

namespace Brindlemoor.Items;

/// <summary>After skip tickets were bought, the next ones can only be had some time later.</summary>
public static class SkipTicketCooldown
{
    /// <summary>Tells every second how long it still is; none when tickets can be bought.</summary>
    public static TimerManager.TimerUtility? Watch(Action<double> onTick)
    {
        string stored = GamePairData.pPairData?.GetStringValue(DataManager.SKIP_TICKET_CDKEY, "") ?? "";
        return stored.Length > 0 && Utilities.ParseDateTime(stored) is var end && end > ServerTime.pCurrentTime
            && !ServerTime.IsBeyond(DataManager.pInstance._SkipTicketCooldownTimer, end) && TimerManager.pInstance != null
            ? TimerManager.pInstance.AddCountdown(end, onTick)
            : null;
    }

    public static void Begin()
    {
        DateTime end = ServerTime.pCurrentTime.AddSeconds(DataManager.pInstance._SkipTicketCooldownTimer);
        GamePairData.pPairData?.SetValueAndSave(DataManager.SKIP_TICKET_CDKEY, end.ToString(CultureInfo.InvariantCulture));
    }
}
