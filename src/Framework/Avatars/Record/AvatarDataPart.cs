using System.Linq;
using System.Xml.Serialization;

namespace Veltrix.Avatars;

/// <summary>One part of a figure, with its models, textures and colours.</summary>
[XmlRoot(nameof(AvatarDataPart))]
public class AvatarDataPart
{
    /// <summary>Prefix for the type of a part that is kept while another one is tried on in its place.</summary>
    public const string SAVED_DEFAULT_PREFIX = "DEFAULT_";

    /// <summary>Model of a kept part if nothing was worn there.</summary>
    public const string PLACEHOLDER = "PLACEHOLDER";

    /// <summary>Name of a model that removes the current one.</summary>
    public const string REMOVED = "NULL";

    public string? PartType;

    /// <summary>Colours of a head, or the version.</summary>
    [XmlArrayItem("Offset")]
    public AvatarDataPartOffset[]? Offsets;

    /// <summary>Names of the models; for pairs, the left one comes first.</summary>
    [XmlArrayItem("Geometry")]
    public string[]? Geometries;

    [XmlArrayItem("Texture")]
    public string[]? Textures;

    [XmlArrayItem("Attribute")]
    public AvatarPartAttribute[]? Attributes;

    public AvatarDataPart()
    {
    }

    /// <summary>Creates a part without model and texture.</summary>
    public AvatarDataPart(string inPartType)
    {
        PartType = inPartType;
        if (inPartType == AvatarData.VERSION_PART_TYPE)
        {
            Offsets = [new AvatarDataPartOffset(), new AvatarDataPartOffset(), new AvatarDataPartOffset()];
        }
        else
        {
            Geometries = [AvatarData.INVALID_DATA];
            Textures = [AvatarData.INVALID_DATA];
        }
    }

    /// <summary>
    /// Whether a name stands for an asset to download. Avatar data of other players can contain any text, so names that could lead
    /// elsewhere are rejected.
    /// </summary>
    public static bool IsResourceValid(string? resName) =>
        !string.IsNullOrEmpty(resName)
        && resName is not (AvatarData.INVALID_DATA or PLACEHOLDER)
        && !resName.Equals(REMOVED, StringComparison.OrdinalIgnoreCase)
        && !resName.StartsWith("http", StringComparison.Ordinal)
        && !resName.Contains("..", StringComparison.Ordinal)
        && resName.AsSpan().IndexOfAny('\\', ':') < 0;

    public bool IsType(string? partType) => string.Equals(PartType, partType, StringComparison.OrdinalIgnoreCase);

    /// <summary>Whether the part is kept while another one is tried on.</summary>
    public bool IsDefault() => PartType?.Contains(SAVED_DEFAULT_PREFIX, StringComparison.Ordinal) ?? false;

    public bool IsPlaceHolder() => Geometries is [PLACEHOLDER, ..];

    public int GetPartScaleIdx() => PartType == AvatarData.pPartSettings.AVATAR_PART_HEAD ? 2 : 0;

    /// <summary>Stores the version in whole numbers.</summary>
    public void SetVersion(Vector3 inVersion) =>
        Offsets = [new AvatarDataPartOffset { X = (int)inVersion.X, Y = (int)inVersion.Y, Z = (int)inVersion.Z }];

    public Vector3 GetVersion() => Offsets is [{ } version, ..] ? new Vector3(version.X, version.Y, version.Z) : default;

    /// <summary>Adds the assets that the part needs to a download list, without duplicates.</summary>
    public void AddBundles(List<string> assetsToDownload)
    {
        if (PartType != AvatarData.VERSION_PART_TYPE)
        {
            assetsToDownload.AddRange((Geometries ?? []).Concat(Textures ?? []).Where(IsResourceValid).Distinct().Except(assetsToDownload).ToArray());
        }
    }
}
