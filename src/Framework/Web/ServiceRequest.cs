namespace Veltrix.Web;

/// <summary>One web-service call as it is to be sent.</summary>
public partial class ServiceRequest
{
    /// <summary>The patience with a call that does no harm when it is made again: whoever waits for it can soon go on, or try again.</summary>
    public const int SHORT_PATIENCE = 12;

    /// <summary>After a try that took so many seconds nobody is kept waiting for another.</summary>
    public const float LONGEST_TRY = 20f;

    public string _Type = "";
    public ServiceEventHandler? _EventDelegate;
    public object? _UserData;
    public string _URL = "";
    public ServiceCallContentType _ServiceCallContentType;
    public ServiceCallRequestType _ServiceCallRequestType = ServiceCallRequestType.GET;

    /// <summary>The service has answered with an error, and so has done nothing. Any other failure leaves open whether it has.</summary>
    public bool pIsRefused { get; set; }

    /// <summary>The service knows nobody by the token of the call.</summary>
    public bool pHasWrongToken { get; set; }

    /// <summary>An earlier sending was not answered, so it may have been carried out.</summary>
    public bool pIsRepeated { get; set; }

    /// <summary>After about how many silent seconds it is given up or sent again, unless the services are slow anyway; 0 for the usual time.</summary>
    public int pPatience { get; set; }

    /// <summary>Carries what proves who the player is: it leaves this machine over HTTPS only.</summary>
    public bool _IsConfidential;

    public OrderedDictionary<string, object?> _Params { get; } = [];

    public OrderedDictionary<string, string> _Headers { get; } = [];

    public byte[]? pData { get; set; }

    /// <summary>Adds a form field; the first value of a key stays.</summary>
    public void AddParam(string key, object? value) => _Params.TryAdd(key, value);

    public object? GetValue(string key) => _Params[key];

    public void AddHeader(string key, string value) => _Headers.TryAdd(key, value);

    public string GetHeader(string key) => _Headers[key];
}
