using System.Globalization;
using System.Xml.Serialization;

namespace Veltrix.Items;

public partial class ItemData
{
    private const string NEW = "New";

    /// <summary>Whether the item is shown as new; set by <see cref="CheckNewState"/>.</summary>
    [XmlIgnore]
    public bool IsNew { get; private set; }

    public bool HasCategory(int categoryID) => Array.Exists(Category ?? [], category => category.CategoryId == categoryID);

    public bool HasAttribute(string attribute) => Array.Exists(Attribute ?? [], entry => entry.Key == attribute);

    /// <summary>
    /// Returns the value of an attribute as an int, float, bool, string or DateTime. For an unreadable bool it returns the default
    /// value; an unreadable number or date throws.
    /// </summary>
    public TYPE GetAttribute<TYPE>(string attribute, TYPE defaultValue)
    {
        foreach (ItemAttribute entry in Attribute ?? [])
        {
            if (entry.Key == attribute && Read(entry.Value, typeof(TYPE)) is TYPE value)
            {
                return value;
            }
        }
        return defaultValue;
    }

    public void CheckNewState() => IsNew = GetAttribute(NEW, false);

    public ItemDataTexture? FindTextureByTypeName(string typeName) => Array.Find(Texture ?? [], texture => texture.TextureTypeName == typeName);

    public string GetTextureName(string typeName) => FindTextureByTypeName(typeName)?.TextureName ?? "";

    /// <summary>Returns the texture's name without the folder; empty if the name doesn't have three parts.</summary>
    public string GetTextureNameNoPath(string typeName) =>
        GetTextureName(typeName).Split('/') is [_, var bundle, var asset] ? $"{bundle}/{asset}" : "";

    /// <summary>Returns the period in which the item is available now, or null if there is none.</summary>
    public ItemAvailability? GetAvailability() => GetAvailability(ServerTime.pCurrentTime);

    public ItemAvailability? GetAvailability(DateTime now) => Array.Find(Availability ?? [], time => time.IsCurrent(now));

    /// <summary>Whether the item is only available in certain periods, and none of them is now.</summary>
    public bool IsOutdated() => IsOutdated(ServerTime.pCurrentTime);

    public bool IsOutdated(DateTime now) => Availability is { } times && Array.TrueForAll(times, time => time.IsOutdated(now));

    /// <summary>Reads an attribute's value, which is in English format whatever the device's language.</summary>
    private static object? Read(string text, Type type) =>
        type == typeof(int) ? int.Parse(text, CultureInfo.InvariantCulture)
        : type == typeof(float) ? float.Parse(text, NumberStyles.Float | NumberStyles.AllowThousands, CultureInfo.InvariantCulture)
        : type == typeof(DateTime) ? DateTime.Parse(text, Utilities.pEnglish)
        : type == typeof(string) ? text
        : type == typeof(bool) ? ParseBool(text)
        : null;

    /// <summary>A text that can be read gives the same result with either default value.</summary>
    private static bool? ParseBool(string text) => StringUtil.Parse(text, false) is var value && value == StringUtil.Parse(text, true) ? value : null;
}
