namespace Veltrix.Accounts;

/// <summary>Small requests to the content service, such as for the server's time.</summary>
public static class UtilService
{
    private const string GET_AUTHORITATIVE_TIME = "GetAuthoritativeTime";

    public static void GetAuthoritativeTime(ServiceEventHandler callback, object? userData) =>
        ServiceCall<DateTime>.Create(WebService.NewRequest(WebService.mContentURL, GET_AUTHORITATIVE_TIME, callback, userData)).DoGet();
}
