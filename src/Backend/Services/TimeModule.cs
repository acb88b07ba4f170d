namespace Backend.Services;

/// <summary>Returns the time that the game uses for its events and timers.</summary>
internal sealed class TimeModule : IServiceModule
{
    public void AddTo(ServiceRoutes routes) => routes.Add(new WebMethod(ServiceFamily.Content, "GetAuthoritativeTime", AuthenticationKind.None, static call =>
        ServiceResponse.Xml(DateTime.SpecifyKind(call.Clock.GetUtcNow().DateTime, DateTimeKind.Unspecified))));
}
