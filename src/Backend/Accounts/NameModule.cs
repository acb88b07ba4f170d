using Backend.Services;
using Veltrix.Web;

namespace Backend.Accounts;

/// <summary>Checks whether a name that a player has chosen is allowed and free.</summary>
internal sealed class NameModule : IServiceModule
{
    public void AddTo(ServiceRoutes routes)
    {
        NameRules rules = NameRules.Read(routes.Options);
        routes.Add(new WebMethod(ServiceFamily.ContentV2, "ValidateName", AuthenticationKind.Token, call =>
        {
            NameValidationRequest request = call.GetRecord<NameValidationRequest>("nameValidationRequest");
            NameValidationResult result = rules.Check(request.Name);
            if (result == NameValidationResult.Ok
                && request.Category == NameCategory.Avatar
                && Credentials.FindParent(call.State, request.Name) is { } owner
                && owner != AccountAccess.GetParentId(call.State, call.User!.Value))
            {
                result = NameValidationResult.NotUnique;
            }
            return ServiceResponse.Xml(new NameValidationResponse { Result = result });
        }));
    }
}
