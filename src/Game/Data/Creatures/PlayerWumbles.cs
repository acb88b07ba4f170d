using System.Globalization;
using System.Linq;
using System.Text.Json;

namespace Brindlemoor.Creatures;

/// <summary>The list of a player's creatures that other players can read.</summary>
public class PlayerWumbles
{
    public const string WUMBLE_DATA_VERSION_NUMBER = "2.0";

    private const int MAX_NAME_LENGTH = 32;

    public List<WumbleData> _Wumbles = [];

    /// <summary>Returns the creatures of the logged-in player.</summary>
    public static PlayerWumbles GetPlayerWumbles() => PlayerPairData.pPairData is { } pairs ? GetPlayerWumbles(pairs) : new PlayerWumbles();

    /// <summary>Reads the creatures from a player's shared data. The old format, one text for all creatures, is used as long as it exists.</summary>
    public static PlayerWumbles GetPlayerWumbles(PairData pairData)
    {
        PlayerWumbles found = SavedRecord.Read<PlayerWumbles>(pairData, DataManager.PLAYER_WUMBLES, WumbleData.JsonOptions) ?? new PlayerWumbles
        {
            _Wumbles = [.. pairData.GetStringValue(DataManager.PLAYER_WUMBLE_IDS, "")
                .Split(',')
                .Select(id => WumbleData.Parse(pairData.GetStringValue(id, "")))
                .OfType<WumbleData>()],
        };
        // Another player's data can contain anything, and the list or an entry can be null.
        bool isOwn = pairData == PlayerPairData.pPairData;
        found._Wumbles = [.. (found._Wumbles ?? []).Where(wumble => wumble is not null && (isOwn || IsValid(wumble)))];
        if (!isOwn)
        {
            found._Wumbles.ForEach(RemoveInvalidName);
        }
        return found;
    }

    /// <summary>Returns the creature with this inventory id, or else the first one of this species.</summary>
    public WumbleData? FindPlayerWumble(int id) => FindByInventoryID(id) ?? _Wumbles.Find(wumble => wumble._Id == id);

    public WumbleData? FindByInventoryID(int id) => _Wumbles.Find(wumble => wumble._InventoryID == id);

    public void AddWumble(WumbleData? wumble)
    {
        if (wumble is not null)
        {
            _Wumbles.Add(wumble);
        }
    }

    /// <summary>Writes the list into the player's own shared data.</summary>
    /// <param name="syncServer">Whether the shared data is also sent to the server.</param>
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

    /// <summary>Writes the list into shared data without sending it.</summary>
    public void SetPlayerWumbles(PairData pairData)
    {
        if (pairData.KeyExists(DataManager.PLAYER_WUMBLES))
        {
            pairData.SetValue(DataManager.PLAYER_WUMBLES, JsonSerializer.Serialize(this, WumbleData.JsonOptions));
            return;
        }
        _Wumbles.ForEach(wumble => pairData.SetValue(Text(wumble._InventoryID), wumble.ToJson()));
        pairData.SetValue(DataManager.PLAYER_WUMBLE_IDS, string.Join(',', _Wumbles.Select(static wumble => Text(wumble._InventoryID))));
    }

    // These methods change only the list; the caller has to save it.
    public void UpdateWumbleName(int inventoryID, string name) => Change(inventoryID, wumble => wumble._Name = name);

    public void UpdateWumbleEquippedItems(int inventoryID, int[] equippedItems) => Change(inventoryID, wumble => wumble._EquippedItems = equippedItems);

    public void UpdateWumbleLevel(int inventoryID, int level) => Change(inventoryID, wumble => wumble._Level = level);

    public void UpdateWumbleStarLevel(int inventoryID, StarLevel starLevel) => Change(inventoryID, wumble => wumble._StarLevel = starLevel);

    private static bool IsValid(WumbleData wumble) => Singleton<DataManager>.pInstance == null
        || (DataManager.pInstance.GetCharacterStats(wumble._Id)?._IsLeader == true
            && wumble._Level > 0
            && wumble._Level <= DataManager.pInstance.GetStarLevelUpData(wumble._StarLevel)?._MaxLevels);

    /// <summary>Removes a name that is too long or contains control characters, so that the species' name is shown instead.</summary>
    private static void RemoveInvalidName(WumbleData wumble)
    {
        if (wumble._Name is { } name && (name.Length > MAX_NAME_LENGTH || name.Any(char.IsControl)))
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
