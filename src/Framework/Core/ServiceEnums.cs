namespace Veltrix.Web;

public enum ServiceEvent
{
    NONE,
    PROGRESS,
    COMPLETE,
    ERROR,
}

public enum ServiceCallType
{
    NONE,
    DECRYPT,
    CHILDDATA,
    NORESULT,
}

public enum ServiceCallContentType
{
    Xml,
    Json,
}

public enum ServiceCallRequestType
{
    POST,
    GET,
}

public enum WWWAsyncEvent
{
    NONE,
    PROGRESS,
    COMPLETE,
    ERROR,
}

/// <summary>Callback for the events of a web call: method name, event, progress, result, user data.</summary>
public delegate void ServiceEventHandler(string inType, ServiceEvent inEvent, float inProgress, object? inObject, object? inUserData);

/// <summary>Callback for the events of a download or form post.</summary>
public delegate void WWWEventHandler(WWWAsyncEvent inAsyncEvent, IWWWAsync inFileReader);
