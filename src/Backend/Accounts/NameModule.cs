/*
 * Answers name checks by passing the requested name to NameRules and returning its verdict.
 */
using Backend.Services;
using Veltrix.Web;

namespace Backend.Accounts;

/// <summary>Checks whether a name that a player has chosen is allowed.</summary>
internal sealed class NameModule : IServiceModule
{
    public void AddTo(ServiceRoutes routes)
    {
        // Read once and shared by all calls, so later edits to the word lists have no effect until
        // AddTo runs again.
        NameRules rules = NameRules.Read(routes.Options);
        routes.Add(new WebMethod(ServiceFamily.ContentV2, "ValidateName", AuthenticationKind.Token, call =>
        {
            NameValidationRequest request = call.GetRecord<NameValidationRequest>("nameValidationRequest");
            return ServiceResponse.Xml(new NameValidationResponse { Result = rules.Check(request.Name) });
        }));
    }
}
