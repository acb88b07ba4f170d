using System.Linq;

namespace Veltrix.Avatars;

// Changes a figure's avatar data. The figure does not show the changes until it is dressed again. While it is being dressed, the
// data can't be changed.
public partial class AvatarData
{
    /// <summary>Attributes of items that are not copied to the worn part.</summary>
    private static readonly string[] ItemOnlyAttributes = ["Gender", "New"];

    public static AvatarDataPart? FindPart(string inType) => pInstanceInfo.FindPart(inType);

    public static AvatarDataPart? GetPart(string inType) => GetPart(pInstanceInfo, inType);

    /// <summary>Returns the part of a type, and adds it if it is missing. Returns null while the data can't be changed.</summary>
    public static AvatarDataPart? GetPart(InstanceInfo inInstance, string inType)
    {
        if (!inInstance.pIsReady || inInstance.mInstance is not { } avatarData)
        {
            return null;
        }
        AvatarDataPart? part = inInstance.FindPart(inType);
        if (part is null)
        {
            part = new AvatarDataPart(inType);
            avatarData.Part = [.. avatarData.Part ?? [], part];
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
            part.Geometries = CopyWithName(part.Geometries, inGeoName, inIdx);
        }
    }

    public static void SetStyleTexture(string inType, string inTexName, int inIdx = 0) => SetStyleTexture(pInstanceInfo, inType, inTexName, inIdx);

    public static void SetStyleTexture(InstanceInfo inInstance, string inType, string inTexName, int inIdx = 0)
    {
        if (GetPart(inInstance, inType) is { } part)
        {
            part.Textures = CopyWithName(part.Textures, inTexName, inIdx);
        }
    }

    public static void SetAttributes(string inType, List<AvatarPartAttribute>? attributes) => SetAttributes(pInstanceInfo, inType, attributes);

    /// <summary>Replaces all attributes of an existing part.</summary>
    public static void SetAttributes(InstanceInfo inInstance, string inType, List<AvatarPartAttribute>? attributes)
    {
        if (inInstance.pIsReady && inInstance.FindPart(inType) is { } part)
        {
            part.Attributes = attributes?.ToArray();
        }
    }

    /// <summary>Replaces a part's attributes by those of an item.</summary>
    public static void SetAttributes(InstanceInfo inInstance, string inType, ItemAttribute[]? attributes) => SetAttributes(
        inInstance,
        inType,
        attributes?.Where(static attribute => !ItemOnlyAttributes.Contains(attribute.Key))
            .Select(static attribute => new AvatarPartAttribute { Key = attribute.Key, Value = attribute.Value })
            .ToList());

    public static void SetAttribute(string inType, AvatarPartAttribute? attribute) => SetAttribute(pInstanceInfo, inType, attribute);

    /// <summary>Adds an attribute to an existing part, or replaces the one with the same key.</summary>
    public static void SetAttribute(InstanceInfo inInstance, string inType, AvatarPartAttribute? attribute)
    {
        if (attribute is null || !inInstance.pIsReady || inInstance.FindPart(inType) is not { } part)
        {
            return;
        }
        if (Array.Find(part.Attributes ?? [], existing => existing.Key == attribute.Key) is { } old)
        {
            old.Value = attribute.Value;
        }
        else
        {
            part.Attributes = [.. part.Attributes ?? [], attribute];
        }
    }

    /// <summary>Returns one of the colours stored in the head, or white if there is none.</summary>
    public static Color GetColor(int index) =>
        FindPart(pPartSettings.AVATAR_PART_HEAD)?.Offsets is { } colors && index >= 0 && index < colors.Length ? colors[index].ToColor() : Color.White;

    public static void SetGender(Gender g)
    {
        if (pInstance is { } avatarData)
        {
            avatarData.GenderType = g;
        }
    }

    /// <summary>Changes the name without saving it.</summary>
    public static void SetDisplayName(string inName)
    {
        if (pInstance is { } avatarData)
        {
            avatarData.DisplayName = inName;
        }
    }

    /// <summary>Whether the player wears an item of a category on the given part, or on any part if the type is empty.</summary>
    public static bool HasItemOfCategory(int categoryID, string partType) => CommonInventoryData.pIsReady && Array.Exists(
        pInstance?.Part ?? [],
        part => (partType.Length == 0 || part.PartType == partType)
            && CommonInventoryData.pInstance.GetItemDataFromGeometry(part.Geometries, categoryID) is not null);

    /// <summary>Returns a copy of the list with a name at an index; it is extended if necessary.</summary>
    internal static string[] CopyWithName(string[]? names, string name, int index)
    {
        string[] extendedNames = [.. names ?? [], .. Enumerable.Repeat("", Math.Max(0, index + 1 - (names?.Length ?? 0)))];
        extendedNames[index] = name;
        return extendedNames;
    }
}
