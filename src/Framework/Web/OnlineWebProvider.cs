namespace Veltrix.Web;

/// <summary>Sends a request as an HTTP POST with form fields.</summary>
public class OnlineWebProvider<T> : ServiceCall<T>.IProvider
{
    public ServiceCall<T>? pParent { get; set; }

    public virtual void ProcessGet() => Send(ServiceCallRequestType.POST);

    public virtual void ProcessSet() => Send(ServiceCallRequestType.POST);

    protected void Send(ServiceCallRequestType requestType)
    {
        if (pParent?.pServiceRequest is not { } request)
        {
            EngineLog.Error("Error!! Unable to post on WWW. Required data field is null");
            return;
        }
        request._ServiceCallRequestType = requestType;
        WWWAsync.Post(request, EventHandler, inSendProgressEvents: true);
    }

    private void EventHandler(WWWAsyncEvent asyncEvent, IWWWAsync fileReader) => pParent!.OnEvent(fileReader, asyncEvent);
}

/// <summary>Sends requests to the content-reward service, which expects GET for reading and POST for writing.</summary>
public class OnlineWebContentProvider<T> : OnlineWebProvider<T>
{
    public override void ProcessGet() => Send(ServiceCallRequestType.GET);
}
