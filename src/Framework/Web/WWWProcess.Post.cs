using System.Globalization;

namespace Veltrix.Web;

internal sealed partial class WWWProcess
{
    private ServiceRequest? mServiceRequest;
    private bool mIsRefused;

    internal bool pIsPost => mServiceRequest is not null;

    public void PostForm(ServiceRequest inServiceRequest, WWWEventHandler? inCallback, bool inSendProgressEvents)
    {
        mServiceRequest = inServiceRequest;
        mEventDelegate = inCallback;
        mProcessProgressEvents = inSendProgressEvents;
        mURL = inServiceRequest._URL;
        mTimeSent = Runtime.Current.Time.SinceStart;
        StartPost();
    }

    /// <summary>Sends the post, unless the product rules have to come first.</summary>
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
        mIsRefused = request._IsConfidential && !IsPrivate(mURL);
        if (mIsRefused)
        {
            return;
        }
        NetRequest transfer = request._ServiceCallRequestType == ServiceCallRequestType.GET ? NetRequest.Get(mURL)
            : request.pData is { } body ? NetRequest.Post(mURL, body, "application/octet-stream")
            : NetRequest.Post(mURL, FormFields(request));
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

    /// <summary>Tells whether nobody on the way can read what is sent to an address.</summary>
    private static bool IsPrivate(string url) => Uri.TryCreate(url, UriKind.Absolute, out Uri? address) && (address.Scheme == Uri.UriSchemeHttps || address.IsLoopback);

    private static List<KeyValuePair<string, string>> FormFields(ServiceRequest request)
    {
        List<KeyValuePair<string, string>> fields = [];
        foreach ((string name, object? value) in request._Params)
        {
            if (Convert.ToString(value, CultureInfo.InvariantCulture) is { } text && !IsGone(value))
            {
                fields.Add(new(name, text));
            }
        }
        return fields;
    }

    /// <summary>Tells whether an answer that must be signed is not, or bears another signature than its text has.</summary>
    private bool IsDataTampered()
    {
        GetProductRulesResponse rules = WWWAsync.pProductRules!;
        return (rules.Rules?.ResponseHashValidationRules?.Exists(rule => rule.AppliesTo(mURL)) ?? false)
            && mWebRequest!.ResponseHeaders?.GetValueOrDefault(RESPONSE_SIGNATURE_KEYNAME) != Utilities.GetMd5Hash(rules.GlobalSecretKey + pData);
    }
}
