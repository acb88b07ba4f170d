using System.Linq;

namespace Brindlemoor.Events;

/// <summary>
/// What the player takes out of the daily chest or the large box. The device notes it until the services have it and the player's
/// data tell so: a call is sent again as it was, so it counts once, and the next start makes up for what a closed game left open.
/// </summary>
public sealed class TakenBox
{
    private const string NOTE = "takenBox";
    private const string CHEST = "Chest";
    private const string LARGE = "Large";

    /// <summary>The step of the chest, or the large box.</summary>
    public int Index { get; set; }

    public KeptCall? Sent { get; set; }

    /// <summary>Takes a step of the chest.</summary>
    /// <param name="then">Hears whether its box is the player's. The same can be asked again.</param>
    public static void TakeStep(int step, int item, Action<bool> then) => Take(CHEST, step, [item], then);

    public static void TakeLargeBox(int index, IEnumerable<int> items, Action<bool> then) => Take(LARGE, index, items, then);

    /// <summary>The player's data tell of what was taken. When that is saved, nothing is left to make up for.</summary>
    public static void Close() => PairData.SaveAll(static isSaved =>
    {
        if (isSaved)
        {
            KeptNote.Remove(NameNote(CHEST));
            KeptNote.Remove(NameNote(LARGE));
        }
    });

    /// <summary>Makes up for what an earlier game has left open.</summary>
    public static void Resume()
    {
        foreach (string kind in (string[])[CHEST, LARGE])
        {
            if (KeptNote.Read<TakenBox>(NameNote(kind)) is { Sent: not null } open)
            {
                open.Send(kind, answer =>
                {
                    if (answer is null || RewardManager.pInstance == null)
                    {
                        return;
                    }
                    CommonInventoryData.pInstance?.Recount([.. (answer.CommonInventoryIDs ?? []).Select(static line => line.CommonInventoryID)]);
                    if (kind == CHEST)
                    {
                        RewardManager.pInstance.NoteStep(open.Index);
                    }
                    else
                    {
                        RewardManager.pInstance.NoteLargeBox(open.Index);
                    }
                });
            }
        }
    }

    private static string NameNote(string kind) => NOTE + kind + UserInfo.pInstance?.UserID;

    private static void Take(string kind, int index, IEnumerable<int> items, Action<bool> then)
    {
        if (KeptNote.Read<TakenBox>(NameNote(kind)) is not { Sent: not null } taken || taken.Index != index)
        {
            CommonInventoryRequest[] boxes = [.. items.Select(static item => new CommonInventoryRequest { ItemID = item, Quantity = 1 })];
            taken = new TakenBox { Index = index, Sent = KeptCall.Of(CommonInventoryService.NewChange(boxes, CommonInventoryData.MAIN_CONTAINER)) };
            KeptNote.Write(NameNote(kind), taken);
        }
        taken.Send(kind, answer =>
        {
            foreach (CommonInventoryResponseItem box in answer?.CommonInventoryIDs ?? [])
            {
                CommonInventoryData.pInstance?.AddGrantedItem(box.ItemID, box.CommonInventoryID, 1);
            }
            then(answer is not null);
        });
    }

    private void Send(string kind, Action<CommonInventoryResponse?> then)
    {
        string note = NameNote(kind);
        ServiceRequest request = Sent!.ToRequest(WebService.mContentURL);
        request._EventDelegate = (_, serviceEvent, _, result, _) =>
        {
            if (!serviceEvent.IsFinal() || note != NameNote(kind))
            {
                // Not the end, or somebody else has signed in: the note of this player stays.
                return;
            }
            var answer = result as CommonInventoryResponse;
            if (request.pIsRefused || answer is { Success: false })
            {
                // Nothing was done, and the next call is signed anew.
                KeptNote.Remove(note);
            }
            then(answer is { Success: true } ? answer : null);
        };
        ServiceCall<CommonInventoryResponse>.Create(request).DoSet();
    }
}
