using System.Globalization;
using System.Linq;
using Brindlemoor.Items;

namespace Brindlemoor.Creatures;

/// <summary>
/// Sees to it that each creature of the player has its record, on its entry and in the list that others read, in the present
/// form. The scene waits for its status, but not for the services: what doesn't reach them is made up for in the next scene.
/// </summary>
[Requires(typeof(ObjectStatus))]
public class WumbleDataManager : VlxBehaviour
{
    protected override void OnFrame()
    {
        ObjectStatus status = Get<ObjectStatus>()!;
        // Of an inventory that did not come, nothing can be told.
        if (!status.pIsReady && PlayerPairData.pPairData is { } pairs && UserInfo.pIsReady && CommonInventoryData.pIsReady && !CommonInventoryData.pHasFailed)
        {
            // Whatever goes wrong below, the scene opens.
            status.pIsReady = true;
            BringUpToDate(pairs, [.. (CommonInventoryData.pInstance.GetItems(ItemCategory.WUMBLE_LEADER) ?? []).Where(static creature => creature.UserInventoryID > 0)]);
        }
    }

    private static void BringUpToDate(PairData pairs, UserItemData[] creatures)
    {
        PlayerWumbles former = PlayerWumbles.GetPlayerWumbles(pairs);
        string version = pairs.GetStringValue(DataManager.WUMBLE_DATA_VERSION, "");
        bool isPresentForm = version == PlayerWumbles.WUMBLE_DATA_VERSION_NUMBER;
        // The older form would hide the present one for as long as it is there.
        bool hadOlderForm = pairs.RemoveByKey(DataManager.PLAYER_WUMBLES);
        var wumbles = new PlayerWumbles();
        if (version.Length > 0)
        {
            wumbles = PlayerWumbles.GetPlayerWumbles(pairs);
            if (!isPresentForm)
            {
                former._Wumbles.FindAll(wumble => wumble._InventoryID > 0 && wumbles.FindByInventoryID(wumble._InventoryID) is null).ForEach(wumbles.AddWumble);
            }
        }
        bool isChanged = !isPresentForm || hadOlderForm;
        // Whoever is still hatching is none of these.
        WumbleData? newest = Hatching.FindOpen() is null ? KeptWumble.Read() : null;
        foreach (UserItemData creature in creatures)
        {
            isChanged |= Complete(creature, wumbles, former, ref newest);
        }
        isChanged |= NameActive(pairs, creatures);
        if (isChanged)
        {
            pairs.SetValue(DataManager.WUMBLE_DATA_VERSION, PlayerWumbles.WUMBLE_DATA_VERSION_NUMBER);
            if (hadOlderForm)
            {
                DeleteOlderForm(pairs);
            }
            wumbles.SavePlayerWumbles(syncServer: true);
        }
    }

    /// <summary>Gives a creature the record that it lacks on its entry or in the list; true when the list has changed.</summary>
    private static bool Complete(UserItemData creature, PlayerWumbles wumbles, PlayerWumbles former, ref WumbleData? newest)
    {
        int id = creature.UserInventoryID;
        WumbleData? stored = WumbleData.Of(creature);
        WumbleData? listed = wumbles.FindByInventoryID(id);
        if (newest?._Id == creature.Item.ItemID && (listed ?? stored) is null && KeptWumble.Read(id) is null)
        {
            // The game was closed while this one was being made.
            KeptWumble.Assign(newest, id);
            newest = null;
        }
        WumbleData? kept = KeptWumble.Read(id);
        // The list outlasts a game that is killed while the services are gone; the entry may still wear the clothes of before.
        bool isStored = stored?._InventoryID == id && kept is null && (listed?._EquippedItems is not { } clothes || clothes.SequenceEqual(stored._EquippedItems ?? []));
        WumbleData? wumble = listed ?? stored ?? former.FindByInventoryID(id) ?? kept;
        wumble ??= new WumbleData { _Name = CharacterData.GetDataForInventoryItem(creature)?.pName ?? creature.Item.ItemName, _EquippedItems = CustomizationManager.GetDefaultEquipment() };
        (wumble._InventoryID, wumble._Id) = (id, creature.Item.ItemID);
        bool hasGrown = wumble.TakeGrowth(creature);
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
            KeptWumble.Remove(wumble._InventoryID);
        }
    }

    /// <summary>The active creature once was named by its species; whoever has one has an active one.</summary>
    private static bool NameActive(PairData pairs, UserItemData[] creatures)
    {
        int active = pairs.GetIntValue(DataManager.ACTIVE_WUMBLE, 0);
        if (Array.Exists(creatures, creature => creature.UserInventoryID == active))
        {
            return false;
        }
        UserItemData? named = Array.Find(creatures, creature => creature.Item.ItemID == active) ?? (active == 0 ? creatures.FirstOrDefault() : null);
        if (named is not null)
        {
            pairs.SetValue(DataManager.ACTIVE_WUMBLE, named.UserInventoryID.ToString(CultureInfo.InvariantCulture));
        }
        return named is not null;
    }

    /// <summary>The services forget the older form only when they have the present one.</summary>
    private static void DeleteOlderForm(PairData pairs)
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
