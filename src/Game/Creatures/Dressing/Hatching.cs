using System.Globalization;
using Brindlemoor.Items;

namespace Brindlemoor.Creatures;

/// <summary>
/// An egg becomes a creature: one call hands in the one and brings the other, so the player always has exactly one of the two.
/// Without an answer the same call goes out again, also after the game was closed; meanwhile the device keeps the creature's record.
/// </summary>
public static class Hatching
{
    private const string CALL = "hatching";

    /// <summary>Tells the hatchings apart: nobody ever gives a creature away.</summary>
    private static string pOccasion => (CommonInventoryData.pInstance.GetItems(ItemCategory.WUMBLE_LEADER)?.Length ?? 0).ToString(CultureInfo.InvariantCulture);

    /// <summary>The creature whose hatching has begun and was not answered yet.</summary>
    public static WumbleData? FindOpen() => OccasionCall.Find(CALL)?.pOccasion == pOccasion ? KeptWumble.Read() : null;

    /// <summary>
    /// Hands in an egg, or asks again about the hatching that is open. The callback gets the creature's entry; none while there is
    /// no answer, and then <see cref="FindOpen"/> has it, or when the services refuse, and then the egg is still there.
    /// </summary>
    public static void Begin(UserItemData egg, WumbleData wumble, Action<UserItemData?> then)
    {
        KeptWumble.Write(wumble);
        string? user = UserInfo.pInstance?.UserID;
        OccasionCall call = OccasionCall.For(CALL, pOccasion, () => CommonInventoryService.NewChange(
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
                if (result is CommonInventoryResponse { Success: true } answer)
                {
                    OccasionCall.Forget(CALL);
                    TakeOver(egg, wumble, answer, then);
                }
                else if (call.pIsRepeated && FindOpen() is null)
                {
                    // The session in which it went out first has ended since; it was not carried out, or there would be no egg.
                    Begin(egg, wumble, then);
                }
                else
                {
                    if (OccasionCall.Find(CALL) is null)
                    {
                        KeptWumble.Remove();
                    }
                    then(null);
                }
            });
    }

    private static void TakeOver(UserItemData egg, WumbleData wumble, CommonInventoryResponse answer, Action<UserItemData?> then)
    {
        CommonInventoryData inventory = CommonInventoryData.pInstance;
        // Only what comes has a line in the answer.
        (wumble._Id, int id) = answer.CommonInventoryIDs is [var creature, ..] ? (creature.ItemID, creature.CommonInventoryID) : (wumble._Id, 0);
        if (inventory.FindItemByUserInventoryID(id) is { } known)
        {
            // The inventory was read again meanwhile.
            Name(known, wumble);
            then(known);
            return;
        }
        inventory.RemoveItem(egg, 1);
        inventory.AddGrantedItem(wumble._Id, id, 1, (entry, _) =>
        {
            Name(entry, wumble);
            then(entry);
        });
    }

    /// <summary>Gives the creature its record. What doesn't reach the services now is sent again, at the latest in the next scene.</summary>
    private static void Name(UserItemData creature, WumbleData wumble)
    {
        KeptWumble.Assign(wumble, creature.UserInventoryID);
        var attributes = new Dictionary<string, string> { [DataManager.DROP_TIME] = ServerTime.pCurrentTime.ToString(Utilities.pEnglish), [DataManager.WUMBLE_DATA] = wumble.ToJson() };
        ItemManager.UpdateItemPairData(
            creature,
            attributes,
            syncWithServer: true,
            success =>
            {
                if (success)
                {
                    KeptWumble.Remove(creature.UserInventoryID);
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
