using System.Linq;
using Veltrix.Achievement;

namespace Brindlemoor.Screens;

public partial class LevelReport
{
    /// <summary>
    /// Reports how the level ended and requests its rewards. The handler receives either one COMPLETE with the response, which is
    /// null if there was nothing to report, or one ERROR; then the call can be repeated.
    /// </summary>
    public void RequestRewards(ServiceEventHandler callback)
    {
        bool isRepeated = Payment?.Sent is not null;
        if (Payment is null)
        {
            callback("", ServiceEvent.COMPLETE, 1f, null, null);
        }
        else if (Achievement > 0)
        {
            Send<AchievementReward[]>(Payment, WebService.mAchievementURL, () => AchievementService.NewAchievementRequest(Achievement), OnResponse);
        }
        else
        {
            Send<ApplyRewardsResponse>(Payment, WebService.mContentV2URL, () => AchievementService.NewLevelRewardRequest(CreateRewardsRequest()), OnResponse);
        }

        void OnResponse<T>(string type, T? response) where T : class
        {
            bool hasResponse = !IsNullOrDestroyed(response);
            if (hasResponse)
            {
                Payment = null;
                Save();
            }
            callback(type, hasResponse ? ServiceEvent.COMPLETE : ServiceEvent.ERROR, 1f, response, null);
            if (hasResponse && isRepeated)
            {
                // The wallet may have been loaded after the server granted the rewards; then they would be counted twice.
                Money.UpdateMoneyFromServer();
            }
        }
    }

    /// <summary>Adds the found boxes to the inventory. The callback receives whether that succeeded.</summary>
    public void AddBoxesToInventory(Action<bool, CommonInventoryResponse?> callback)
    {
        bool hasNoBoxes = BoxCall is null;
        SendBoxes(
            response =>
            {
                if (CommonInventoryData.pIsReady)
                {
                    CommonInventoryData.pInstance.AddGranted(response);
                }
                callback(hasNoBoxes || response is { Success: true }, response);
            });
    }

    private void SendBoxes(Action<CommonInventoryResponse?> onCompleted)
    {
        if (BoxCall is null)
        {
            onCompleted(null);
            return;
        }
        // One entry per box, so that the response also has one for each.
        CommonInventoryRequest[] requests = [.. Boxes.Select(static box => new CommonInventoryRequest { ItemID = box, Quantity = 1 })];
        Send<CommonInventoryResponse>(
            BoxCall,
            WebService.mContentURL,
            () => CommonInventoryService.NewChangeRequest(requests, CommonInventoryData.MAIN_CONTAINER),
            (_, response) =>
            {
                if (response is not null)
                {
                    BoxCall = null;
                    Save();
                }
                onCompleted(response);
            });
    }

    private ApplyRewardsRequest CreateRewardsRequest() => new()
    {
        GameID = GameData.pInstance!._LandData[Land]._ApplyRewardGameId,
        LevelID = Level + 1,
        LevelDifficultyID = Difficulty + 1,
        LevelRewardType = End,
    };

    /// <summary>Sends a call. A repeated call is sent unchanged.</summary>
    private void Send<T>(Call call, string familyURL, Func<ServiceRequest> createRequest, Action<string, T?> onCompleted)
    {
        bool isRepeated = call.Sent is not null;
        if (call.Sent is null)
        {
            call.Sent = StoredCall.From(createRequest());
            Save();
        }
        call.IsPending = true;
        call.Sent.Send<T>(
            familyURL,
            isRepeated,
            onRefused: () =>
            {
                call.Sent = null;
                Save();
                if (!mIsScreenClosed)
                {
                    // If the session has expired, the player is told.
                    TokenMonitor.CheckToken();
                }
            },
            (type, serviceEvent, _, result, _) =>
            {
                if (serviceEvent.IsFinal())
                {
                    call.IsPending = false;
                    onCompleted(type, serviceEvent == ServiceEvent.COMPLETE && result is T response ? response : default);
                }
            });
    }
}
