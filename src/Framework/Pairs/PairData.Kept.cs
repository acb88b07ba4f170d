using System.Linq;

namespace Veltrix.Accounts;

// What could not be sent. The device keeps it, also when the user signs out or the game is killed, until the same user is back.
public partial class PairData
{
    private const string KEPT = "UnsentPairs";

    /// <summary>Notes what the server has not confirmed of the signed-in user.</summary>
    public static void KeepUnsent()
    {
        string user = LoginManager.pChildID;
        if (user.Length == 0)
        {
            return;
        }
        // What was kept of a group that has not arrived since still waits for it.
        List<KeptPair> kept = [.. ReadKept().Where(pair => pair.User != user || mPairData.GetValueOrDefault(pair.DataID)?._Data is null)];
        foreach ((int dataID, PairDataInstance loader) in mPairData)
        {
            kept.AddRange((loader._Data?.pUnsent ?? []).Select(pair => new KeptPair(user, dataID, pair.PairKey, pair.PairValue)));
        }
        KeptNote.WriteList(KEPT, kept);
    }

    /// <summary>Takes up what was kept of this group, and sends it.</summary>
    internal void TakeKept()
    {
        List<KeptPair> kept = ReadKept();
        KeptPair[] own = [.. kept.Where(pair => pair.User == LoginManager.pChildID && pair.DataID == _DataID)];
        if (own.Length == 0)
        {
            return;
        }
        Array.ForEach(own, pair => SetValue(pair.Key, pair.Value));
        SendUnsent(_DataID);
        KeepUnsent();
    }

    /// <summary>Keeps what was lost. What is kept already must not come back when the server has something newer.</summary>
    private static void NoteUnsent(bool isLost)
    {
        if (isLost || Runtime.Current.Store.Has(KEPT))
        {
            KeepUnsent();
        }
    }

    private static List<KeptPair> ReadKept() => KeptNote.Read<List<KeptPair>>(KEPT) ?? [];

    private sealed record KeptPair(string User, int DataID, string Key, string Value);
}
