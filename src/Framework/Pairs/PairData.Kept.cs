using System.Linq;

namespace Veltrix.Accounts;

// What could not be sent. The device keeps it, also when the user signs out or the game is killed, until the same user is back.
// If the server then has a value that it can't have from this device, somebody has played on another one: that value stays.
public partial class PairData
{
    private const string KEPT = "UnsentPairs";

    /// <summary>An answer mostly comes sooner than a note could be written.</summary>
    private const float LONG_WAIT = 5f;

    /// <summary>The hashes of all values that an unconfirmed key has had since the server confirmed one: it may have any of them.</summary>
    private readonly Dictionary<string, HashSet<string>> mEarlier = [];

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
            if (loader._Data is { } group)
            {
                kept.AddRange(group.pUnsent.Select(pair => new KeptPair(user, dataID, pair.PairKey, pair.PairValue, group.mEarlier.GetValueOrDefault(pair.PairKey))));
            }
        }
        KeptNote.WriteList(KEPT, kept);
    }

    /// <summary>Takes up what was kept of this group, unless the server has something newer, and sends it.</summary>
    internal void TakeKept()
    {
        List<KeptPair> kept = ReadKept();
        KeptPair[] own = [.. kept.Where(pair => pair.User == LoginManager.pChildID && pair.DataID == _DataID)];
        if (own.Length == 0)
        {
            return;
        }
        foreach (KeptPair pair in own.Where(pair => pair.Earlier?.Contains(HashOf(pair.Key)) != false))
        {
            mEarlier[pair.Key] = pair.Earlier ?? [];
            SetValue(pair.Key, pair.Value);
        }
        SendUnsent(_DataID);
        KeepUnsent();
    }

    /// <summary>A key without a value has a hash as well.</summary>
    private string HashOf(string key) => Utilities.GetMd5Hash(GetValue(key));

    private void NoteEarlier(string key)
    {
        if (_DataID < 0)
        {
            // Attributes of an entry, which are kept elsewhere.
            return;
        }
        if (!mEarlier.TryGetValue(key, out HashSet<string>? earlier))
        {
            mEarlier[key] = earlier = [];
        }
        earlier.Add(HashOf(key));
    }

    private static List<KeptPair> ReadKept() => KeptNote.Read<List<KeptPair>>(KEPT) ?? [];

    /// <param name="Earlier">Earlier versions noted none: what they kept is always taken up.</param>
    private sealed record KeptPair(string User, int DataID, string Key, string Value, HashSet<string>? Earlier);
}
