using System.Linq;

namespace Veltrix.Accounts;

// Values that could not be sent are stored on the device until the same user logs in again, also if the game is killed. If the
// server then has a value that can't come from this device, the user has played on another one, and the server's value stays.
public partial class PairData
{
    private const string UNSENT_PAIRS_KEY = "UnsentPairs";

    /// <summary>Seconds without a response after which values are stored on the device; most responses arrive sooner.</summary>
    private const float SECONDS_BEFORE_STORING = 5f;

    /// <summary>Hashes of all values that an unconfirmed key has had since the last confirmed one; the server may have any of them.</summary>
    private readonly Dictionary<string, HashSet<string>> mEarlierHashes = [];

    /// <summary>Stores the logged-in user's unconfirmed values on the device.</summary>
    public static void StoreUnsent()
    {
        string user = LoginManager.pChildID;
        if (user.Length == 0)
        {
            return;
        }
        // Stored values of a group that isn't loaded yet are kept for it.
        List<StoredPair> storedPairs = [.. ReadStoredPairs().Where(pair => pair.User != user || mPairData.GetValueOrDefault(pair.DataID)?._Data is null)];
        foreach ((int dataID, PairDataInstance loader) in mPairData)
        {
            if (loader._Data is { } group)
            {
                storedPairs.AddRange(group.pUnsent.Select(
                    pair => new StoredPair(user, dataID, pair.PairKey, pair.PairValue, group.mEarlierHashes.GetValueOrDefault(pair.PairKey))));
            }
        }
        EncryptedStorage.WriteList(UNSENT_PAIRS_KEY, storedPairs);
    }

    /// <summary>Restores the stored values of this group, unless the server has newer ones, and sends them.</summary>
    internal void RestoreUnsent()
    {
        List<StoredPair> storedPairs = ReadStoredPairs();
        StoredPair[] groupPairs = [.. storedPairs.Where(pair => pair.User == LoginManager.pChildID && pair.DataID == _DataID)];
        if (groupPairs.Length == 0)
        {
            return;
        }
        foreach (StoredPair pair in groupPairs.Where(pair => pair.Earlier?.Contains(GetValueHash(pair.Key)) != false))
        {
            mEarlierHashes[pair.Key] = pair.Earlier ?? [];
            SetValue(pair.Key, pair.Value);
        }
        SendUnsent(_DataID);
        StoreUnsent();
    }

    /// <summary>Returns the hash of a key's value; a missing value also has one.</summary>
    private string GetValueHash(string key) => Utilities.GetMd5Hash(GetValue(key));

    private void AddEarlierHash(string key)
    {
        if (_DataID < 0)
        {
            // These are the attributes of an inventory entry, which are stored elsewhere.
            return;
        }
        if (!mEarlierHashes.TryGetValue(key, out HashSet<string>? hashes))
        {
            mEarlierHashes[key] = hashes = [];
        }
        hashes.Add(GetValueHash(key));
    }

    private static List<StoredPair> ReadStoredPairs() => EncryptedStorage.Read<List<StoredPair>>(UNSENT_PAIRS_KEY) ?? [];

    /// <param name="Earlier">Null in data from older versions of the game; such values are always restored.</param>
    private sealed record StoredPair(string User, int DataID, string Key, string Value, HashSet<string>? Earlier);
}
