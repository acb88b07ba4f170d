using System.Text.Json;

namespace Brindlemoor.Creatures;

/// <summary>A creature that a player has made. It is stored with its item, and where other players read it.</summary>
public class WumbleData
{
    internal static readonly JsonSerializerOptions Format = new() { IncludeFields = true };

    public int _InventoryID;

    /// <summary>The item of its species.</summary>
    public int _Id;

    /// <summary>What its player calls it.</summary>
    public string? _Name;

    public int[]? _EquippedItems;
    public int _Level = 1;
    public StarLevel _StarLevel = StarLevel.STAR_1;

    /// <summary>The record that an entry of the inventory bears; none where there is none, or it can't be read.</summary>
    public static WumbleData? Of(UserItemData? entry) => entry is null ? null : Parse(DataManager.GetPairDataAttribute(entry.UserItemAttributes, DataManager.WUMBLE_DATA, ""));

    /// <summary>Reads a record, which may be another player's; none where it can't be read.</summary>
    public static WumbleData? Parse(string text) => SavedRecord.Parse<WumbleData>(text, "creature", Format);

    public string ToJson() => JsonSerializer.Serialize(this, Format);

    /// <summary>Takes over how far the creature has come; false when that is noted already.</summary>
    public bool TakeGrowth(UserItemData creature)
    {
        (int, StarLevel) noted = (_Level, _StarLevel);
        (_Level, _StarLevel) = (DataManager.GetLevel(creature), DataManager.GetStarLevel(creature));
        return (_Level, _StarLevel) != noted;
    }
}
