using System.Linq;

namespace Veltrix.Avatars;

// Changes of a figure's record. What the figure shows stays until it is dressed again; a figure that is being dressed can't be changed.
public partial class AvatarData
{
    /// <summary>Attributes of items that say nothing about what is worn.</summary>
    private static readonly string[] ItemsOnly = ["Gender", "New"];

    public static AvatarDataPart? FindPart(string inType) => pInstanceInfo.FindPart(inType);

    public static AvatarDataPart? GetPart(string inType) => GetPart(pInstanceInfo, inType);

    /// <summary>The part of a type; one that is missing is added. None while the record can't be changed.</summary>
    public static AvatarDataPart? GetPart(InstanceInfo inInstance, string inType)
    {
        if (!inInstance.pIsReady || inInstance.mInstance is not { } record)
        {
            return null;
        }
        AvatarDataPart? part = inInstance.FindPart(inType);
        if (part is null)
        {
            part = new AvatarDataPart(inType);
            record.Part = [.. record.Part ?? [], part];
        }
        return part;
    }

    public static bool PartHasGeo(string inType) => PartHasGeo(pInstanceInfo, inType);

    public static bool PartHasGeo(InstanceInfo instanceInfo, string inType) =>
        instanceInfo.FindPart(inType) is { Geometries: [var model, ..] } && AvatarDataPart.IsResourceValid(model);

    public static void SetGeometry(string inType, string inGeoName, int inIdx = 0) => SetGeometry(pInstanceInfo, inType, inGeoName, inIdx);

    public static void SetGeometry(InstanceInfo inInstance, string inType, string inGeoName, int inIdx = 0)
    {
        if (GetPart(inInstance, inType) is { } part)
        {
            part.Geometries = With(part.Geometries, inGeoName, inIdx);
        }
    }

    public static void SetStyleTexture(string inType, string inTexName, int inIdx = 0) => SetStyleTexture(pInstanceInfo, inType, inTexName, inIdx);

    public static void SetStyleTexture(InstanceInfo inInstance, string inType, string inTexName, int inIdx = 0)
    {
        if (GetPart(inInstance, inType) is { } part)
        {
            part.Textures = With(part.Textures, inTexName, inIdx);
        }
    }

    public static void SetAttributes(string inType, List<AvatarPartAttribute>? attributes) => SetAttributes(pInstanceInfo, inType, attributes);

    /// <summary>Notes something about a part that the figure has, in place of all that was noted.</summary>
    public static void SetAttributes(InstanceInfo inInstance, string inType, List<AvatarPartAttribute>? attributes)
    {
        if (inInstance.pIsReady && inInstance.FindPart(inType) is { } part)
        {
            part.Attributes = attributes?.ToArray();
        }
    }

    /// <summary>Notes what an item tells about a part.</summary>
    public static void SetAttributes(InstanceInfo inInstance, string inType, ItemAttribute[]? attributes) => SetAttributes(
        inInstance,
        inType,
        attributes?.Where(static attribute => !ItemsOnly.Contains(attribute.Key)).Select(static attribute => new AvatarPartAttribute { Key = attribute.Key, Value = attribute.Value }).ToList());

    public static void SetAttribute(string inType, AvatarPartAttribute? attribute) => SetAttribute(pInstanceInfo, inType, attribute);

    /// <summary>Notes something about a part that the figure has, in place of what was noted under the same key.</summary>
    public static void SetAttribute(InstanceInfo inInstance, string inType, AvatarPartAttribute? attribute)
    {
        if (attribute is null || !inInstance.pIsReady || inInstance.FindPart(inType) is not { } part)
        {
            return;
        }
        if (Array.Find(part.Attributes ?? [], noted => noted.Key == attribute.Key) is { } old)
        {
            old.Value = attribute.Value;
        }
        else
        {
            part.Attributes = [.. part.Attributes ?? [], attribute];
        }
    }

    /// <summary>One of the colours that a head keeps; white where there is none.</summary>
    public static Color GetColor(int index) =>
        FindPart(pPartSettings.AVATAR_PART_HEAD)?.Offsets is { } colors && index >= 0 && index < colors.Length ? colors[index].ToColor() : Color.White;

    public static void SetGender(Gender g)
    {
        if (pInstance is { } record)
        {
            record.GenderType = g;
        }
    }

    /// <summary>Changes the name in the record, which is not saved yet.</summary>
    public static void SetDisplayName(string inName)
    {
        if (pInstance is { } record)
        {
            record.DisplayName = inName;
        }
    }

    /// <summary>Whether the player wears something of a category, on one part or on any.</summary>
    public static bool HasItemOfCategory(int categoryID, string partType) => CommonInventoryData.pIsReady && Array.Exists(
        pInstance?.Part ?? [],
        part => (partType.Length == 0 || part.PartType == partType) && CommonInventoryData.pInstance.GetItemDataFromGeometry(part.Geometries, categoryID) is not null);

    /// <summary>The list with a name at a place; it grows as far as it has to.</summary>
    internal static string[] With(string[]? names, string name, int index)
    {
        string[] longer = [.. names ?? [], .. Enumerable.Repeat("", Math.Max(0, index + 1 - (names?.Length ?? 0)))];
        longer[index] = name;
        return longer;
    }
}
