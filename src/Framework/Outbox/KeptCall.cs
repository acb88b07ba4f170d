using System.Globalization;
using System.Linq;

namespace Veltrix.Web;

/// <summary>A signed call in a form that outlasts the game. Sent again unchanged, it is carried out once.</summary>
public sealed record KeptCall(string Method, Dictionary<string, string> Fields)
{
    public static KeptCall Of(ServiceRequest request) =>
        new(request._Type, request._Params.ToDictionary(static field => field.Key, static field => Convert.ToString(field.Value, CultureInfo.InvariantCulture) ?? ""));

    /// <summary>The services may have another address by now.</summary>
    public ServiceRequest ToRequest(string familyURL)
    {
        var request = new ServiceRequest { _Type = Method, _URL = familyURL + Method, pPatience = ServiceRequest.SHORT_PATIENCE };
        foreach ((string name, string value) in Fields)
        {
            request.AddParam(name, value);
        }
        return request;
    }

    /// <summary>Sends the call as it was.</summary>
    /// <param name="isRepeated">Whether it went out before, and so may have been carried out although the services fail now.</param>
    /// <param name="forget">Called before the callback when the services refuse: nothing was done, and the next call has to be signed anew.</param>
    public void Send<T>(string familyURL, bool isRepeated, Action forget, ServiceEventHandler callback)
    {
        ServiceRequest request = ToRequest(familyURL);
        request.pIsRepeated = isRepeated;
        request._EventDelegate = (type, serviceEvent, progress, result, userData) =>
        {
            if (request.pIsRefused || result is CommonInventoryResponse { Success: false })
            {
                forget();
            }
            callback(type, serviceEvent, progress, result, userData);
        };
        ServiceCall<T>.Create(request).DoSet();
    }
}
