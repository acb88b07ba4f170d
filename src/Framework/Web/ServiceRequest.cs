namespace Veltrix.Web;

/// <summary>A request to a web service.</summary>
public partial class ServiceRequest
{
    /// <summary>Value of <see cref="pTimeoutSeconds"/> for requests that can be repeated without harm, so that the player does not wait long.</summary>
    public const int SHORT_TIMEOUT_SECONDS = 12;

    /// <summary>If an attempt to buy or pay for something took at least this many seconds, it is not repeated while the player waits.</summary>
    public const float NO_RETRY_AFTER_SECONDS = 20f;

    /// <summary>Name of the web method.</summary>
    public string _Type = "";

    public ServiceEventHandler? _EventDelegate;
    public object? _UserData;
    public string _URL = "";
    public ServiceCallContentType _ServiceCallContentType;
    public ServiceCallRequestType _ServiceCallRequestType = ServiceCallRequestType.GET;

    /// <summary>Whether the server responded with an error, and so has done nothing. After any other failure, the request may have been carried out.</summary>
    public bool pIsRefused { get; set; }

    /// <summary>Whether the server does not accept the token of the request.</summary>
    public bool pHasWrongToken { get; set; }

    /// <summary>Whether an earlier attempt got no response, so that it may have been carried out.</summary>
    public bool pIsRepeated { get; set; }

    /// <summary>
    /// Approximate seconds without progress after which the request is cancelled or sent again, longer while the servers are slow; 0
    /// for the default in <see cref="EnvironmentDetails"/>.
    /// </summary>
    public int pTimeoutSeconds { get; set; }

    /// <summary>Whether the request contains login data; it then leaves this device only over HTTPS.</summary>
    public bool _IsConfidential;

    public OrderedDictionary<string, object?> _Params { get; } = [];

    public OrderedDictionary<string, string> _Headers { get; } = [];

    public byte[]? pData { get; set; }

    /// <summary>Adds a form field. If the key exists already, its first value is kept.</summary>
    public void AddParam(string key, object? value) => _Params.TryAdd(key, value);

    public object? GetValue(string key) => _Params[key];

    public void AddHeader(string key, string value) => _Headers.TryAdd(key, value);

    public string GetHeader(string key) => _Headers[key];
}
