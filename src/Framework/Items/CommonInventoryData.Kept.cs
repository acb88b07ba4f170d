using System.Linq;

namespace Veltrix.Items;

// A saving of which nobody hears the end, such as that of a potion drunk in a battle, stays on the device until the services have
// answered it. Otherwise what was used up while they were gone would be back after the next start.
public partial class CommonInventoryData
{
    /// <summary>One note for all players of the device, since an inventory is loaded before it is known whose it is. Each call is signed for its own player.</summary>
    private const string KEPT_NOTE = "inventoryChanges";

    /// <summary>Savings that got no answer in this game.</summary>
    private readonly List<KeptCall> mUnanswered = [];

    /// <summary>Sends what earlier games have left, and then says so whether or not it was answered.</summary>
    private static void SendKept(Action then)
    {
        List<KeptCall> kept = ReadKept();
        int waiting = kept.Count + 1;
        kept.ForEach(call => SendKept(call, (_, serviceEvent, _, _, _) =>
        {
            if (serviceEvent.IsFinal())
            {
                CountDown();
            }
        }));
        CountDown();

        void CountDown()
        {
            if (--waiting == 0)
            {
                then();
            }
        }
    }

    private static void SendKept(KeptCall call, ServiceEventHandler callback)
    {
        // Services in trouble refuse nothing: it is sent until they are well again.
        call.Send<CommonInventoryResponse>(WebService.mContentURL, isRepeated: true, Forget, (type, serviceEvent, progress, result, userData) =>
        {
            // A page of somebody else's network is no answer.
            if (result is CommonInventoryResponse)
            {
                Forget();
            }
            callback(type, serviceEvent, progress, result, userData);
        });

        void Forget() => KeptNote.WriteList(KEPT_NOTE, ReadKept().FindAll(kept => !IsSame(kept, call)));
    }

    private static List<KeptCall> ReadKept() => KeptNote.Read<List<KeptCall>>(KEPT_NOTE) ?? [];

    private static bool IsSame(KeptCall one, KeptCall other) => one.Fields.SequenceEqual(other.Fields);

    private void Keep(CommonInventoryRequest[] changes)
    {
        KeptCall call = KeptCall.Of(CommonInventoryService.NewChange(changes, mContainerId));
        KeptNote.WriteList(KEPT_NOTE, [.. ReadKept(), call]);
        Send(call);
    }

    private void SendUnanswered()
    {
        KeptCall[] calls = [.. mUnanswered];
        mUnanswered.Clear();
        Array.ForEach(calls, Send);
    }

    private void Send(KeptCall call) => SendKept(call, WhenDone("SET_INVENTORY", result =>
    {
        if (result is CommonInventoryResponse { Success: true } answer)
        {
            Apply(answer, unitsPerLine: 0);
        }
        else if (ReadKept().Exists(kept => IsSame(kept, call)))
        {
            mUnanswered.Add(call);
        }
    }));
}
