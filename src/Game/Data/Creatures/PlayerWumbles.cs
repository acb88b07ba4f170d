using System.Globalization;
using System.Linq;
using System.Text.Json;

namespace Brindlemoor.Creatures;

/// <summary>A player's creatures, as everybody may read them.</summary>
public class PlayerWumbles
{
    public const string WUMBLE_DATA_VERSION_NUMBER = "2.0";

    private const int LONGEST_NAME = 32;

    public List<WumbleData> _Wumbles = [];

    /// <summary>The creatures of the signed-in player.</summary>
    public static PlayerWumbles GetPlayerWumbles() => PlayerPairData.pPairData is { } pairs ? GetPlayerWumbles(pairs) : new PlayerWumbles();

    /// <summary>Reads the creatures of the group that a player shares. The older form, one text for all, holds as long as it is there.</summary>
    public static PlayerWumbles GetPlayerWumbles(PairData pairData)
    {
        PlayerWumbles found = SavedRecord.Read<PlayerWumbles>(pairData, DataManager.PLAYER_WUMBLES, WumbleData.Format) ?? new PlayerWumbles
        {
            _Wumbles = [.. pairData.GetStringValue(DataManager.PLAYER_WUMBLE_IDS, "").Split(',').Select(id => WumbleData.Parse(pairData.GetStringValue(id, ""))).OfType<WumbleData>()],
        };
        // Anything can stand in the group of another player, and a text can name a list or an entry as none.
        bool isOwn = pairData == PlayerPairData.pPairData;
        found._Wumbles = [.. (found._Wumbles ?? []).Where(wumble => wumble is not null && (isOwn || MakesSense(wumble)))];
        if (!isOwn)
        {
            found._Wumbles.ForEach(DropOddName);
        }
        return found;
    }

    /// <summary>The creature of an inventory id, or of a species.</summary>
    public WumbleData? FindPlayerWumble(int id) => FindByInventoryID(id) ?? _Wumbles.Find(wumble => wumble._Id == id);

    public WumbleData? FindByInventoryID(int id) => _Wumbles.Find(wumble => wumble._InventoryID == id);

    public void AddWumble(WumbleData? wumble)
    {
        if (wumble is not null)
        {
            _Wumbles.Add(wumble);
        }
    }

    /// <summary>Writes the list into the player's own group.</summary>
    /// <param name="syncServer">Sends the group, too.</param>
    public void SavePlayerWumbles(bool syncServer)
    {
        if (PlayerPairData.pPairData is { } pairs)
        {
            SetPlayerWumbles(pairs);
            if (syncServer)
            {
                PlayerPairData.Save();
            }
        }
    }

    public void SavePlayerWumbles(PairData pairData, bool syncServer)
    {
        SetPlayerWumbles(pairData);
        if (syncServer && PairDataConfig.pInstance.GetID(PlayerPairData.Key) is { } group)
        {
            pairData.SaveAs(group);
        }
    }

    /// <summary>Writes the list into a group, without sending it.</summary>
    public void SetPlayerWumbles(PairData pairData)
    {
        if (pairData.KeyExists(DataManager.PLAYER_WUMBLES))
        {
            pairData.SetValue(DataManager.PLAYER_WUMBLES, JsonSerializer.Serialize(this, WumbleData.Format));
            return;
        }
        _Wumbles.ForEach(wumble => pairData.SetValue(Text(wumble._InventoryID), wumble.ToJson()));
        pairData.SetValue(DataManager.PLAYER_WUMBLE_IDS, string.Join(',', _Wumbles.Select(static wumble => Text(wumble._InventoryID))));
    }

    // What changes is saved by whoever changes it.
    public void UpdateWumbleName(int inventoryID, string name) => Change(inventoryID, wumble => wumble._Name = name);

    public void UpdateWumbleEquippedItems(int inventoryID, int[] equippedItems) => Change(inventoryID, wumble => wumble._EquippedItems = equippedItems);

    public void UpdateWumbleLevel(int inventoryID, int level) => Change(inventoryID, wumble => wumble._Level = level);

    public void UpdateWumbleStarLevel(int inventoryID, StarLevel starLevel) => Change(inventoryID, wumble => wumble._StarLevel = starLevel);

    private static bool MakesSense(WumbleData wumble) => Singleton<DataManager>.pInstance == null
        || (DataManager.pInstance.GetCharacterStats(wumble._Id)?._IsLeader == true && wumble._Level > 0 && wumble._Level <= DataManager.pInstance.GetStarLevelUpData(wumble._StarLevel)?._MaxLevels);

    /// <summary>Cards have a line for a name. Without one the species' name stands there.</summary>
    private static void DropOddName(WumbleData wumble)
    {
        if (wumble._Name is { } name && (name.Length > LONGEST_NAME || name.Any(char.IsControl)))
        {
            wumble._Name = null;
        }
    }

    private static string Text(int id) => id.ToString(CultureInfo.InvariantCulture);

    private void Change(int inventoryID, Action<WumbleData> change)
    {
        if (FindPlayerWumble(inventoryID) is { } wumble)
        {
            change(wumble);
        }
    }
}
