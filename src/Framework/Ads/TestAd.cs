/*
 * Asks the ad manager for a rewarded ad only if it reports one as available, and turns each
 * outcome method into a message for the developer.
 */
namespace Veltrix.Ad;

/// <summary>For developers: requests a rewarded ad and shows the result.</summary>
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
        // Cancelling gives a fixed text. Without an ad manager the text is empty, and an empty
        // text opens no message.
        string result = !success ? "AD CANCELED" : AdManager.pInstance == null ? "" : AdManager.pInstance.GetAdReward(AdEventType.DAILY_BONUS);
        if (result.Length > 0)
        {
            ShowResult(result);
        }
    }

    public void OnAdCancelled() => ShowResult("AD FORCE CANCELED");

    public void OnAdSkipped() => ShowResult("AD SKIPPED");

    public void OnAdClosed() => ShowResult("AD CLOSED");

    private static void ShowResult(string result) => GameUtilities.ShowMessage(result, "AD RESULTS");
}
