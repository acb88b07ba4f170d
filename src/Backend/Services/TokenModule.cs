/*
 * Registers methods that demand no authentication, because here a token without a session is a
 * normal answer and not a refusal.
 */
using Veltrix.Web;

namespace Backend.Services;

/// <summary>The web methods that check whether a token is valid.</summary>
internal sealed class TokenModule : IServiceModule
{
    public void AddTo(ServiceRoutes routes)
    {
        // Takes any key, so a wrong one reaches the handler, which answers ApiKeyInvalid without
        // looking up the session.
        routes.Add(new WebMethod(ServiceFamily.Authentication, WebService.IS_VALID_API_TOKEN, AuthenticationKind.None, call =>
            ServiceResponse.Xml(routes.HasValidApiKey(call) ? routes.Sessions.GetStatus(call.Token) : ApiTokenStatus.ApiKeyInvalid)) { TakesAnyKey = true });
        routes.Add(new WebMethod(ServiceFamily.Authentication, WebService.IS_VALID_TOKEN, AuthenticationKind.None, static call =>
            ServiceResponse.Xml(call.User is not null)));
        // Without a session the answer is the empty GUID.
        routes.Add(new WebMethod(ServiceFamily.Authentication, WebService.GET_VALIDATED_USER_ID, AuthenticationKind.None, static call =>
            ServiceResponse.Xml(call.User ?? Guid.Empty)));
    }
}
