using System.Linq;

namespace Veltrix.Items;

// A save without a callback, such as that of a potion drunk in a battle, is stored on the device until the server has answered it.
// Otherwise items that were used up while the server was unreachable would be back after the next start.
public partial class CommonInventoryData
{
    /// <summary>
    /// Key of the stored saves of all players of the device, because an inventory is loaded before its player is known. Each call is
    /// signed for its own player.
    /// </summary>
    private const string STORED_CALLS_KEY = "inventoryChanges";

    /// <summary>Saves from this session that the server has not answered.</summary>
    private readonly List<StoredCall> mUnansweredSaves = [];

    /// <summary>Sends the saves that earlier sessions left, and then calls <paramref name="then"/>, whether or not they were answered.</summary>
    private static void SendStored(Action then)
    {
        List<StoredCall> stored = LoadStoredCalls();
        int pendingCount = stored.Count + 1;
        stored.ForEach(call => SendStored(call, (_, serviceEvent, _, _, _) =>
        {
            if (serviceEvent.IsFinal())
            {
                CountDown();
            }
        }));
        CountDown();

        void CountDown()
        {
            if (--pendingCount == 0)
            {
                then();
            }
        }
    }

    private static void SendStored(StoredCall call, ServiceEventHandler callback)
    {
        // An error from a failing server is no refusal: the call is sent until the server works again.
        call.Send<CommonInventoryResponse>(WebService.mContentURL, isRepeated: true, Forget, (type, serviceEvent, progress, result, userData) =>
        {
            // Only a real response counts, not e.g. the login page of a Wi-Fi network.
            if (result is CommonInventoryResponse)
            {
                Forget();
            }
            callback(type, serviceEvent, progress, result, userData);
        });

        void Forget() => EncryptedStorage.WriteList(STORED_CALLS_KEY, LoadStoredCalls().FindAll(stored => !IsSame(stored, call)));
    }

    private static List<StoredCall> LoadStoredCalls() => EncryptedStorage.Read<List<StoredCall>>(STORED_CALLS_KEY) ?? [];

    private static bool IsSame(StoredCall first, StoredCall second) => first.Fields.SequenceEqual(second.Fields);

    private void StoreAndSend(CommonInventoryRequest[] changes)
    {
        StoredCall call = StoredCall.From(CommonInventoryService.NewChangeRequest(changes, mContainerId));
        EncryptedStorage.WriteList(STORED_CALLS_KEY, [.. LoadStoredCalls(), call]);
        Send(call);
    }

    private void SendUnansweredSaves()
    {
        StoredCall[] calls = [.. mUnansweredSaves];
        mUnansweredSaves.Clear();
        Array.ForEach(calls, Send);
    }

    private void Send(StoredCall call) => SendStored(call, CreateHandler("SET_INVENTORY", result =>
    {
        if (result is CommonInventoryResponse { Success: true } response)
        {
            Apply(response, unitsPerLine: 0);
        }
        else if (LoadStoredCalls().Exists(stored => IsSame(stored, call)))
        {
            mUnansweredSaves.Add(call);
        }
        else
        {
            // If the server refuses, it may have fewer units than are shown here.
            Reload();
        }
    }));
}
