using System.Text;
using Veltrix.Web;

namespace Backend.Services;

/// <summary>Tells the game which requests it must encrypt and which responses are signed.</summary>
internal sealed class RulesModule : IServiceModule
{
    public void AddTo(ServiceRoutes routes)
    {
        BackendOptions options = routes.Options;
        routes.Add(new WebMethod(ServiceFamily.AuthenticationV3, "GetRules", AuthenticationKind.None, _ =>
        {
            var rules = new GetProductRulesResponse { GlobalSecretKey = options.AnswerKey, Rules = options.Rules };
            return ServiceResponse.Xml(TripleDES.EncryptUnicode(Encoding.UTF8.GetString(XmlRecords.Write(rules)), options.Secret));
        }));
    }
}
