using System.Globalization;
using System.Linq;
using System.Text;

namespace Veltrix.Web;

public static partial class WebService
{
    /// <summary>Creates a request to a service, with the fields that every request has. The method's own fields are added after them.</summary>
    public static ServiceRequest NewRequest(string familyURL, string method, ServiceEventHandler? callback, object? userData)
    {
        var request = new ServiceRequest { _Type = method, _EventDelegate = callback, _UserData = userData, _URL = familyURL + method };
        if (method.StartsWith("Get", StringComparison.Ordinal))
        {
            // Methods that only read can be repeated without harm.
            request.pTimeoutSeconds = ServiceRequest.SHORT_TIMEOUT_SECONDS;
        }
        AddCommon(request);
        return request;
    }

    /// <summary>Signs a request with its token. Call it after adding all fields: it signs their values in order, or the given values instead.</summary>
    public static void Sign(ServiceRequest request, params object?[] values)
    {
        IEnumerable<object?> signed = values.Length > 0 ? values
            : request._Params.Where(static field => field.Key is not (PARAM_API_TOKEN or PARAM_API_KEY)).Select(static field => field.Value);
        string ticks = Ticks.ToString(CultureInfo.InvariantCulture);
        StringBuilder text = new StringBuilder(ticks).Append(mSecret).Append(request.GetValue(PARAM_API_TOKEN));
        foreach (object? value in signed)
        {
            // Converted in the same way as the form fields.
            text.Append(Convert.ToString(value, CultureInfo.InvariantCulture));
        }
        request.AddParam(PARAM_TICKS, ticks);
        request.AddParam(PARAM_SIGNATURE, Utilities.GetMd5Hash(text.ToString()));
    }
}
