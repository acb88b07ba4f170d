using System.Globalization;
using System.Linq;

namespace Brindlemoor.Events;

/// <summary>
/// What the player takes out of the daily chest or the large box. The device keeps the call until the player's data tell of it, so
/// that the next start makes up for what a closed game left open.
/// </summary>
public static class TakenBox
{
    private const string CHEST = "takenStep";
    private const string LARGE = "takenLargeBox";

    /// <summary>Takes a step of the chest.</summary>
    /// <param name="then">Hears whether its box is the player's. The same can be asked again.</param>
    public static void TakeStep(int step, int item, Action<bool> then) => Take(CHEST, step, [item], then);

    public static void TakeLargeBox(int index, IEnumerable<int> items, Action<bool> then) => Take(LARGE, index, items, then);

    /// <summary>The player's data tell of the step that was taken. When that is saved, nothing is left to make up for.</summary>
    public static void CloseStep() => Close(CHEST);

    public static void CloseLargeBox() => Close(LARGE);

    /// <summary>Makes up for what an earlier game has left open. In the same scene the player asks again.</summary>
    public static void Resume(bool isNewScene)
    {
        if (isNewScene)
        {
            Resume(CHEST, static step => RewardManager.pInstance!.NoteStep(step));
            Resume(LARGE, static index => RewardManager.pInstance!.NoteLargeBox(index));
        }
    }

    private static void Close(string name) => PairData.SaveAll(isSaved =>
    {
        if (isSaved)
        {
            OccasionCall.Forget(name);
        }
    });

    private static void Resume(string name, Action<int> note)
    {
        if (OccasionCall.Find(name) is { } open)
        {
            Send(open, answer =>
            {
                if (answer is not null && RewardManager.pInstance != null)
                {
                    Screens.UiRewardDisplay.ShowArrival(answer);
                    note(int.Parse(open.pOccasion, CultureInfo.InvariantCulture));
                }
            });
        }
    }

    private static void Take(string name, int index, IEnumerable<int> items, Action<bool> then)
    {
        var taken = OccasionCall.For(name, index.ToString(CultureInfo.InvariantCulture), () => CommonInventoryService.NewChange(
            [.. items.Select(static item => new CommonInventoryRequest { ItemID = item, Quantity = 1 })],
            CommonInventoryData.MAIN_CONTAINER));
        Send(taken, answer =>
        {
            CommonInventoryData.pInstance.AddGranted(answer);
            then(answer is not null);
        });
    }

    /// <summary>The answer is none when nothing was given. Nobody hears it when somebody else has signed in meanwhile.</summary>
    private static void Send(OccasionCall call, Action<CommonInventoryResponse?> then)
    {
        string? user = UserInfo.pInstance?.UserID;
        call.Send<CommonInventoryResponse>(WebService.mContentURL, (_, serviceEvent, _, result, _) =>
        {
            if (serviceEvent.IsFinal() && user == UserInfo.pInstance?.UserID)
            {
                then(result is CommonInventoryResponse { Success: true } answer ? answer : null);
            }
        });
    }
}
