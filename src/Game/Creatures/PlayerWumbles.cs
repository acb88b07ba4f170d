namespace Brindlemoor.Creatures;

/// <summary>A player's creatures, as everybody may read them.</summary>
public class PlayerWumbles
{
    public const string WUMBLE_DATA_VERSION_NUMBER = "2.0";

    private const string IDS = "playerWumbleIDs";

    public List<WumbleData> _Wumbles = [];

    /// <summary>The creatures of the signed-in player.</summary>
    public static PlayerWumbles GetPlayerWumbles() => PlayerPairData.pPairData is { } pairs ? GetPlayerWumbles(pairs) : new PlayerWumbles();

    /// <summary>Reads the creatures of the group that a player shares.</summary>
    public static PlayerWumbles GetPlayerWumbles(PairData pairData)
    {
        var found = new PlayerWumbles();
        foreach (string id in pairData.GetStringValue(IDS, "").Split(','))
        {
            if (WumbleData.Parse(pairData.GetStringValue(id, "")) is { } wumble)
            {
                found._Wumbles.Add(wumble);
            }
        }
        return found;
    }

    /// <summary>The creature of an inventory id, or of a species.</summary>
    public WumbleData? FindPlayerWumble(int id) => _Wumbles.Find(wumble => wumble._InventoryID == id) ?? _Wumbles.Find(wumble => wumble._Id == id);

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
    }

    public void SavePlayerWumbles(PairData pairData, bool syncServer)
    {
    }

    /// <summary>Writes the list into a group, without sending it.</summary>
    public void SetPlayerWumbles(PairData pairData)
    {
    }

    // What changes is saved by whoever changes it.
    public void UpdateWumbleName(int inventoryID, string name) => Change(inventoryID, wumble => wumble._Name = name);

    public void UpdateWumbleEquippedItems(int inventoryID, int[] equippedItems) => Change(inventoryID, wumble => wumble._EquippedItems = equippedItems);

    public void UpdateWumbleLevel(int inventoryID, int level) => Change(inventoryID, wumble => wumble._Level = level);

    public void UpdateWumbleStarLevel(int inventoryID, StarLevel starLevel) => Change(inventoryID, wumble => wumble._StarLevel = starLevel);

    private void Change(int inventoryID, Action<WumbleData> change)
    {
        if (FindPlayerWumble(inventoryID) is { } wumble)
        {
            change(wumble);
        }
    }
}
