/*
 * Builds and sends the web calls that read, store, delete and submit user images. NewRequest fills
 * in the parameters that the calls share; reads then go out unsigned through DoGet, while calls
 * that change something pass through SendSigned. Results arrive in the callback, together with the
 * userData given here, which is how ImageData finds the request a reply belongs to.
 */
namespace Veltrix.Images;

/// <summary>Web calls for images that users make.</summary>
public static class ImageService
{
    /// <summary>
    /// Method names, followed by parameter names. They are sent as they are, so they have to match
    /// what the server expects.
    /// </summary>
    public const string GET_IMAGE = "GetImage";
    public const string GET_IMAGE_BY_USER_ID = "GetImageByUserId";
    public const string SET_IMAGE = "SetImage";
    public const string SUBMIT_IMAGE = "SubmitImage";
    public const string DEL_IMAGE = "DelImage";
    public const string PARAM_IMAGE_TYPE = "imageType";
    public const string PARAM_IMAGE_SLOT = "imageSlot";
    public const string PARAM_CONTENT_XML = "contentXml";
    public const string PARAM_IMAGE_FILE = "imageFile";
    public const string PARAM_USER_ID = "userId";

    /// <summary>Loads the data of an image; a null result means that the slot is empty.</summary>
    public static void GetImageData(string inImageType, int inSlot, ServiceEventHandler? callback, object? userData) =>
        ServiceCall<ImageData>.Create(NewRequest(GET_IMAGE, inImageType, inSlot, callback, userData)).DoGet();

    /// <summary>
    /// Differs from GetImageData in naming the owner of the image through an extra parameter.
    /// </summary>
    public static void GetImageByUserID(string inUserID, string inImageType, int inSlot, ServiceEventHandler? callback, object? userData) =>
        ServiceCall<ImageData>.Create(NewRequest(GET_IMAGE_BY_USER_ID, inImageType, inSlot, callback, userData, inUserID)).DoGet();

    public static void SetImageData(string inImageType, int inSlot, Texture inImage, ImageData inData, ServiceEventHandler? callback, object? userData)
    {
        ServiceRequest request = NewRequest(SET_IMAGE, inImageType, inSlot, callback, userData);
        request.AddParam(PARAM_CONTENT_XML, Utilities.ProcessSendObject(inData));
        // The PNG bytes are sent as Base64 text, which makes them about a third larger: 300 bytes
        // become 400 characters.
        request.AddParam(PARAM_IMAGE_FILE, Convert.ToBase64String(inImage.EncodePng()));
        SendSigned<bool>(request);
    }

    public static void DeleteImageData(string inImageType, int inSlot, ServiceEventHandler? callback, object? userData) =>
        SendSigned<bool>(NewRequest(DEL_IMAGE, inImageType, inSlot, callback, userData));

    /// <summary>Submits an image to the contest.</summary>
    public static void SubmitImageData(string inImageType, int inSlot, ServiceEventHandler? callback, object? userData) =>
        SendSigned<ImageSubmitStatus>(NewRequest(SUBMIT_IMAGE, inImageType, inSlot, callback, userData));

    private static ServiceRequest NewRequest(string method, string imageType, int slot, ServiceEventHandler? callback, object? userData, string? userID = null)
    {
        ServiceRequest request = WebService.NewRequest(WebService.mContentURL, method, callback, userData);
        // Without a user ID the parameter is left out altogether, not sent empty.
        if (userID is not null)
        {
            request.AddParam(PARAM_USER_ID, userID);
        }
        request.AddParam(PARAM_IMAGE_TYPE, imageType);
        request.AddParam(PARAM_IMAGE_SLOT, slot);
        return request;
    }

    /// <summary>
    /// Has to be called after the last AddParam, because the request is signed here and sent
    /// immediately. TResponse is the type of the result that the callback gets.
    /// </summary>
    private static void SendSigned<TResponse>(ServiceRequest request)
    {
        WebService.Sign(request);
        ServiceCall<TResponse>.Create(request).DoSet();
    }
}
