/*
 * Reads and edits what a pet wears and its colours, all kept in the record's Accessories and
 * Colors arrays. An accessory is found by the name of its type, and the overloads that take the
 * enum convert it to that name first. Its Geometry text holds both the model path and the item ID,
 * joined by a separator: SetAccessory joins them, and the getters split them again. Missing
 * arrays, entries and texts give empty or default results instead of errors.
 */
using System.Globalization;
using System.Linq;

namespace Veltrix.Pet;

// Accessories and colours.
public partial class RaisedPetData
{
    private const int SADDLE_CATEGORY = 380, MATERIAL_CATEGORY = 424;

    /// <summary>Separates the path of an accessory's model from its item ID.</summary>
    private const char ITEM_ID_SEPARATOR = '&';

    /// <summary>Returns where items of a category are worn.</summary>
    public static RaisedPetAccType GetAccessoryType(int inCategory) => inCategory switch
    {
        SADDLE_CATEGORY => RaisedPetAccType.Saddle,
        MATERIAL_CATEGORY => RaisedPetAccType.Materials,
        _ => RaisedPetAccType.None,
    };

    /// <summary>
    /// An item in both categories counts as a saddle, because that is checked first.
    /// </summary>
    public static RaisedPetAccType GetAccessoryType(ItemData item) =>
        item.HasCategory(SADDLE_CATEGORY) ? RaisedPetAccType.Saddle
        : item.HasCategory(MATERIAL_CATEGORY) ? RaisedPetAccType.Materials
        : RaisedPetAccType.None;

    /// <summary>
    /// The match is case-sensitive. Null and unlisted names, even "None", log an error and give
    /// None.
    /// </summary>
    public static RaisedPetAccType GetAccessoryType(string? type)
    {
        switch (type)
        {
            case "Hat": return RaisedPetAccType.Hat;
            case "Texture": return RaisedPetAccType.Texture;
            case "Saddle": return RaisedPetAccType.Saddle;
            case "Horn": return RaisedPetAccType.Horn;
            case "BumpMap": return RaisedPetAccType.BumpMap;
            case "Materials": return RaisedPetAccType.Materials;
            default:
                VlxDebug.LogError("Accessory type not found");
                return RaisedPetAccType.None;
        }
    }

    public RaisedPetAccessory? GetAccessory(RaisedPetAccType type) => GetAccessory(type.ToString());

    /// <summary>
    /// Returns the stored entry itself, so changes to it change the pet. If a type occurs twice,
    /// the first entry counts.
    /// </summary>
    public RaisedPetAccessory? GetAccessory(string type) => Array.Find(Accessories ?? [], accessory => accessory.Type == type);

    /// <summary>Returns the path of the model; empty if nothing is worn.</summary>
    public static string GetAccessoryGeometry(RaisedPetAccessory? accessory) => accessory?.Geometry?.Split(ITEM_ID_SEPARATOR)[0] ?? "";

    public string GetAccessoryGeometry(RaisedPetAccType type) => GetAccessoryGeometry(GetAccessory(type));

    public string GetAccessoryGeometry(string type) => GetAccessoryGeometry(GetAccessory(type));

    public static string GetAccessoryTexture(RaisedPetAccessory? accessory) => accessory?.Texture ?? "";

    public string GetAccessoryTexture(RaisedPetAccType type) => GetAccessoryTexture(GetAccessory(type));

    public string GetAccessoryTexture(string type) => GetAccessoryTexture(GetAccessory(type));

    /// <summary>Returns the ID of the accessory's item, or 0 if it isn't an item.</summary>
    public static int GetAccessoryItemID(RaisedPetAccessory? accessory) =>
        StringUtil.Parse(accessory?.Geometry?.Split(ITEM_ID_SEPARATOR).ElementAtOrDefault(1), 0);

    /// <summary>
    /// For a Geometry of "Model&amp;12" this gives 12; without a separator or a readable number it
    /// gives 0, as it does after RemoveAccessory.
    /// </summary>
    public int GetAccessoryItemID(RaisedPetAccType type) => GetAccessoryItemID(GetAccessory(type));

    /// <summary>
    /// Pass the ID of a real item: types without an item report 0, so 0 would match them.
    /// </summary>
    public bool HasAccessory(int itemID) => Array.Exists(Enum.GetValues<RaisedPetAccType>(), type => GetAccessoryItemID(type) == itemID);

    public void SetAccessory(RaisedPetAccType type, string? geo, string? tex, int itemID) => SetAccessory(type.ToString(), geo, tex, itemID);

    public void SetAccessory(string type, string? geo, string? tex, int itemID)
    {
        RaisedPetAccessory? accessory = GetAccessory(type);
        // Each type keeps one entry: an existing one is overwritten, and a new one is added only
        // if the type was missing.
        if (accessory is null)
        {
            accessory = new RaisedPetAccessory { Type = type };
            Accessories = [.. Accessories ?? [], accessory];
        }
        // "Model" and 12 become "Model&12". A path that contains the separator itself would be cut
        // off there when it is read.
        accessory.Geometry = geo + ITEM_ID_SEPARATOR + itemID.ToString(CultureInfo.InvariantCulture);
        accessory.Texture = tex;
    }

    public void RemoveAccessory(RaisedPetAccType type) => RemoveAccessory(type.ToString());

    /// <summary>Empties the accessory's entry instead of removing it, so that the server gets the change.</summary>
    public void RemoveAccessory(string type)
    {
        // A type that was never worn has no entry, so there is nothing to empty and none is
        // created.
        if (GetAccessory(type) is { } accessory)
        {
            accessory.Geometry = "";
            accessory.Texture = "";
        }
    }

    public void SetColors(Color[]? colorMap)
    {
        // Null leaves the colours as they are, whereas an empty array removes them all.
        if (colorMap is not null)
        {
            // Order repeats the position in the array, starting at 0; GetColor looks colours up by
            // position and doesn't read Order.
            Colors = [.. colorMap.Select(static (color, order) => new RaisedPetColor { Order = order, Red = color.R, Green = color.G, Blue = color.B })];
        }
    }

    /// <summary>Returns white if the pet doesn't have the colour.</summary>
    public Color GetColor(int index) =>
        index >= 0 && index < Colors?.Length && Colors[index] is { } color && float.IsFinite(color.Red + color.Green + color.Blue)
            ? new Color(color.Red, color.Green, color.Blue)
            : new Color(1f, 1f, 1f);
}
