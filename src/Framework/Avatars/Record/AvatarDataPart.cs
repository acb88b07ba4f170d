using System.Linq;
using System.Xml.Serialization;

namespace Veltrix.Avatars;

/// <summary>What the figure has at one place of its body.</summary>
[XmlRoot(nameof(AvatarDataPart))]
public class AvatarDataPart
{
    /// <summary>Begins the type of a part that is kept while another one is tried on in its place.</summary>
    public const string SAVED_DEFAULT_PREFIX = "DEFAULT_";

    /// <summary>The model of a kept part where nothing was worn.</summary>
    public const string PLACEHOLDER = "PLACEHOLDER";

    /// <summary>A model of this name takes away what is there.</summary>
    public const string REMOVED = "NULL";

    public string? PartType;

    /// <summary>The colours of a head, or the record's version.</summary>
    [XmlArrayItem("Offset")]
    public AvatarDataPartOffset[]? Offsets;

    /// <summary>The models; of a pair the left one first.</summary>
    [XmlArrayItem("Geometry")]
    public string[]? Geometries;

    [XmlArrayItem("Texture")]
    public string[]? Textures;

    [XmlArrayItem("Attribute")]
    public AvatarPartAttribute[]? Attributes;

    public AvatarDataPart()
    {
    }

    /// <summary>A part without model and texture.</summary>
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

    /// <summary>Whether a name is that of something to download. Others' records may name anything, so one that could lead elsewhere is none.</summary>
    public static bool IsResourceValid(string? resName) =>
        !string.IsNullOrEmpty(resName)
        && resName is not (AvatarData.INVALID_DATA or PLACEHOLDER)
        && !resName.Equals(REMOVED, StringComparison.OrdinalIgnoreCase)
        && !resName.StartsWith("http", StringComparison.Ordinal)
        && !resName.Contains("..", StringComparison.Ordinal)
        && resName.AsSpan().IndexOfAny('\\', ':') < 0;

    public bool IsType(string? partType) => string.Equals(PartType, partType, StringComparison.OrdinalIgnoreCase);

    /// <summary>Whether the part is kept for later.</summary>
    public bool IsDefault() => PartType?.Contains(SAVED_DEFAULT_PREFIX, StringComparison.Ordinal) ?? false;

    public bool IsPlaceHolder() => Geometries is [PLACEHOLDER, ..];

    public int GetPartScaleIdx() => PartType == AvatarData.pPartSettings.AVATAR_PART_HEAD ? 2 : 0;

    /// <summary>Notes the version of the record in whole numbers.</summary>
    public void SetVersion(Vector3 inVersion) =>
        Offsets = [new AvatarDataPartOffset { X = (int)inVersion.X, Y = (int)inVersion.Y, Z = (int)inVersion.Z }];

    public Vector3 GetVersion() => Offsets is [{ } version, ..] ? new Vector3(version.X, version.Y, version.Z) : default;

    /// <summary>Adds what has to be downloaded for the part to a list that lacks it.</summary>
    public void AddBundles(List<string> assetsToDownload)
    {
        if (PartType != AvatarData.VERSION_PART_TYPE)
        {
            assetsToDownload.AddRange((Geometries ?? []).Concat(Textures ?? []).Where(IsResourceValid).Distinct().Except(assetsToDownload).ToArray());
        }
    }
}
