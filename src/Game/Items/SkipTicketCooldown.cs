using System.Globalization;
using TimerManager = Brindlemoor.GameFlow.TimerManager;

namespace Brindlemoor.Items;

/// <summary>After skip tickets were bought, the next ones can only be had some time later.</summary>
public static class SkipTicketCooldown
{
    /// <summary>How long the player still has to wait; 0 or less when there are tickets again.</summary>
    public static double pSecondsLeft
    {
        get
        {
            string stored = GamePairData.pPairData?.GetStringValue(DataManager.SKIP_TICKET_CDKEY, "") ?? "";
            double left = stored.Length == 0 ? 0.0 : (Utilities.ParseDateTime(stored) - ServerTime.pCurrentTime).TotalSeconds;
            // An end that is further away was reckoned with a clock that has been set back since.
            return left > DataManager.pInstance._SkipTicketCooldownTimer ? 0.0 : left;
        }
    }

    /// <summary>Tells every second how long it still is; nothing when there are tickets.</summary>
    public static TimerManager.TimerUtility? Watch(Action<double> onTick)
    {
        // The ticks stand still while the machine sleeps, so they only ask; the first can come early, and the last must find the end.
        return pSecondsLeft is > 0 and var left && TimerManager.pInstance != null
            ? TimerManager.pInstance.AddTimer(Math.Ceiling(left) + 1, _ => onTick(Math.Max(pSecondsLeft, 0.0)))
            : null;
    }

    public static void Begin()
    {
        DateTime end = ServerTime.pCurrentTime.AddSeconds(DataManager.pInstance._SkipTicketCooldownTimer);
        GamePairData.pPairData?.SetValueAndSave(DataManager.SKIP_TICKET_CDKEY, end.ToString(CultureInfo.InvariantCulture));
    }
}
