namespace Veltrix.Web;

public partial class WWWAsync
{
    private const float SECONDS_BETWEEN_RULE_REQUESTS = 5f;

    private static bool mIsFetchingRules;

    /// <summary>The product rules. Requests to the services wait until they are loaded.</summary>
    internal static GetProductRulesResponse? pProductRules { get; set; }

    /// <summary>Requests the rules, unless they are loaded or already requested.</summary>
    public static void StartProductRuleDownload()
    {
        if (pProductRules is null && !mIsFetchingRules)
        {
            mIsFetchingRules = true;
            pInstance.StartRoutine(DownloadProductRule());
        }
    }

    private static IEnumerator DownloadProductRule()
    {
        ProductConfig.Init();
        while (ProductConfig.pInstance is null)
        {
            yield return null;
        }
        ProductConfig configuration = ProductConfig.pInstance;
        using NetRequest request = NetRequest.Post(configuration.AuthenticationServerV3URL + "GetRules", [new("apiKey", ProductConfig.pApiKey)]);
        request.Send();
        for (float waited = 0f; !request.IsDone && waited < WWWProcess.GetDefaultTimeout(isPost: true); waited += Runtime.Current.Time.UnscaledDelta)
        {
            yield return null;
        }
        if (request.IsDone && request.Error.Length == 0)
        {
            string? text = TripleDES.DecryptUnicode(Utilities.DeserializeFromXml<string>(request.Text), WebService.pSecret);
            pProductRules = Utilities.DeserializeFromXml<GetProductRulesResponse>(text, isSecret: true);
        }
        mIsFetchingRules = false;
        // If nothing waits for the rules yet, the next service request will load them.
        if (pProductRules is null
            && mPendingProcessList.Exists(static process => process.pIsPost)
            && !Utilities.ShowServerError(configuration.ProductRuleFailedText, StartProductRuleDownload, destroyOnClick: true))
        {
            // The error dialog was not shown, so the player cannot retry, but requests are waiting.
            yield return Wait.UnscaledSeconds(SECONDS_BETWEEN_RULE_REQUESTS);
            StartProductRuleDownload();
        }
    }
}
