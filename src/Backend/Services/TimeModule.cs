namespace Backend.Services;

/// <summary>Tells the time by which the game's events and timers go.</summary>
internal sealed class TimeModule : IServiceModule
{
    public void AddTo(ServiceRoutes routes) => routes.Add(new WebMethod(ServiceFamily.Content, "GetAuthoritativeTime", static call =>
        WebAnswer.Xml(DateTime.SpecifyKind(call.Clock.GetUtcNow().DateTime, DateTimeKind.Unspecified))) { Demands = Proof.None });
}
