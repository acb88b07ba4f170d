using System.Globalization;
using System.Linq;
using Brindlemoor.Items;

namespace Brindlemoor.Creatures;

/// <summary>
/// Makes sure that each of the player's creatures has an up-to-date record, in its inventory entry and in the list that other players
/// read. The scene waits for this check but not for the server; what can't be saved now is saved in the next scene.
/// </summary>
[Requires(typeof(ObjectStatus))]
public class WumbleDataManager : VlxBehaviour
{
    protected override void OnFrame()
    {
        ObjectStatus status = Get<ObjectStatus>()!;
        // Nothing can be checked if the inventory has failed to load.
        if (!status.pIsReady && PlayerPairData.pPairData is { } pairs && UserInfo.pIsReady && CommonInventoryData.pIsReady && !CommonInventoryData.pHasFailed)
        {
            // Set first, so that the scene opens even if the code below fails.
            status.pIsReady = true;
            UpdateRecords(
                pairs, [.. (CommonInventoryData.pInstance.GetItems(ItemCategory.WUMBLE_LEADER) ?? []).Where(static creature => creature.UserInventoryID > 0)]);
        }
    }

    private static void UpdateRecords(PairData pairs, UserItemData[] creatures)
    {
        PlayerWumbles previousWumbles = PlayerWumbles.GetPlayerWumbles(pairs);
        string version = pairs.GetStringValue(DataManager.WUMBLE_DATA_VERSION, "");
        bool isCurrentVersion = version == PlayerWumbles.WUMBLE_DATA_VERSION_NUMBER;
        // The old format takes precedence over the current one while it exists, so it is removed.
        bool hadOldFormat = pairs.RemoveByKey(DataManager.PLAYER_WUMBLES);
        var wumbles = new PlayerWumbles();
        if (version.Length > 0)
        {
            wumbles = PlayerWumbles.GetPlayerWumbles(pairs);
            if (!isCurrentVersion)
            {
                previousWumbles._Wumbles
                    .FindAll(wumble => wumble._InventoryID > 0 && wumbles.FindByInventoryID(wumble._InventoryID) is null)
                    .ForEach(wumbles.AddWumble);
            }
        }
        bool isChanged = !isCurrentVersion || hadOldFormat;
        // A creature that is still hatching has no inventory entry yet.
        WumbleData? newest = Hatching.FindPending() is null ? PendingWumble.Read() : null;
        foreach (UserItemData creature in creatures)
        {
            isChanged |= AddMissingRecord(creature, wumbles, previousWumbles, ref newest);
        }
        isChanged |= EnsureActiveWumble(pairs, creatures);
        if (isChanged)
        {
            pairs.SetValue(DataManager.WUMBLE_DATA_VERSION, PlayerWumbles.WUMBLE_DATA_VERSION_NUMBER);
            if (hadOldFormat)
            {
                DeleteOldFormat(pairs);
            }
            wumbles.SavePlayerWumbles(syncServer: true);
        }
    }

    /// <summary>Adds the record that a creature lacks in its inventory entry or in the list. Returns true if the list has changed.</summary>
    private static bool AddMissingRecord(UserItemData creature, PlayerWumbles wumbles, PlayerWumbles previousWumbles, ref WumbleData? newest)
    {
        int id = creature.UserInventoryID;
        WumbleData? stored = WumbleData.Of(creature);
        WumbleData? listed = wumbles.FindByInventoryID(id);
        if (newest?._Id == creature.Item.ItemID && (listed ?? stored) is null && PendingWumble.Read(id) is null)
        {
            // The game was closed while this creature was being created.
            PendingWumble.Assign(newest, id);
            newest = null;
        }
        WumbleData? pending = PendingWumble.Read(id);
        // The list survives if the game is killed while the server can't be reached; the inventory entry may then still have the
        // previous clothes.
        bool isStored = stored?._InventoryID == id
            && pending is null
            && (listed?._EquippedItems is not { } clothes || clothes.SequenceEqual(stored._EquippedItems ?? []));
        WumbleData? wumble = listed ?? stored ?? previousWumbles.FindByInventoryID(id) ?? pending;
        wumble ??= new WumbleData
        {
            _Name = CharacterData.GetDataForInventoryItem(creature)?.pName ?? creature.Item.ItemName,
            _EquippedItems = CustomizationManager.GetDefaultEquipment(),
        };
        (wumble._InventoryID, wumble._Id) = (id, creature.Item.ItemID);
        bool hasGrown = wumble.UpdateLevels(creature);
        if (listed is null)
        {
            wumbles.AddWumble(wumble);
        }
        if (!isStored)
        {
            ItemManager.UpdateItemPairData(creature, DataManager.WUMBLE_DATA, wumble.ToJson(), syncWithServer: true, success => OnStored(success, wumble));
        }
        return hasGrown || listed is null;
    }

    private static void OnStored(bool success, WumbleData wumble)
    {
        if (!success)
        {
            VlxDebug.LogError("The Wumble Data attribute update call failed");
        }
        else
        {
            PendingWumble.Remove(wumble._InventoryID);
        }
    }

    /// <summary>Sets the active creature if it is missing or given by its species, as in old data. Returns true if it has changed.</summary>
    private static bool EnsureActiveWumble(PairData pairs, UserItemData[] creatures)
    {
        int active = pairs.GetIntValue(DataManager.ACTIVE_WUMBLE, 0);
        if (Array.Exists(creatures, creature => creature.UserInventoryID == active))
        {
            return false;
        }
        UserItemData? newActive = Array.Find(creatures, creature => creature.Item.ItemID == active) ?? (active == 0 ? creatures.FirstOrDefault() : null);
        if (newActive is not null)
        {
            pairs.SetValue(DataManager.ACTIVE_WUMBLE, newActive.UserInventoryID.ToString(CultureInfo.InvariantCulture));
        }
        return newActive is not null;
    }

    /// <summary>Deletes the old format from the server once the current one has been saved.</summary>
    private static void DeleteOldFormat(PairData pairs)
    {
        pairs.OnSave += Delete;

        void Delete(bool isSaved)
        {
            if (isSaved && !pairs._IsDirty)
            {
                pairs.OnSave -= Delete;
                if (pairs == PlayerPairData.pPairData && PairDataConfig.pInstance.GetID(PlayerPairData.Key) is { } group)
                {
                    UserService.DeleteKeyValuePairByKey(group, DataManager.PLAYER_WUMBLES, null, null);
                }
            }
        }
    }
}
