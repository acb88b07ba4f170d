using System.Xml.Serialization;

namespace Veltrix.Avatars;

/// <summary>A user's figure, as the services keep it.</summary>
[XmlRoot(nameof(AvatarData))]
public partial class AvatarData
{
    /// <summary>A resource or model of this name is none.</summary>
    public const string INVALID_DATA = "__EMPTY__";

    /// <summary>Stands first in the names of all resources; records leave it out.</summary>
    public const string DATA_LOCATION = "RS_DATA";
    public const string DATA_LOCATION_PREFIX = DATA_LOCATION + "/";

    /// <summary>The part that holds the record's version.</summary>
    public const string VERSION_PART_TYPE = "Version";

    /// <summary>The version of records that are made now.</summary>
    public static readonly Vector3 VERSION = new(6f, 1f, 0f);

    public AvatarData()
    {
    }

    /// <summary>A figure without any parts.</summary>
    public AvatarData(Vector3 inVersion)
    {
        var part = new AvatarDataPart(VERSION_PART_TYPE);
        part.SetVersion(inVersion);
        Part = [part];
    }

    public int? Id;

    /// <summary>The name above the figure.</summary>
    public string? DisplayName;

    [XmlElement("Part")]
    public AvatarDataPart[]? Part;

    [XmlElement("Gender")]
    public Gender GenderType;

    /// <summary>Asks the services to take the user's name for the display name.</summary>
    [XmlElement("UTD")]
    public bool? SetUserNameToDisplayName;

    /// <summary>The name was one of those that the services had suggested.</summary>
    public bool? IsSuggestedAvatarName;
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
