namespace Veltrix.Web;

/// <summary>Tells whether an event is the last one of a call or load: completed or failed.</summary>
public static class EventExtensions
{
    public static bool IsFinal(this ServiceEvent eventType) => eventType is ServiceEvent.COMPLETE or ServiceEvent.ERROR;

    public static bool IsFinal(this WWWAsyncEvent eventType) => eventType is WWWAsyncEvent.COMPLETE or WWWAsyncEvent.ERROR;

    public static bool IsFinal(this ResourceLoadEvent eventType) => eventType is ResourceLoadEvent.COMPLETE or ResourceLoadEvent.ERROR;
}
