namespace Veltrix.Web;

public static partial class ContentService
{
    public const string VALIDATE_NAME = "ValidateName";
    public const string NAME_VALIDATION_REQUEST = "nameValidationRequest";

    /// <summary>Asks the server whether a name is allowed; the response is a <see cref="NameValidationResponse"/>.</summary>
    public static void ValidateName(NameValidationRequest request, ServiceEventHandler callback, object? userData)
    {
        ServiceRequest call = WebService.NewRequest(WebService.mContentV2URL, VALIDATE_NAME, callback, userData);
        call.AddParam(NAME_VALIDATION_REQUEST, Utilities.ProcessSendObject(request));
        ServiceCall<NameValidationResponse>.Create(call).DoSet();
    }
}
