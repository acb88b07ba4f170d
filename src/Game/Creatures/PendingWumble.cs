namespace Brindlemoor.Creatures;

/// <summary>
/// Keeps the records of new creatures on the device until they are saved in the inventory entries, so that names and clothes survive
/// if the game is closed. Each user has separate records.
/// </summary>
public static class PendingWumble
{
    private static string pStorageKey => $"{DataManager.WUMBLE_DATA}/{UserInfo.pInstance?.UserID}";

    /// <summary>Returns the record for an inventory id, or with 0 that of the creature that has no inventory entry yet.</summary>
    public static WumbleData? Read(int inventoryID = 0) =>
        EncryptedStorage.Read<string>(GetStorageKey(inventoryID)) is { } text ? WumbleData.Parse(text) : null;

    public static void Write(WumbleData wumble) => EncryptedStorage.Write(GetStorageKey(wumble._InventoryID), wumble.ToJson());

    public static void Remove(int inventoryID = 0) => EncryptedStorage.Remove(GetStorageKey(inventoryID));

    /// <summary>Stores the record under the creature's new inventory id.</summary>
    public static void Assign(WumbleData wumble, int inventoryID)
    {
        wumble._InventoryID = inventoryID;
        Write(wumble);
        Remove();
    }

    private static string GetStorageKey(int inventoryID) => inventoryID == 0 ? pStorageKey : $"{pStorageKey}/{inventoryID}";
}
