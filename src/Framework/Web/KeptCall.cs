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
        var request = new ServiceRequest { _Type = Method, _URL = familyURL + Method };
        foreach ((string name, string value) in Fields)
        {
            request.AddParam(name, value);
        }
        return request;
    }
}
