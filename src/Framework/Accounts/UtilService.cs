/*
 * Requests the server's time from the content service and has the answer read as a DateTime for
 * the callback.
 */
namespace Veltrix.Accounts;

/// <summary>Small calls of the content service.</summary>
public static class UtilService
{
    private const string GET_AUTHORITATIVE_TIME = "GetAuthoritativeTime";

    public static void GetAuthoritativeTime(ServiceEventHandler callback, object? userData)
    {
        var request = new ServiceRequest
        {
            _Type = GET_AUTHORITATIVE_TIME,
            _EventDelegate = callback,
            _UserData = userData,
            _URL = WebService.mContentURL + GET_AUTHORITATIVE_TIME,
        };
        // Adds the shared parameters to the hand-built request, so it must run before the call is
        // created.
        WebService.AddCommon(request);
        ServiceCall<DateTime>.Create(request).DoGet();
    }
}
