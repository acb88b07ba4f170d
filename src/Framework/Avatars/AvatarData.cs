using System.Xml.Serialization;

namespace Veltrix.Avatars;

/// <summary>A user's figure, as the services keep it.</summary>
[XmlRoot(nameof(AvatarData))]
public partial class AvatarData
{
    public int? Id;

    /// <summary>The name above the figure.</summary>
    public string? DisplayName;

    [XmlElement("Part")]
    public AvatarDataPart[]? Part;

    [XmlElement("Gender")]
    public Gender? GenderType;

    /// <summary>Asks the services to take the user's name for the display name.</summary>
    [XmlElement("UTD")]
    public bool? SetUserNameToDisplayName;

    /// <summary>The name was one of those that the services had suggested.</summary>
    public bool? IsSuggestedAvatarName;
}

/// <summary>What the figure has at one place of its body.</summary>
[XmlRoot(nameof(AvatarDataPart))]
public partial class AvatarDataPart
{
    public AvatarDataPart()
    {
    }

    public AvatarDataPart(string partType) => PartType = partType;

    public string? PartType;

    [XmlArrayItem("Offset")]
    public AvatarDataPartOffset[]? Offsets;

    [XmlArrayItem("Geometry")]
    public string[]? Geometries;

    [XmlArrayItem("Texture")]
    public string[]? Textures;

    [XmlArrayItem("Attribute")]
    public AvatarPartAttribute[]? Attributes;

    /// <summary>Notes the version of the record in whole numbers.</summary>
    public void SetVersion(Vector3 version) =>
        Offsets = [new AvatarDataPartOffset { X = MathF.Truncate(version.X), Y = MathF.Truncate(version.Y), Z = MathF.Truncate(version.Z) }];
}

/// <summary>Three numbers: a colour, or the record's version.</summary>
[XmlRoot(nameof(AvatarDataPartOffset))]
public class AvatarDataPartOffset
{
    public float X;
    public float Y;
    public float Z;
}

[XmlRoot("Attribute")]
public class AvatarPartAttribute
{
    [XmlElement("K")]
    public string? Key;

    [XmlElement("V")]
    public string? Value;
}
