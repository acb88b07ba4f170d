namespace Veltrix.Ad;

/// <summary>For developers: asks for a rewarded ad and tells how it went.</summary>
public class TestAd : VlxBehaviour
{
    public void ShowTestAd()
    {
        if (AdManager.pInstance != null && AdManager.pInstance.AdAvailable(AdEventType.GENERIC, AdType.REWARDED_VIDEO, showErrorMessage: true))
        {
            AdManager.DisplayAd(AdEventType.GENERIC, AdType.REWARDED_VIDEO, Owner);
        }
    }

    public void OnAdWatched(bool success)
    {
        string result = !success ? "AD CANCELED" : AdManager.pInstance == null ? "" : AdManager.pInstance.GetAdReward(AdEventType.DAILY_BONUS);
        if (result.Length > 0)
        {
            Tell(result);
        }
    }

    public void OnAdCancelled() => Tell("AD FORCE CANCELED");

    public void OnAdSkipped() => Tell("AD SKIPPED");

    public void OnAdClosed() => Tell("AD CLOSED");

    private static void Tell(string result) => GameUtilities.ShowMessage(result, "AD RESULTS");
}
