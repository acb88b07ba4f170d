using System.Text.Json;

namespace Veltrix.Web;

/// <summary>
/// Calls that must count exactly once and don't depend on each other. The device stores them for the logged-in player until they are
/// answered: an unanswered call is sent again unchanged, also after a restart. The kinds of calls are listed in
/// <see cref="GameUtilities.pDataLifecycles"/>.
/// </summary>
public static class Outbox
{
    private const string STORAGE_KEY_PREFIX = "outbox/";

    /// <summary>Most calls that needn't be stored at once are answered within this time, and so never have to be stored.</summary>
    private const float SECONDS_UNTIL_STORED = 0.5f;

    /// <summary>The kinds whose unanswered calls are loaded; those of the others are only in the stored data.</summary>
    private static readonly List<OutboxKind> mLoadedKinds = [];

    /// <summary>The stored data: the unanswered calls by the name of their kind.</summary>
    private static Dictionary<string, JsonElement>? mStoredCalls;

    private static float? mNextStoreTime;

    private static string pStorageKey => STORAGE_KEY_PREFIX + UserInfo.pInstance?.UserID;

    /// <summary>Continues sending all unanswered calls.</summary>
    public static void Resume()
    {
        foreach (DataLifecycle lifecycle in GameUtilities.pDataLifecycles)
        {
            lifecycle.Calls?.Resume();
        }
    }

    /// <summary>Stores the unanswered calls if that is due, or without waiting if <paramref name="all"/> is set.</summary>
    public static void Store(bool all)
    {
        if (mStoredCalls is null || !(all ? mNextStoreTime is not null : Runtime.Current.Time.UnscaledNow > mNextStoreTime))
        {
            return;
        }
        mNextStoreTime = null;
        foreach (OutboxKind kind in mLoadedKinds)
        {
            if (kind.SerializePendingCalls() is { } calls)
            {
                mStoredCalls[kind.pName] = calls;
            }
            else
            {
                mStoredCalls.Remove(kind.pName);
            }
        }
        if (mStoredCalls.Count == 0)
        {
            EncryptedStorage.Remove(pStorageKey);
        }
        else
        {
            EncryptedStorage.Write(pStorageKey, mStoredCalls);
        }
    }

    /// <summary>Drops the player's calls from memory; they stay stored on the device.</summary>
    public static void Reset()
    {
        Store(all: true);
        mLoadedKinds.ForEach(static kind => kind.Reset());
        mLoadedKinds.Clear();
        mStoredCalls = null;
        mNextStoreTime = null;
    }

    /// <summary>Returns the stored calls of a kind.</summary>
    internal static T? Read<T>(OutboxKind kind) where T : class
    {
        mStoredCalls ??= EncryptedStorage.Read<Dictionary<string, JsonElement>>(pStorageKey) ?? [];
        mLoadedKinds.Add(kind);
        try
        {
            return mStoredCalls.TryGetValue(kind.pName, out JsonElement calls) ? calls.Deserialize<T>() : null;
        }
        catch (JsonException failure)
        {
            VlxDebug.LogError($"The stored calls of {kind.pName} can't be read: {failure.Message}");
            return null;
        }
    }

    internal static void StoreSoon() => mNextStoreTime ??= Runtime.Current.Time.UnscaledNow + SECONDS_UNTIL_STORED;
}
