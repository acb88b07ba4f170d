namespace Veltrix.Web;

public partial class WWWAsync
{
    private const float RULES_PAUSE = 5f;

    private static bool mIsFetchingRules;

    /// <summary>The product rules; no post is sent before they are there.</summary>
    internal static GetProductRulesResponse? pProductRules { get; set; }

    /// <summary>Fetches the rules unless that is under way.</summary>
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
        for (float waited = 0f; !request.IsDone && waited < WWWProcess.TimeOut(isPost: true); waited += Runtime.Current.Time.UnscaledDelta)
        {
            yield return null;
        }
        if (request.IsDone && request.Error.Length == 0)
        {
            string? text = TripleDES.DecryptUnicode(Utilities.DeserializeFromXml<string>(request.Text), WebService.pSecret);
            pProductRules = Utilities.DeserializeFromXml<GetProductRulesResponse>(text, isSecret: true);
        }
        mIsFetchingRules = false;
        // Rules that nobody waits for yet are asked for again by the first post.
        if (pProductRules is null && mPendingProcessList.Exists(static process => process.pIsPost) && !Utilities.ShowServerError(configuration.ProductRuleFailedText, StartProductRuleDownload, destroyOnClick: true))
        {
            // Nobody can press its button, and posts are waiting.
            yield return Wait.UnscaledSeconds(RULES_PAUSE);
            StartProductRuleDownload();
        }
    }
}
