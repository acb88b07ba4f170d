namespace Veltrix.Accounts;

/// <summary>Small calls of the content service.</summary>
public static class UtilService
{
    private const string GET_AUTHORITATIVE_TIME = "GetAuthoritativeTime";

    public static void GetAuthoritativeTime(ServiceEventHandler callback, object? userData) =>
        ServiceCall<DateTime>.Create(WebService.NewRequest(WebService.mContentURL, GET_AUTHORITATIVE_TIME, callback, userData)).DoGet();
}
