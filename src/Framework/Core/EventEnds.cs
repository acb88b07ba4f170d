namespace Veltrix.Web;

/// <summary>Tells the one last event of a call or load, finished or failed, from those on the way.</summary>
public static class EventEnds
{
    public static bool IsFinal(this ServiceEvent happened) => happened is ServiceEvent.COMPLETE or ServiceEvent.ERROR;

    public static bool IsFinal(this WWWAsyncEvent happened) => happened is WWWAsyncEvent.COMPLETE or WWWAsyncEvent.ERROR;

    public static bool IsFinal(this ResourceLoadEvent happened) => happened is ResourceLoadEvent.COMPLETE or ResourceLoadEvent.ERROR;
}
