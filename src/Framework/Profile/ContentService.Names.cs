namespace Veltrix.Web;

public static partial class ContentService
{
    public const string VALIDATE_NAME = "ValidateName";
    public const string NAME_VALIDATION_REQUEST = "nameValidationRequest";

    /// <summary>Asks whether something may bear a name; the answer is a <see cref="NameValidationResponse"/>.</summary>
    /// <param name="isQuiet">Whether the caller tells the player itself when there is no answer.</param>
    public static void ValidateName(NameValidationRequest request, ServiceEventHandler callback, object? userData, bool isQuiet = false)
    {
        ServiceRequest call = WebService.NewRequest(WebService.mContentV2URL, VALIDATE_NAME, callback, userData);
        call.pIsQuiet = isQuiet;
        call.AddParam(NAME_VALIDATION_REQUEST, Utilities.ProcessSendObject(request));
        ServiceCall<NameValidationResponse>.Create(call).DoSet();
    }
}
