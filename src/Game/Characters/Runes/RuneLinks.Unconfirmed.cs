using System.Linq;

namespace Brindlemoor.Characters;

// The device stores each side of a link until the server has confirmed it. So no link is lost if the game ends without a connection.
public static partial class RuneLinks
{
    private static string pStorageKey => "runeLinks/" + UserInfo.pInstance?.UserID;

    /// <summary>Sends all changes that the server has not confirmed.</summary>
    public static void Resume()
    {
        if (!CommonInventoryData.pIsReady || CommonInventoryData.pHasFailed)
        {
            return;
        }
        foreach (UnconfirmedSide unconfirmed in Read())
        {
            if (CommonInventoryData.pInstance.FindItemByUserInventoryID(unconfirmed.Entry) is { } entry)
            {
                Send(entry, unconfirmed);
            }
            else
            {
                Remove(unconfirmed);
            }
        }
    }

    /// <summary>Changes sides of links: stores them on the device and sends them to the server.</summary>
    private static void Write(params Side[] sides)
    {
        (UserItemData Entry, UnconfirmedSide Open)[] changes = Array.ConvertAll(
            sides, static side => (side.Entry, new UnconfirmedSide(side.Entry.UserInventoryID, side.Key, side.Value)));
        Store(
        [
            .. Read().Where(old => !Array.Exists(changes, change => (change.Open.Entry, change.Open.Key) == (old.Entry, old.Key))),
            .. changes.Select(static change => change.Open),
        ]);
        Array.ForEach(changes, static change => Send(change.Entry, change.Open));
    }

    private static void Send(UserItemData entry, UnconfirmedSide unconfirmed) =>
        ItemManager.UpdateItemPairData(entry, unconfirmed.Key, unconfirmed.Value, syncWithServer: true, isSaved =>
        {
            if (isSaved)
            {
                Remove(unconfirmed);
            }
        });

    private static List<UnconfirmedSide> Read() => EncryptedStorage.Read<List<UnconfirmedSide>>(pStorageKey) ?? [];

    private static void Remove(UnconfirmedSide unconfirmed) => Store([.. Read().Where(other => other != unconfirmed)]);

    private static void Store(List<UnconfirmedSide> unconfirmed)
    {
        if (UserInfo.pIsReady)
        {
            // Without a logged-in user this is a developer's workbench, and nothing is stored.
            EncryptedStorage.WriteList(pStorageKey, unconfirmed);
        }
    }

    /// <summary>One side of a link: an attribute of the character or of the rune.</summary>
    private readonly record struct Side(UserItemData Entry, string Key, string Value);

    private sealed record UnconfirmedSide(int Entry, string Key, string Value);
}
