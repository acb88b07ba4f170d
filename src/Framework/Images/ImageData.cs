using System.Xml.Serialization;

namespace Veltrix.Images;

/// <summary>Data about an image that a user has made.</summary>
public partial class ImageData
{
    /// <summary>URL of the image on the server; empty in data sent to the server.</summary>
    public string ImageURL = "";

    public string? TemplateName;
    public string? SubType;
    public string? PhotoFrame;
    public string? PhotoFrameMask;
    public string? Border;

    [XmlElement("Decal")]
    public ImageDataDecal[]? Decal;
}

/// <summary>A small image that was placed on the image.</summary>
public class ImageDataDecal
{
    public string? Name;
    public ImageDataDecalPosition? Position;
    public int Width;
    public int Height;
}

public class ImageDataDecalPosition
{
    public int X;
    public int Y;
}

/// <summary>The result of submitting an image to a contest; it is sent by name.</summary>
public enum ImageSubmitStatus
{
    Submitted = 1,
    AlreadySubmitted = 2,
    ImageNotFound = 3,
    UnknownError = 255,
}

public class ImageSubmitResult
{
    public string? ImageURL;
    public ImageSubmitStatus ImageSubmitStatus;
    public DateTime ContestStartDate;
    public int ContestDuration;
}
