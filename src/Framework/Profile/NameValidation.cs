/*
 * Defines the request and response for checking a name, with enums that travel in XML as their
 * numbers, so Blocked is written as "2".
 */
using System.Xml.Serialization;

namespace Veltrix.Web;

/// <summary>Asks the server whether a name is allowed.</summary>
public class NameValidationRequest
{
    public string Name = "";
    /// <summary>
    /// Must be set: the initial value 0 is no member of the enum.
    /// </summary>
    public NameCategory Category;
}

/// <summary>What the name is for.</summary>
public enum NameCategory
{
    [XmlEnum("1")]
    Avatar = 1,

    [XmlEnum("2")]
    Pet = 2,

    [XmlEnum("3")]
    Group = 3,

    [XmlEnum("4")]
    Default = 4,
}

public class NameValidationResponse
{
    public string? ErrorMessage;

    /// <summary>
    /// The result arrives in an element called Category, although it is no NameCategory. If the
    /// element is missing, the value stays 0, which is not Ok.
    /// </summary>
    [XmlElement("Category")]
    public NameValidationResult Result;
}

public enum NameValidationResult
{
    [XmlEnum("1")]
    Ok = 1,

    [XmlEnum("2")]
    Blocked = 2,

    [XmlEnum("3")]
    NotUnique = 3,

    [XmlEnum("4")]
    InvalidLength = 4,
}
