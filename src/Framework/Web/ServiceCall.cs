using System.Text.Json;

namespace Veltrix.Web;

/// <summary>A web request whose response is read as a record. Its handler receives progress events, and then exactly one COMPLETE or ERROR.</summary>
public class ServiceCall<T>
{
    private const int UNAUTHORIZED = 401;
    private const int REQUEST_TIMEOUT = 408;

    private static readonly JsonSerializerOptions JsonOptions = new() { PropertyNameCaseInsensitive = true, IncludeFields = true };

    private readonly IProvider? mProvider;

    /// <summary>Converts the response to the result; null if it is a plain record.</summary>
    private readonly Func<string, object?>? mProcessCallback;

    private ServiceCall(IProvider? provider, ServiceRequest request, ServiceCallType type, ServiceCallContentType contentType)
    {
        mProvider = provider;
        pServiceRequest = request;
        pContentType = contentType;
        request._ServiceCallContentType = contentType;
        mProcessCallback = type switch
        {
            ServiceCallType.DECRYPT => ProcessDecrypt,
            ServiceCallType.CHILDDATA => ProcessChildData,
            ServiceCallType.NORESULT => IgnoreData,
            _ => null,
        };
    }

    /// <summary>Sends the request of a call.</summary>
    public interface IProvider
    {
        ServiceCall<T>? pParent { get; set; }

        void ProcessGet();

        void ProcessSet();
    }

    public ServiceRequest pServiceRequest { get; }

    public ServiceCallContentType pContentType { get; }

    /// <summary>Whether a response that cannot be read as a record is an error; otherwise the result is null.</summary>
    public bool pMustBeReadable { get; set; }

    public static ServiceCall<T> Create(
        ServiceRequest request, ServiceCallType type = ServiceCallType.NONE, ServiceCallContentType contentType = ServiceCallContentType.Xml) =>
        Create(null, request, type, contentType);

    public static ServiceCall<T> Create(IProvider? provider, ServiceRequest request, ServiceCallType type, ServiceCallContentType contentType)
    {
        provider ??= new OnlineWebProvider<T>();
        var call = new ServiceCall<T>(provider, request, type, contentType);
        provider.pParent = call;
        return call;
    }

    /// <summary>
    /// Sends the request, like <see cref="DoSet"/>. Both send a POST; only <see cref="OnlineWebContentProvider{T}"/> distinguishes them.
    /// </summary>
    public virtual void DoGet() => mProvider!.ProcessGet();

    public virtual void DoSet() => mProvider!.ProcessSet();

    /// <summary>Starts the call if its method's name begins with "Get" or "Set"; otherwise does nothing.</summary>
    public virtual void Process()
    {
        if (pServiceRequest._Type.StartsWith("GET", StringComparison.OrdinalIgnoreCase))
        {
            DoGet();
        }
        else if (pServiceRequest._Type.StartsWith("SET", StringComparison.OrdinalIgnoreCase))
        {
            DoSet();
        }
    }

    public void OnEvent(IWWWAsync? file, WWWAsyncEvent asyncEvent)
    {
        switch (asyncEvent)
        {
            case WWWAsyncEvent.PROGRESS:
                Report(ServiceEvent.PROGRESS, file?.pProgress ?? 0f, null);
                break;
            case WWWAsyncEvent.ERROR:
                int status = file?.pWebRequest?.StatusCode ?? 0;
                // A server error or a timeout says nothing about an earlier attempt, which may have been carried out.
                pServiceRequest.pIsRefused = status >= 400 && (status is < 500 and not REQUEST_TIMEOUT || !pServiceRequest.pIsRepeated);
                pServiceRequest.pHasWrongToken = status == UNAUTHORIZED;
                Report(ServiceEvent.ERROR, 0f, null);
                break;
            case WWWAsyncEvent.COMPLETE:
                PostprocessCall(file?.pData ?? "");
                break;
        }
    }

    /// <summary>Reads the response and passes it to the handler.</summary>
    public virtual void PostprocessCall(string data)
    {
        if (pServiceRequest._EventDelegate is null)
        {
            return;
        }
        object? result;
        try
        {
            result = mProcessCallback is not null ? mProcessCallback(data) : data.Length == 0 ? null : Deserialize(data, typeof(T));
        }
        catch (Exception failure)
        {
            // The caller waits for the call to end, so an unreadable response must end it too.
            VlxDebug.LogError($"{pServiceRequest._Type}: the response could not be read: {failure.Message}", 0);
            Report(ServiceEvent.ERROR, 0f, null);
            return;
        }
        bool isUnreadable = pMustBeReadable && IsNullOrDestroyed(result) && data.Length > 0;
        Report(isUnreadable ? ServiceEvent.ERROR : ServiceEvent.COMPLETE, isUnreadable ? 0f : 1f, result);
    }

    public object? GetValue(string inKey) => pServiceRequest.GetValue(inKey);

    private void Report(ServiceEvent serviceEvent, float progress, object? result) =>
        pServiceRequest._EventDelegate?.Invoke(pServiceRequest._Type, serviceEvent, progress, result, pServiceRequest._UserData);

    private object? Deserialize(string? data, Type type, bool isSecret = false)
    {
        if (pContentType == ServiceCallContentType.Xml)
        {
            return Utilities.DeserializeFromXml(data, type, isSecret);
        }
        if (!isSecret)
        {
            VlxDebug.LogFastP(50, "*****Deserialize from json\n", data);
        }
        return JsonSerializer.Deserialize(data ?? "", type, JsonOptions);
    }

    private static object? IgnoreData(string data) => null;

    private object? ProcessDecrypt(string data) => Deserialize(Decipher(data), typeof(T), isSecret: true);

    private object? ProcessChildData(string data) => Decipher(data);

    private string? Decipher(string data) => TripleDES.DecryptUnicode(Deserialize(data, typeof(string)) as string, WebService.pSecret);
}
