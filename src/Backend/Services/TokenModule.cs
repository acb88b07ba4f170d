using Veltrix.Web;

namespace Backend.Services;

/// <summary>Tells whether a token still opens its session.</summary>
internal sealed class TokenModule : IServiceModule
{
    public void AddTo(ServiceRoutes routes)
    {
        routes.Add(new WebMethod(ServiceFamily.Authentication, WebService.IS_VALID_API_TOKEN, call =>
            WebAnswer.Xml(routes.HasRightKey(call) ? routes.Sessions.StatusOf(call.Token) : ApiTokenStatus.ApiKeyInvalid)) { Demands = Proof.None, TakesAnyKey = true });
        routes.Add(new WebMethod(ServiceFamily.Authentication, WebService.IS_VALID_TOKEN, static call => WebAnswer.Xml(call.User is not null)) { Demands = Proof.None });
        routes.Add(new WebMethod(ServiceFamily.Authentication, WebService.GET_VALIDATED_USER_ID, static call => WebAnswer.Xml(call.User ?? Guid.Empty)) { Demands = Proof.None });
    }
}
