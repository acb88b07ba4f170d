using System.Globalization;
using System.Xml;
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

    /// <summary>The skin of a figure while it is dressed.</summary>
    [XmlIgnore]
    public Texture? mCurSkin;
}

/// <summary>Three numbers: a colour, or the record's version. What is no number in a document is read as NaN, and spoils nothing else.</summary>
[XmlRoot(nameof(AvatarDataPartOffset))]
public class AvatarDataPartOffset
{
    [XmlIgnore]
    public float X;

    [XmlIgnore]
    public float Y;

    [XmlIgnore]
    public float Z;

    [XmlElement("X")]
    public string pXText { get => XmlConvert.ToString(X); set => X = Read(value); }

    [XmlElement("Y")]
    public string pYText { get => XmlConvert.ToString(Y); set => Y = Read(value); }

    [XmlElement("Z")]
    public string pZText { get => XmlConvert.ToString(Z); set => Z = Read(value); }

    public Color ToColor() => new(X, Y, Z);

    private static float Read(string text) => float.TryParse(text, CultureInfo.InvariantCulture, out float number) ? number : float.NaN;
}

[XmlRoot("Attribute")]
public class AvatarPartAttribute
{
    [XmlElement("K")]
    public string? Key;

    [XmlElement("V")]
    public string? Value;
}
