using System.Text.Json;

namespace Brindlemoor.Creatures;

/// <summary>A creature that a player has created. It is stored in its inventory entry and in the data that other players can read.</summary>
public class WumbleData
{
    internal static readonly JsonSerializerOptions JsonOptions = new() { IncludeFields = true };

    public int _InventoryID;

    /// <summary>Id of the species' item.</summary>
    public int _Id;

    /// <summary>Name that the player gave the creature.</summary>
    public string? _Name;

    public int[]? _EquippedItems;
    public int _Level = 1;
    public StarLevel _StarLevel = StarLevel.STAR_1;

    /// <summary>Returns the record stored in an inventory entry; null if there is none or it can't be read.</summary>
    public static WumbleData? Of(UserItemData? entry) =>
        entry is null ? null : Parse(DataManager.GetPairDataAttribute(entry.UserItemAttributes, DataManager.WUMBLE_DATA, ""));

    /// <summary>Reads a record, which may be another player's. Returns null if it can't be read.</summary>
    public static WumbleData? Parse(string text) => SavedRecord.Parse<WumbleData>(text, "creature", JsonOptions);

    public string ToJson() => JsonSerializer.Serialize(this, JsonOptions);

    /// <summary>Updates level and star level from the inventory entry. Returns false if they were already up to date.</summary>
    public bool UpdateLevels(UserItemData creature)
    {
        (int, StarLevel) previous = (_Level, _StarLevel);
        (_Level, _StarLevel) = (DataManager.GetLevel(creature), DataManager.GetStarLevel(creature));
        return (_Level, _StarLevel) != previous;
    }
}
