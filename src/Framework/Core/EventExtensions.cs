namespace Veltrix.Web;

/// <summary>Tells whether an event is the last one of a call or load: completed or failed.</summary>
public static class EventExtensions
{
    public static bool IsFinal(this ServiceEvent happened) => happened is ServiceEvent.COMPLETE or ServiceEvent.ERROR;

    public static bool IsFinal(this WWWAsyncEvent happened) => happened is WWWAsyncEvent.COMPLETE or WWWAsyncEvent.ERROR;

    public static bool IsFinal(this ResourceLoadEvent happened) => happened is ResourceLoadEvent.COMPLETE or ResourceLoadEvent.ERROR;
}
