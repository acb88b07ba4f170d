/*
 * Requests a language's texts as LocaleData through a GET call. Both GetLocaleData overloads go
 * through Send, which builds the request, adds the common parameters and hands the response to the
 * callback. They differ in base address and in whether a locale is named.
 */
namespace Veltrix.Localization;

/// <summary>Web calls that load the texts of a language.</summary>
public static class LocaleService
{
    public const string GET_LOCALE_DATA = "GetLocaleData";
    public const string PARAM_GET_LOCALE_REQUEST = "getLocaleRequest";

    public static void GetLocaleData(ServiceEventHandler callback, object? userData) => Send(callback, userData, WebService.mLocaleURL, null);

    public static void GetLocaleData(ServiceEventHandler callback, string locale, object? userData) =>
        Send(callback, userData, WebService.mLocaleV2URL, new GetLocaleRequest { Locale = locale });

    private static void Send(ServiceEventHandler callback, object? userData, string baseURL, GetLocaleRequest? localeRequest)
    {
        var request = new ServiceRequest
        {
            _Type = GET_LOCALE_DATA,
            _EventDelegate = callback,
            _UserData = userData,
            _URL = baseURL + GET_LOCALE_DATA,
        };
        WebService.AddCommon(request);
        // The overload without a locale passes null, so its request carries just the common
        // parameters.
        if (localeRequest is not null)
        {
            request.AddParam(PARAM_GET_LOCALE_REQUEST, Utilities.ProcessSendObject(localeRequest));
        }
        ServiceCall<LocaleData>.Create(request).DoGet();
    }
}

/// <summary>
/// GetLocaleData sets only Locale; the other fields keep their default values.
/// </summary>
public class GetLocaleRequest
{
    public string? Locale;
    public Guid UserID;
    public int ProductID;
    public int ProductGroupID;
}
