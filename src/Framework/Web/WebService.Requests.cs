using System.Globalization;
using System.Linq;
using System.Text;

namespace Veltrix.Web;

public static partial class WebService
{
    /// <summary>A call of a service family with the fields that every call has; the method's own fields come after them.</summary>
    public static ServiceRequest NewRequest(string familyURL, string method, ServiceEventHandler? callback, object? userData)
    {
        var request = new ServiceRequest { _Type = method, _EventDelegate = callback, _UserData = userData, _URL = familyURL + method };
        if (method.StartsWith("Get", StringComparison.Ordinal))
        {
            // It only reads.
            request.pPatience = ServiceRequest.SHORT_PATIENCE;
        }
        AddCommon(request);
        return request;
    }

    /// <summary>Signs a call with the token that it carries, when it has all its own fields: over these in their order, or over the values given.</summary>
    public static void Sign(ServiceRequest request, params object?[] values)
    {
        IEnumerable<object?> signed = values.Length > 0 ? values
            : request._Params.Where(static field => field.Key is not (PARAM_API_TOKEN or PARAM_API_KEY)).Select(static field => field.Value);
        string ticks = Ticks.ToString(CultureInfo.InvariantCulture);
        StringBuilder text = new StringBuilder(ticks).Append(mSecret).Append(request.GetValue(PARAM_API_TOKEN));
        foreach (object? value in signed)
        {
            // As the form holds it.
            text.Append(Convert.ToString(value, CultureInfo.InvariantCulture));
        }
        request.AddParam(PARAM_TICKS, ticks);
        request.AddParam(PARAM_SIGNATURE, Utilities.GetMd5Hash(text.ToString()));
    }
}
