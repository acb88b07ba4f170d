using System.Xml.Serialization;

namespace Veltrix.Avatars;

/// <summary>The calls for users' figures.</summary>
public static class AvatarService
{
    public const string GET_AVATAR = "GetAvatar";
    public const string SET_AVATAR = "SetAvatar";

    private const string PARAM_CONTENT_XML = "contentXML";

    /// <summary>The signed-in user's figure; none for who has none yet.</summary>
    /// <param name="isQuiet">Whether the player can do without it, and so is not told when it is lost.</param>
    public static void GetAvatarData(ServiceEventHandler? inCallback, object? inUserData, bool isQuiet = false)
    {
        ServiceRequest request = WebService.NewRequest(WebService.mContentURL, GET_AVATAR, inCallback, inUserData);
        request.pIsQuiet = isQuiet;
        var call = ServiceCall<AvatarData>.Create(request);
        // A garbled answer must not pass for a user without a figure: the next save would overwrite it.
        call.pMustBeReadable = true;
        call.DoGet();
    }

    /// <param name="isQuiet">Whether nobody waits for it.</param>
    public static void SetAvatar(AvatarData inData, ServiceEventHandler? inCallback, object? inUserData, bool isQuiet = false)
    {
        ServiceRequest request = WebService.NewRequest(WebService.mContentV2URL, SET_AVATAR, inCallback, inUserData);
        request.pIsQuiet = isQuiet;
        request.AddParam(PARAM_CONTENT_XML, Utilities.ProcessSendObject(inData));
        WebService.Sign(request);
        ServiceCall<SetAvatarResult>.Create(request).DoSet();
    }
}

[XmlRoot(nameof(SetAvatarResult))]
public class SetAvatarResult
{
    public bool Success;
    public AvatarValidationResult StatusCode = AvatarValidationResult.Valid;

    /// <summary>The name that is stored now.</summary>
    public string? DisplayName;

    public SuggestionResult? Suggestions;
}

/// <summary>What is wrong with a figure.</summary>
public enum AvatarValidationResult
{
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
