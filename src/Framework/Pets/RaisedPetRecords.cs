using System.Xml.Serialization;

namespace Veltrix.Pet;

/// <summary>A growth stage of a pet type, as a row of the server's table.</summary>
[XmlRoot("RPGS")]
public class RaisedPetGrowthState
{
    [XmlElement("id")]
    public int GrowthStateID;

    /// <summary>The name of a <see cref="RaisedPetStage"/>, in any letter case.</summary>
    [XmlElement("n")]
    public string? Name;

    [XmlElement("ptid")]
    public int PetTypeID;

    [XmlElement("o")]
    public int Order;
}

/// <summary>Something that a pet wears.</summary>
[XmlRoot("RPAC")]
public class RaisedPetAccessory
{
    /// <summary>The name of a <see cref="RaisedPetAccType"/>.</summary>
    [XmlElement("tp")]
    public string? Type;

    /// <summary>Path of the model, an ampersand and the ID of the item.</summary>
    [XmlElement("g")]
    public string? Geometry;

    [XmlElement("t")]
    public string? Texture;

    /// <summary>ID of the item's entry in the owner's inventory.</summary>
    [XmlElement("uiid")]
    public int? UserInventoryCommonID;

    [XmlElement("uid")]
    public UserItemData? UserItemData;
}

[XmlRoot("RPAT")]
public class RaisedPetAttribute
{
    [XmlElement("k")]
    public string? Key;

    [XmlElement("v")]
    public string? Value;

    [XmlElement("dt")]
    public DataType Type = DataType.STRING;
}

[XmlRoot("RPC")]
public class RaisedPetColor
{
    /// <summary>Index of the colour, which determines the part of the pet that has it.</summary>
    [XmlElement("o")]
    public int Order;

    [XmlElement("r")]
    public float Red;

    [XmlElement("g")]
    public float Green;

    [XmlElement("b")]
    public float Blue;
}

[XmlRoot("RPSK")]
public class RaisedPetSkill
{
    [XmlElement("k")]
    public string? Key;

    [XmlElement("v")]
    public float Value;

    [XmlElement("ud")]
    public DateTime UpdateDate;
}

/// <summary>The level of a meter, such as a pet's energy.</summary>
[XmlRoot("RPST")]
public class RaisedPetState
{
    [XmlElement("k")]
    public string? Key;

    [XmlElement("v")]
    public float Value;
}

/// <summary>How far a pet has grown.</summary>
public enum RaisedPetStage
{
    NONE = 0,
    POWERUP = 1,
    FIND = 2,
    EGGINHAND = 3,
    HATCHING = 4,
    BABY = 5,
    CHILD = 6,
    TEEN = 7,
    ADULT = 8,
    TITAN = 9,
}

/// <summary>Where a pet wears an accessory; stored by name.</summary>
public enum RaisedPetAccType
{
    None = 0,
    Hat = 1,
    Texture = 2,
    BumpMap = 3,
    Saddle = 4,
    Horn = 5,
    PatternTexture = 6,
    Materials = 7,
}

/// <summary>The type of an attribute's value, which is stored as text.</summary>
public enum DataType
{
    [XmlEnum("1")]
    BOOL = 1,

    [XmlEnum("2")]
    BYTE = 2,

    [XmlEnum("3")]
    CHAR = 3,

    [XmlEnum("4")]
    DECIMAL = 4,

    [XmlEnum("5")]
    DOUBLE = 5,

    [XmlEnum("6")]
    FLOAT = 6,

    [XmlEnum("7")]
    INT = 7,

    [XmlEnum("8")]
    LONG = 8,

    [XmlEnum("9")]
    SBYTE = 9,

    [XmlEnum("10")]
    SHORT = 10,

    [XmlEnum("11")]
    STRING = 11,

    [XmlEnum("12")]
    UINT = 12,

    [XmlEnum("13")]
    ULONG = 13,

    [XmlEnum("14")]
    USHORT = 14,
}
