using Backend.Services;
using Veltrix.Web;

namespace Backend.Accounts;

/// <summary>Tells whether something may bear a name.</summary>
internal sealed class NameModule : IServiceModule
{
    public void AddTo(ServiceRoutes routes)
    {
        NameRules rules = NameRules.Read(routes.Options);
        routes.Add(new WebMethod(ServiceFamily.ContentV2, "ValidateName", call =>
        {
            NameValidationRequest request = call.GetRecord<NameValidationRequest>("nameValidationRequest");
            NameValidationResult result = rules.Check(request.Name);
            if (result == NameValidationResult.Ok && request.Category == NameCategory.Avatar && Credentials.FindOwner(call.State, request.Name) is { } owner && owner != AccountAccess.FamilyOf(call.State, call.User!.Value))
            {
                result = NameValidationResult.NotUnique;
            }
            return WebAnswer.Xml(new NameValidationResponse { Result = result });
        }) { Demands = Proof.Token });
    }
}
