namespace Brindlemoor.Creatures;

/// <summary>
/// The record of the creature that the player makes: the device keeps it until the creature's entry bears it, so that name and
/// clothes outlast a game that is closed in between. Each user has one.
/// </summary>
public static class KeptWumble
{
    private static string pNote => $"{DataManager.WUMBLE_DATA}/{UserInfo.pInstance?.UserID}";

    public static WumbleData? Read() => KeptNote.Read<string>(pNote) is { } text ? WumbleData.Parse(text) : null;

    public static void Write(WumbleData wumble) => KeptNote.Write(pNote, wumble.ToJson());

    public static void Remove() => KeptNote.Remove(pNote);
}
