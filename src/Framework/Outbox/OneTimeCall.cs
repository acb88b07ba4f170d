namespace Veltrix.Web;

/// <summary>
/// A call that counts only once on its occasion. The device stores the latest one of each name for the logged-in user: after a lost
/// response or a restart it is sent again unchanged, and the server repeats its first response.
/// </summary>
public sealed class OneTimeCall
{
    private readonly string mStorageKey;
    private readonly StoredData mStored;

    private OneTimeCall(string storageKey, StoredData stored, bool isRepeated) => (mStorageKey, mStored, pIsRepeated) = (storageKey, stored, isRepeated);

    public string pOccasion => mStored.Occasion;

    /// <summary>Whether it was sent before, so that its result may already be part of the loaded player data.</summary>
    public bool pIsRepeated { get; }

    /// <summary>Returns the stored call with this name, or null.</summary>
    public static OneTimeCall? Find(string name) =>
        EncryptedStorage.Read<StoredData>(GetStorageKey(name)) is { } stored ? new OneTimeCall(GetStorageKey(name), stored, isRepeated: true) : null;

    /// <summary>Returns the stored call for this occasion, or else creates one.</summary>
    public static OneTimeCall GetOrCreate(string name, string occasion, Func<ServiceRequest> createRequest) =>
        Find(name) is { } stored && stored.pOccasion == occasion
            ? stored
            : new OneTimeCall(GetStorageKey(name), new StoredData(occasion, StoredCall.From(createRequest())), isRepeated: false);

    public static void Remove(string name) => EncryptedStorage.Remove(GetStorageKey(name));

    public void Send<T>(string familyURL, ServiceEventHandler callback)
    {
        EncryptedStorage.Write(mStorageKey, mStored);
        mStored.Call.Send<T>(familyURL, pIsRepeated, () => EncryptedStorage.Remove(mStorageKey), callback);
    }

    private static string GetStorageKey(string name) => name + "/" + UserInfo.pInstance?.UserID;

    private sealed record StoredData(string Occasion, StoredCall Call);
}
