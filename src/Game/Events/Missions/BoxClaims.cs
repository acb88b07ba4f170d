using System.Globalization;
using System.Linq;

namespace Brindlemoor.Events;

/// <summary>
/// Claims the boxes of the daily chest and the large box. The device keeps the request until the player's data records the claim, so
/// that the next start can finish what a closed game left open.
/// </summary>
public static class BoxClaims
{
    private const string CHEST = "takenStep";
    private const string LARGE = "takenLargeBox";

    /// <summary>Claims a step of the daily chest.</summary>
    /// <param name="then">Called with whether the player has got the box. If not, the claim can be repeated.</param>
    public static void ClaimStep(int step, int item, Action<bool> then) => Claim(CHEST, step, [item], then);

    public static void ClaimLargeBox(int index, IEnumerable<int> items, Action<bool> then) => Claim(LARGE, index, items, then);

    /// <summary>Saves the player's data, which now records the claimed step, and then deletes the stored request.</summary>
    public static void FinishStepClaim() => FinishClaim(CHEST);

    public static void FinishLargeBoxClaim() => FinishClaim(LARGE);

    /// <summary>Finishes claims that an earlier game left open. Within the same scene the player can repeat a claim.</summary>
    public static void Resume(bool isNewScene)
    {
        if (isNewScene)
        {
            Resume(CHEST, static step => RewardManager.pInstance!.AdvanceStep(step));
            Resume(LARGE, static index => RewardManager.pInstance!.AdvanceLargeBox(index));
        }
    }

    private static void FinishClaim(string name) => PairData.SaveAll(isSaved =>
    {
        if (isSaved)
        {
            OneTimeCall.Remove(name);
        }
    });

    private static void Resume(string name, Action<int> advance)
    {
        if (OneTimeCall.Find(name) is { } pendingCall)
        {
            Send(pendingCall, response =>
            {
                if (response is not null && RewardManager.pInstance != null)
                {
                    Screens.UiRewardDisplay.OpenDelayedBoxes(response);
                    advance(int.Parse(pendingCall.pOccasion, CultureInfo.InvariantCulture));
                }
            });
        }
    }

    private static void Claim(string name, int index, IEnumerable<int> items, Action<bool> then)
    {
        var call = OneTimeCall.GetOrCreate(name, index.ToString(CultureInfo.InvariantCulture), () => CommonInventoryService.NewChangeRequest(
            [.. items.Select(static item => new CommonInventoryRequest { ItemID = item, Quantity = 1 })],
            CommonInventoryData.MAIN_CONTAINER));
        Send(call, response =>
        {
            if (call.pIsRepeated && response is not null)
            {
                // The inventory may have been reloaded since the first try, and then has the box already.
                CommonInventoryData.pInstance.AddMissingUnits(response, _ => then(true));
                return;
            }
            CommonInventoryData.pInstance.AddGranted(response);
            then(response is not null);
        });
    }

    /// <summary>Sends the request. The callback gets null if nothing was given; it isn't called if another user has logged in meanwhile.</summary>
    private static void Send(OneTimeCall call, Action<CommonInventoryResponse?> then)
    {
        string? user = UserInfo.pInstance?.UserID;
        call.Send<CommonInventoryResponse>(WebService.mContentURL, (_, serviceEvent, _, result, _) =>
        {
            if (serviceEvent.IsFinal() && user == UserInfo.pInstance?.UserID)
            {
                then(result is CommonInventoryResponse { Success: true } response ? response : null);
            }
        });
    }
}
