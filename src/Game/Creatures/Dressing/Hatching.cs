using System.Globalization;
using Brindlemoor.Items;

namespace Brindlemoor.Creatures;

/// <summary>
/// Turns an egg into a creature. One request removes the egg and adds the creature, so the player always has exactly one of the two.
/// If there is no response, the same request is sent again, even after the game was closed; until then the device keeps the
/// creature's record.
/// </summary>
public static class Hatching
{
    private const string CALL_NAME = "hatching";

    /// <summary>Identifies a hatching by the number of creatures that the player owns, which never decreases.</summary>
    private static string pHatchingID =>
        (CommonInventoryData.pInstance.GetItems(ItemCategory.WUMBLE_LEADER)?.Length ?? 0).ToString(CultureInfo.InvariantCulture);

    /// <summary>Returns the creature whose hatching has begun but has no response yet, or null.</summary>
    public static WumbleData? FindPending() => OneTimeCall.Find(CALL_NAME)?.pOccasion == pHatchingID ? PendingWumble.Read() : null;

    /// <summary>
    /// Hands in an egg, or repeats the request of an unfinished hatching. The callback gets the creature's inventory entry, or null:
    /// if the server did not respond, <see cref="FindPending"/> then returns the creature; if it refused, the player still has the
    /// egg.
    /// </summary>
    public static void Begin(UserItemData egg, WumbleData wumble, Action<UserItemData?> then)
    {
        PendingWumble.Write(wumble);
        string? user = UserInfo.pInstance?.UserID;
        var call = OneTimeCall.GetOrCreate(CALL_NAME, pHatchingID, () => CommonInventoryService.NewChangeRequest(
            [
                new CommonInventoryRequest { ItemID = egg.Item.ItemID, CommonInventoryID = egg.UserInventoryID, Quantity = -1 },
                new CommonInventoryRequest { ItemID = wumble._Id, Quantity = 1 },
            ],
            CommonInventoryData.MAIN_CONTAINER));
        call.Send<CommonInventoryResponse>(
            WebService.mContentURL,
            (_, serviceEvent, _, result, _) =>
            {
                if (!serviceEvent.IsFinal() || user != UserInfo.pInstance?.UserID)
                {
                    return;
                }
                if (result is CommonInventoryResponse { Success: true } response)
                {
                    OneTimeCall.Remove(CALL_NAME);
                    ReplaceEgg(egg, wumble, response, then);
                }
                else if (call.pIsRepeated && FindPending() is null)
                {
                    // The repeated request came from an earlier session and was never carried out, or the egg would be gone. So a
                    // new request is sent.
                    Begin(egg, wumble, then);
                }
                else
                {
                    if (OneTimeCall.Find(CALL_NAME) is null)
                    {
                        PendingWumble.Remove();
                    }
                    then(null);
                }
            });
    }

    private static void ReplaceEgg(UserItemData egg, WumbleData wumble, CommonInventoryResponse response, Action<UserItemData?> then)
    {
        CommonInventoryData inventory = CommonInventoryData.pInstance;
        // The response lists only added items, not the removed egg.
        (wumble._Id, int id) = response.CommonInventoryIDs is [var creature, ..] ? (creature.ItemID, creature.CommonInventoryID) : (wumble._Id, 0);
        if (inventory.FindItemByUserInventoryID(id) is { } existing)
        {
            // The inventory was reloaded in the meantime.
            SaveRecord(existing, wumble);
            then(existing);
            return;
        }
        inventory.RemoveItem(egg, 1);
        inventory.AddGrantedItem(wumble._Id, id, 1, (entry, _) =>
        {
            SaveRecord(entry, wumble);
            then(entry);
        });
    }

    /// <summary>Gives the creature its record. If the server can't be reached now, the record is sent again, at the latest in the next scene.</summary>
    private static void SaveRecord(UserItemData creature, WumbleData wumble)
    {
        PendingWumble.Assign(wumble, creature.UserInventoryID);
        var attributes = new Dictionary<string, string>
        {
            [DataManager.DROP_TIME] = ServerTime.pCurrentTime.ToString(Utilities.pEnglish),
            [DataManager.WUMBLE_DATA] = wumble.ToJson(),
        };
        ItemManager.UpdateItemPairData(
            creature,
            attributes,
            syncWithServer: true,
            success =>
            {
                if (success)
                {
                    PendingWumble.Remove(creature.UserInventoryID);
                }
            });
        if (PlayerPairData.pPairData is { } pairs && !pairs.KeyExists(DataManager.ACTIVE_WUMBLE))
        {
            pairs.SetValue(DataManager.ACTIVE_WUMBLE, wumble._InventoryID.ToString(CultureInfo.InvariantCulture));
        }
        PlayerWumbles wumbles = PlayerWumbles.GetPlayerWumbles();
        if (wumbles.FindByInventoryID(wumble._InventoryID) is null)
        {
            wumbles.AddWumble(wumble);
        }
        wumbles.SavePlayerWumbles(syncServer: true);
    }
}
