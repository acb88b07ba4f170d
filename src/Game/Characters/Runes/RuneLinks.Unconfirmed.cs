using System.Linq;

namespace Brindlemoor.Characters;

// The device keeps each side of a link until the services have it, so that a game which ends without a connection loses none.
public static partial class RuneLinks
{
    private static string pNote => "runeLinks/" + UserInfo.pInstance?.UserID;

    /// <summary>Tells the services what they have not confirmed.</summary>
    public static void Resume()
    {
        if (!CommonInventoryData.pIsReady || CommonInventoryData.pHasFailed)
        {
            return;
        }
        foreach (Unconfirmed open in Read())
        {
            if (CommonInventoryData.pInstance.FindItemByUserInventoryID(open.Entry) is { } entry)
            {
                Send(entry, open);
            }
            else
            {
                Forget(open);
            }
        }
    }

    private static void Write(params Side[] sides)
    {
        (UserItemData Entry, Unconfirmed Open)[] changes = Array.ConvertAll(sides, static side => (side.Entry, new Unconfirmed(side.Entry.UserInventoryID, side.Key, side.Value)));
        Keep([.. Read().Where(old => !Array.Exists(changes, change => (change.Open.Entry, change.Open.Key) == (old.Entry, old.Key))), .. changes.Select(static change => change.Open)]);
        Array.ForEach(changes, static change => Send(change.Entry, change.Open));
    }

    private static void Send(UserItemData entry, Unconfirmed open) => ItemManager.UpdateItemPairData(entry, open.Key, open.Value, syncWithServer: true, isSaved =>
    {
        if (isSaved)
        {
            Forget(open);
        }
    });

    private static List<Unconfirmed> Read() => KeptNote.Read<List<Unconfirmed>>(pNote) ?? [];

    private static void Forget(Unconfirmed open) => Keep([.. Read().Where(other => other != open)]);

    private static void Keep(List<Unconfirmed> open)
    {
        if (UserInfo.pIsReady)
        {
            // Without a player it is a workbench, of which nothing is kept.
            KeptNote.WriteList(pNote, open);
        }
    }

    /// <summary>What one of the two bears.</summary>
    private readonly record struct Side(UserItemData Entry, string Key, string Value);

    private sealed record Unconfirmed(int Entry, string Key, string Value);
}
