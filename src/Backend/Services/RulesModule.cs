using System.Text;
using Veltrix.Web;

namespace Backend.Services;

/// <summary>Tells which calls are to be encrypted and which answers signed. On this machine none have to be.</summary>
internal sealed class RulesModule : IServiceModule
{
    public void AddTo(ServiceRoutes routes)
    {
        string secret = routes.Options.Secret;
        routes.Add(new WebMethod(ServiceFamily.AuthenticationV3, "GetRules", _ =>
        {
            var rules = new GetProductRulesResponse { Rules = new ProductRules() };
            return WebAnswer.Xml(TripleDES.EncryptUnicode(Encoding.UTF8.GetString(XmlRecords.Write(rules)), secret));
        }));
    }
}
