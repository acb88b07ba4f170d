using System.Xml.Serialization;

namespace Veltrix.Images;

/// <summary>What is known of a picture that a user has made.</summary>
public partial class ImageData
{
    /// <summary>Where the server keeps the picture; empty in what is sent to it.</summary>
    public string ImageURL = "";

    public string? TemplateName;
    public string? SubType;
    public string? PhotoFrame;
    public string? PhotoFrameMask;
    public string? Border;

    [XmlElement("Decal")]
    public ImageDataDecal[]? Decal;
}

/// <summary>A small picture that was put on it.</summary>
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

/// <summary>How a picture was taken into a contest; it travels by name.</summary>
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
