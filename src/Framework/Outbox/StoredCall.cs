using System.Globalization;
using System.Linq;

namespace Veltrix.Web;

/// <summary>
/// A signed call that can be stored on the device. If it is sent again unchanged, the server carries it out only once. It contains the
/// token of the player who made it, so it never counts for another one.
/// </summary>
public sealed record StoredCall(string Method, Dictionary<string, string> Fields)
{
    public static StoredCall From(ServiceRequest request) => new(
        request._Type,
        request._Params.ToDictionary(static field => field.Key, static field => Convert.ToString(field.Value, CultureInfo.InvariantCulture) ?? ""));

    /// <summary>Creates the request for the server's current address, which may have changed since the call was stored.</summary>
    public ServiceRequest ToRequest(string familyURL)
    {
        var request = new ServiceRequest { _Type = Method, _URL = familyURL + Method, pTimeoutSeconds = ServiceRequest.SHORT_TIMEOUT_SECONDS };
        foreach ((string name, string value) in Fields)
        {
            request.AddParam(name, value);
        }
        return request;
    }

    /// <summary>Sends the call unchanged.</summary>
    /// <param name="isRepeated">Whether it was sent before, and so may have been carried out even if the server reports an error now.</param>
    /// <param name="onRefused">Called before the callback if the server refuses the call: nothing was done, and the next call has to be signed again.</param>
    public void Send<T>(string familyURL, bool isRepeated, Action onRefused, ServiceEventHandler callback)
    {
        ServiceRequest request = ToRequest(familyURL);
        request.pIsRepeated = isRepeated;
        request._EventDelegate = (type, serviceEvent, progress, result, userData) =>
        {
            // Inventory calls report a refusal in their response, not with an error status.
            if (request.pIsRefused || result is CommonInventoryResponse { Success: false })
            {
                onRefused();
            }
            callback(type, serviceEvent, progress, result, userData);
        };
        ServiceCall<T>.Create(request).DoSet();
    }
}
