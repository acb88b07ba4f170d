using System.Linq;
using Veltrix.Achievement;

namespace Brindlemoor.Screens;

public partial class LevelReport
{
    /// <summary>
    /// Reports how the level ended. The handler gets one COMPLETE with the services' answer, without one when there was nothing
    /// to report, or one ERROR, after which the same can be asked again.
    /// </summary>
    public void AskForRewards(ServiceEventHandler callback)
    {
        if (Payment is null)
        {
            callback("", ServiceEvent.COMPLETE, 1f, null, null);
        }
        else if (Achievement > 0)
        {
            Send<AchievementReward[]>(Payment, WebService.mAchievementURL, () => AchievementService.NewAchievement(Achievement), OnAnswer);
        }
        else
        {
            Send<ApplyRewardsResponse>(Payment, WebService.mContentV2URL, () => AchievementService.NewLevelEnd(NewRequest()), OnAnswer);
        }

        void OnAnswer<T>(string type, T? answer) where T : class
        {
            bool isAnswered = !IsGone(answer);
            if (isAnswered)
            {
                Payment = null;
                Write();
            }
            callback(type, isAnswered ? ServiceEvent.COMPLETE : ServiceEvent.ERROR, 1f, answer, null);
        }
    }

    /// <summary>Puts the boxes into the inventory. The callback hears whether they are there.</summary>
    public void GiveBoxes(Action<bool, CommonInventoryResponse?> callback)
    {
        bool isNothingFound = Finding is null;
        HandInBoxes(
            answer =>
            {
                if (CommonInventoryData.pIsReady)
                {
                    CommonInventoryData.pInstance.AddGranted(answer);
                }
                callback(isNothingFound || answer is { Success: true }, answer);
            });
    }

    private void HandInBoxes(Action<CommonInventoryResponse?> then)
    {
        if (Finding is null)
        {
            then(null);
            return;
        }
        // A line for each box, so that the answer has one, too.
        CommonInventoryRequest[] found = [.. Boxes.Select(static box => new CommonInventoryRequest { ItemID = box, Quantity = 1 })];
        Send<CommonInventoryResponse>(Finding, WebService.mContentURL, () => CommonInventoryService.NewChange(found, CommonInventoryData.MAIN_CONTAINER), (_, answer) =>
        {
            if (answer is not null)
            {
                Finding = null;
                Write();
            }
            then(answer);
        });
    }

    private ApplyRewardsRequest NewRequest() => new()
    {
        GameID = GameData.pInstance!._LandData[Land]._ApplyRewardGameId,
        LevelID = Level + 1,
        LevelDifficultyID = Difficulty + 1,
        LevelRewardType = End,
    };

    /// <summary>Sends a call, again as it was if it is not the first time.</summary>
    private void Send<T>(Call call, string familyURL, Func<ServiceRequest> write, Action<string, T?> then)
    {
        bool isRepeated = call.Sent is not null;
        if (call.Sent is null)
        {
            call.Sent = KeptCall.Of(write());
            Write();
        }
        call.IsOnItsWay = true;
        call.Sent.Send<T>(
            familyURL,
            isRepeated,
            forget: () =>
            {
                call.Sent = null;
                Write();
                if (!mIsLeft)
                {
                    // The session may have ended: then the player is told.
                    TokenMonitor.CheckToken();
                }
            },
            (type, serviceEvent, _, result, _) =>
            {
                if (serviceEvent.IsFinal())
                {
                    call.IsOnItsWay = false;
                    then(type, serviceEvent == ServiceEvent.COMPLETE && result is T answer ? answer : default);
                }
            });
    }
}
