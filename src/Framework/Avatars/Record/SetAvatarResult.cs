/*
 * Carries the server's reply to AvatarService.SetAvatar, with a status code that is sent as a
 * number in text form.
 */
using System.Xml.Serialization;

namespace Veltrix.Avatars;

[XmlRoot(nameof(SetAvatarResult))]
public class SetAvatarResult
{
    public bool Success;
    /// <summary>
    /// If the reply lacks this element, the initial Valid remains, so Valid alone doesn't prove
    /// that the figure was saved.
    /// </summary>
    public AvatarValidationResult StatusCode = AvatarValidationResult.Valid;

    /// <summary>The name that is saved now.</summary>
    public string? DisplayName;

    public SuggestionResult? Suggestions;
}

/// <summary>Reasons why the server rejects a figure.</summary>
public enum AvatarValidationResult
{
    /// <summary>
    /// The attribute's text is what the XML contains.
    /// </summary>
    [XmlEnum("1")]
    Valid = 1,

    [XmlEnum("2")]
    PartInvalid = 2,

    [XmlEnum("3")]
    PartTypeDuplicate = 3,

    [XmlEnum("4")]
    PartTypeEmpty = 4,

    [XmlEnum("5")]
    PartTypeLengthInvalid = 5,

    [XmlEnum("6")]
    TexturesInvalid = 6,

    [XmlEnum("7")]
    GeometriesInvalid = 7,

    [XmlEnum("8")]
    OffsetsInvalid = 8,

    [XmlEnum("9")]
    OffsetsNotFloat = 9,

    [XmlEnum("10")]
    AvatarDisplayNameInvalid = 10,

    [XmlEnum("255")]
    Error = 255,
}
