/*
 * Sends service requests and checks the signatures of their responses. PostForm stores the request
 * and calls StartPost, which needs the product rules; if they are missing, Update calls it again
 * once they are loaded. The rules decide whether the address changes to HTTPS and whether the
 * response must be signed. Finish calls IsDataTampered when a request has ended without an error.
 */
using System.Globalization;

namespace Veltrix.Web;

internal sealed partial class WWWProcess
{
    private ServiceRequest? mServiceRequest;
    /// <summary>
    /// Set by StartPost instead of sending a confidential request unencrypted. The next Update
    /// raises the error and ends the transfer.
    /// </summary>
    private bool mIsInsecure;

    internal bool pIsPost => mServiceRequest is not null;

    public void PostForm(ServiceRequest inServiceRequest, WWWEventHandler? inCallback, bool inSendProgressEvents)
    {
        mServiceRequest = inServiceRequest;
        mEventDelegate = inCallback;
        mProcessProgressEvents = inSendProgressEvents;
        mURL = inServiceRequest._URL;
        mTimeSent = Runtime.Current.Time.RealSecondsSinceStart;
        StartPost();
    }

    /// <summary>Sends the request, unless the product rules must be loaded first.</summary>
    private void StartPost()
    {
        if (WWWAsync.pProductRules is not { } rules)
        {
            WWWAsync.StartProductRuleDownload();
            return;
        }
        if (rules.Rules?.SslRules?.Exists(rule => rule.AppliesTo(mURL)) ?? false)
        {
            mURL = mURL.Replace("http://", "https://", StringComparison.Ordinal);
        }
        ServiceRequest request = mServiceRequest!;
        mIsInsecure = request._IsConfidential && !IsSecure(mURL);
        if (mIsInsecure)
        {
            return;
        }
        // A GET request sends neither body nor fields. Otherwise a ready-made body takes
        // precedence over the form fields.
        NetRequest transfer = request._ServiceCallRequestType == ServiceCallRequestType.GET ? NetRequest.Get(mURL)
            : request.pData is { } body ? NetRequest.Post(mURL, body, "application/octet-stream")
            : NetRequest.Post(mURL, GetFormFields(request));
        if (request._ServiceCallContentType == ServiceCallContentType.Json)
        {
            transfer.SetHeader("Content-Type", "application/json");
        }
        foreach ((string name, string value) in request._Headers)
        {
            transfer.SetHeader(name, value);
        }
        Send(transfer);
    }

    /// <summary>Whether nobody else can read what is sent to this URL: it uses HTTPS or leads to this computer.</summary>
    private static bool IsSecure(string url) =>
        Uri.TryCreate(url, UriKind.Absolute, out Uri? address) && (address.Scheme == Uri.UriSchemeHttps || address.IsLoopback);

    private static List<KeyValuePair<string, string>> GetFormFields(ServiceRequest request)
    {
        List<KeyValuePair<string, string>> fields = [];
        foreach ((string name, object? value) in request._Params)
        {
            // The invariant culture writes 1.5 as "1.5" in every language. WebService.Sign
            // converts values in the same way, and both must match for the signature to fit. Null
            // and destroyed values are left out.
            if (Convert.ToString(value, CultureInfo.InvariantCulture) is { } text && !IsNullOrDestroyed(value))
            {
                fields.Add(new(name, text));
            }
        }
        return fields;
    }

    /// <summary>Whether a response that must be signed has no signature or a wrong one.</summary>
    private bool IsDataTampered()
    {
        // Not null here, because StartPost sends nothing before the rules are loaded.
        GetProductRulesResponse rules = WWWAsync.pProductRules!;
        // The expected signature is the MD5 hash of the secret key followed by the response text.
        // A missing header gives null, which differs from the hash and counts as tampered. URLs
        // without a matching rule pass unchecked.
        return (rules.Rules?.ResponseHashValidationRules?.Exists(rule => rule.AppliesTo(mURL)) ?? false)
            && mWebRequest!.ResponseHeaders?.GetValueOrDefault(RESPONSE_SIGNATURE_KEYNAME) != Utilities.GetMd5Hash(rules.GlobalSecretKey + pData);
    }
}
