using System.Globalization;
using System.Xml;
using System.Xml.Serialization;

namespace Veltrix.Avatars;

/// <summary>The look of a user's figure, as saved on the server.</summary>
[XmlRoot(nameof(AvatarData))]
public partial class AvatarData
{
    /// <summary>Name that stands for no asset.</summary>
    public const string INVALID_DATA = "__EMPTY__";

    /// <summary>First folder in the paths of all assets; avatar data leaves it out.</summary>
    public const string DATA_LOCATION = "RS_DATA";
    public const string DATA_LOCATION_PREFIX = DATA_LOCATION + "/";

    /// <summary>Type of the part that holds the version.</summary>
    public const string VERSION_PART_TYPE = "Version";

    /// <summary>Version of newly created avatar data.</summary>
    public static readonly Vector3 VERSION = new(6f, 1f, 0f);

    public AvatarData()
    {
    }

    /// <summary>Creates avatar data without any parts except the version.</summary>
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

    /// <summary>Whether the server shall use the user's name as display name.</summary>
    [XmlElement("UTD")]
    public bool? SetUserNameToDisplayName;

    /// <summary>Whether the name was suggested by the server.</summary>
    public bool? IsSuggestedAvatarName;

    /// <summary>Skin of the figure while it is being dressed.</summary>
    [XmlIgnore]
    public Texture? mCurSkin;
}

/// <summary>Three numbers: a colour, or the version. Invalid text is read as NaN, so that the rest of the document can still be read.</summary>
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
    public string pXText { get => XmlConvert.ToString(X); set => X = ParseNumber(value); }

    [XmlElement("Y")]
    public string pYText { get => XmlConvert.ToString(Y); set => Y = ParseNumber(value); }

    [XmlElement("Z")]
    public string pZText { get => XmlConvert.ToString(Z); set => Z = ParseNumber(value); }

    public Color ToColor() => new(X, Y, Z);

    private static float ParseNumber(string text) => float.TryParse(text, CultureInfo.InvariantCulture, out float number) ? number : float.NaN;
}

[XmlRoot("Attribute")]
public class AvatarPartAttribute
{
    [XmlElement("K")]
    public string? Key;

    [XmlElement("V")]
    public string? Value;
}
