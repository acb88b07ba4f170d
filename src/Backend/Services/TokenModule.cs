using Veltrix.Web;

namespace Backend.Services;

/// <summary>The web methods that check whether a token is valid.</summary>
internal sealed class TokenModule : IServiceModule
{
    public void AddTo(ServiceRoutes routes)
    {
        routes.Add(new WebMethod(ServiceFamily.Authentication, WebService.IS_VALID_API_TOKEN, call =>
            ServiceResponse.Xml(routes.HasValidApiKey(call) ? routes.Sessions.GetStatus(call.Token) : ApiTokenStatus.ApiKeyInvalid)) { Demands = AuthenticationKind.None, TakesAnyKey = true });
        routes.Add(new WebMethod(ServiceFamily.Authentication, WebService.IS_VALID_TOKEN, static call => ServiceResponse.Xml(call.User is not null)) { Demands = AuthenticationKind.None });
        routes.Add(new WebMethod(ServiceFamily.Authentication, WebService.GET_VALIDATED_USER_ID, static call => ServiceResponse.Xml(call.User ?? Guid.Empty)) { Demands = AuthenticationKind.None });
    }
}
