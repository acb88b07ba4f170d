/*
 * Keeps what a pet wears and its colours in the arrays Accessories and Colors. An accessory is
 * found by the name of its type, and the overloads that take a RaisedPetAccType convert it to that
 * name and call the others. Its Geometry holds both the model's path and the item's number:
 * SetAccessory joins them, and GetAccessoryGeometry and GetAccessoryItemID split them again.
 * Either array may be null, which reads as nothing worn or as white.
 */
using System.Globalization;
using System.Linq;

namespace Veltrix.Pet;

// What a pet wears, and its colours.
public partial class RaisedPetData
{
    private const int SADDLES = 380, MATERIALS = 424;

    /// <summary>Stands between the path of an accessory's model and the number of its item.</summary>
    private const char ITEM_MARK = '&';

    /// <summary>Where things of a category are worn.</summary>
    public static RaisedPetAccType GetAccessoryType(int inCategory) => inCategory switch
    {
        SADDLES => RaisedPetAccType.Saddle,
        MATERIALS => RaisedPetAccType.Materials,
        _ => RaisedPetAccType.None,
    };

    /// <summary>
    /// An item in both categories counts as a saddle, since that is checked first.
    /// </summary>
    public static RaisedPetAccType GetAccessoryType(ItemData item) =>
        item.HasCategory(SADDLES) ? RaisedPetAccType.Saddle
        : item.HasCategory(MATERIALS) ? RaisedPetAccType.Materials
        : RaisedPetAccType.None;

    /// <summary>
    /// The names are case-sensitive, so "hat" ends in the default branch, as null does: an error is
    /// logged and None returned.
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
    /// Entries emptied by RemoveAccessory are still found, so a result that isn't null doesn't
    /// prove that something is worn.
    /// </summary>
    public RaisedPetAccessory? GetAccessory(string type) => Array.Find(Accessories ?? [], accessory => accessory.Type == type);

    /// <summary>The path of the model; empty when nothing is worn there.</summary>
    public static string GetAccessoryGeometry(RaisedPetAccessory? accessory) => accessory?.Geometry?.Split(ITEM_MARK)[0] ?? "";

    public string GetAccessoryGeometry(RaisedPetAccType type) => GetAccessoryGeometry(GetAccessory(type));

    public string GetAccessoryGeometry(string type) => GetAccessoryGeometry(GetAccessory(type));

    public static string GetAccessoryTexture(RaisedPetAccessory? accessory) => accessory?.Texture ?? "";

    public string GetAccessoryTexture(RaisedPetAccType type) => GetAccessoryTexture(GetAccessory(type));

    public string GetAccessoryTexture(string type) => GetAccessoryTexture(GetAccessory(type));

    /// <summary>0 for something that is no item.</summary>
    public static int GetAccessoryItemID(RaisedPetAccessory? accessory) => StringUtil.Parse(accessory?.Geometry?.Split(ITEM_MARK).ElementAtOrDefault(1), 0);

    public int GetAccessoryItemID(RaisedPetAccType type) => GetAccessoryItemID(GetAccessory(type));

    /// <summary>
    /// Goes through the types of the enum, so an entry stored under another name is not seen. A
    /// type without an item yields 0, so an itemID of 0 matches it.
    /// </summary>
    public bool HasAccessory(int itemID) => Array.Exists(Enum.GetValues<RaisedPetAccType>(), type => GetAccessoryItemID(type) == itemID);

    public void SetAccessory(RaisedPetAccType type, string? geo, string? tex, int itemID) => SetAccessory(type.ToString(), geo, tex, itemID);

    public void SetAccessory(string type, string? geo, string? tex, int itemID)
    {
        RaisedPetAccessory? accessory = GetAccessory(type);
        if (accessory is null)
        {
            accessory = new RaisedPetAccessory { Type = type };
            Accessories = [.. Accessories ?? [], accessory];
        }
        // Path "Hats/Red" and item 12 become "Hats/Red&12". The path must not contain the mark
        // itself, or the readers would split at the wrong place. A null path gives "&12", which
        // reads as an empty path and item 12.
        accessory.Geometry = geo + ITEM_MARK + itemID.ToString(CultureInfo.InvariantCulture);
        accessory.Texture = tex;
    }

    public void RemoveAccessory(RaisedPetAccType type) => RemoveAccessory(type.ToString());

    /// <summary>The entry stays, so that the services hear of it.</summary>
    public void RemoveAccessory(string type)
    {
        if (GetAccessory(type) is { } accessory)
        {
            // An empty text has no second part, so the item number reads as 0 from now on.
            accessory.Geometry = "";
            accessory.Texture = "";
        }
    }

    public void SetColors(Color[]? colorMap)
    {
        // Null keeps the present colours, whereas an empty array removes them.
        if (colorMap is not null)
        {
            // Order repeats the position in the array; GetColor goes by the position and doesn't
            // look at Order.
            Colors = [.. colorMap.Select(static (color, order) => new RaisedPetColor { Order = order, Red = color.R, Green = color.G, Blue = color.B })];
        }
    }

    /// <summary>White where the pet has no such colour.</summary>
    public Color GetColor(int index) =>
        index >= 0 && index < Colors?.Length && Colors[index] is { } color && float.IsFinite(color.Red + color.Green + color.Blue)
            ? new Color(color.Red, color.Green, color.Blue)
            : new Color(1f, 1f, 1f);
}
