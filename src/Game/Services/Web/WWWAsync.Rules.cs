/*
 * Downloads the product rules once and keeps them in a static field for the rest of the class. The
 * start method does nothing while rules or a request exist, or when there is no configuration. A
 * routine then posts the request, waits for it and stores the result; a failure leaves the rules
 * null and shows an error that can start the download again.
 */
namespace Veltrix.Web;

public partial class WWWAsync
{
    private static GetProductRulesResponse? mProductRuleData;
    private static NetRequest? mProductRuleRequest;

    /// <summary>The product rules; no post is sent before they are there.</summary>
    internal static GetProductRulesResponse? pProductRules => mProductRuleData;

    /// <summary>Fetches the rules unless that is under way.</summary>
    internal static void StartProductRuleDownload()
    {
        if (mProductRuleData is null && mProductRuleRequest is null && ProductConfig.Init() is { } configuration)
        {
            pInstance.StartRoutine(DownloadProductRule(configuration));
        }
    }

    private static IEnumerator DownloadProductRule(ProductConfig configuration)
    {
        mProductRuleRequest = NetRequest.Post(configuration.AuthenticationServerV3URL + "GetRules", [new("apiKey", ProductConfig.pApiKey)]);
        mProductRuleRequest.Send();
        yield return mProductRuleRequest;
        if (mProductRuleRequest.Error.Length == 0)
        {
            // The answer is an XML string around encrypted text, so it is unwrapped, decrypted and
            // then parsed as XML again.
            string? text = TripleDES.DecryptUnicode(Utilities.DeserializeFromXml<string>(mProductRuleRequest.Text), WebService.pSecret);
            mProductRuleData = Utilities.DeserializeFromXml<GetProductRulesResponse>(text, isSecret: true);
        }
        mProductRuleRequest.Dispose();
        // The start method refuses while this is set, so another try needs it cleared.
        mProductRuleRequest = null;
        if (mProductRuleData is null)
        {
            Utilities.ShowServerError(configuration.ProductRuleFailedText, StartProductRuleDownload, destroyOnClick: true);
        }
    }
}
