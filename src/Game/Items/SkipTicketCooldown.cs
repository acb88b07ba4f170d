using System.Globalization;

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
            return stored.Length == 0 ? 0.0 : (Utilities.ParseDateTime(stored) - ServerTime.pCurrentTime).TotalSeconds;
        }
    }

    public static void Begin()
    {
        DateTime end = ServerTime.pCurrentTime.AddSeconds(DataManager.pInstance._SkipTicketCooldownTimer);
        GamePairData.pPairData?.SetValueAndSave(DataManager.SKIP_TICKET_CDKEY, end.ToString(CultureInfo.InvariantCulture));
    }
}
