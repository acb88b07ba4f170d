using System.Globalization;
using System.Xml.Serialization;

namespace Veltrix.Items;

public partial class ItemData
{
    private const string NEW = "New";

    /// <summary>Shown as new; <see cref="CheckNewState"/> finds out.</summary>
    [XmlIgnore]
    public bool IsNew { get; private set; }

    public bool HasCategory(int categoryID) => Array.Exists(Category ?? [], category => category.CategoryId == categoryID);

    public bool HasAttribute(string attribute) => Array.Exists(Attribute ?? [], entry => entry.Key == attribute);

    /// <summary>
    /// The value of an attribute as a whole number, a number, a switch, a text or a date. A switch that can't be read doesn't
    /// count; a number or a date that can't be read is an error of the item.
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

    /// <summary>The texture's name without the place of its data; empty when it doesn't have three parts.</summary>
    public string GetTextureNameNoPath(string typeName) =>
        GetTextureName(typeName).Split('/') is [_, var bundle, var asset] ? $"{bundle}/{asset}" : "";

    /// <summary>The time in which the item can be had now; none when there is no such time.</summary>
    public ItemAvailability? GetAvailability() => GetAvailability(ServerTime.pCurrentTime);

    public ItemAvailability? GetAvailability(DateTime now) => Array.Find(Availability ?? [], time => time.IsCurrent(now));

    /// <summary>Whether the item has times in which it can be had, and none of them is now.</summary>
    public bool IsOutdated() => IsOutdated(ServerTime.pCurrentTime);

    public bool IsOutdated(DateTime now) => Availability is { } times && Array.TrueForAll(times, time => time.IsOutdated(now));

    /// <summary>Attributes are written in the English form, whatever the device's language.</summary>
    private static object? Read(string text, Type type) =>
        type == typeof(int) ? int.Parse(text, CultureInfo.InvariantCulture)
        : type == typeof(float) ? float.Parse(text, NumberStyles.Float | NumberStyles.AllowThousands, CultureInfo.InvariantCulture)
        : type == typeof(DateTime) ? DateTime.Parse(text, Utilities.pEnglish)
        : type == typeof(string) ? text
        : type == typeof(bool) ? ReadSwitch(text)
        : null;

    /// <summary>What can be read comes out the same whatever the default.</summary>
    private static bool? ReadSwitch(string text) => StringUtil.Parse(text, false) is var value && value == StringUtil.Parse(text, true) ? value : null;
}
