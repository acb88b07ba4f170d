namespace Brindlemoor.Creatures;

/// <summary>
/// The records of creatures that the player has made: the device keeps each until the creature's entry bears it, so that name and
/// clothes outlast a game that is closed in between. Each user has some.
/// </summary>
public static class KeptWumble
{
    private static string pNote => $"{DataManager.WUMBLE_DATA}/{UserInfo.pInstance?.UserID}";

    /// <summary>The record of a creature by its entry; without an id, of the one that has no entry yet.</summary>
    public static WumbleData? Read(int inventoryID = 0) => KeptNote.Read<string>(NoteOf(inventoryID)) is { } text ? WumbleData.Parse(text) : null;

    public static void Write(WumbleData wumble) => KeptNote.Write(NoteOf(wumble._InventoryID), wumble.ToJson());

    public static void Remove(int inventoryID = 0) => KeptNote.Remove(NoteOf(inventoryID));

    /// <summary>The creature that had no entry yet has one now.</summary>
    public static void Assign(WumbleData wumble, int inventoryID)
    {
        wumble._InventoryID = inventoryID;
        Write(wumble);
        Remove();
    }

    private static string NoteOf(int inventoryID) => inventoryID == 0 ? pNote : $"{pNote}/{inventoryID}";
}
