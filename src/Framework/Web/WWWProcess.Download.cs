/*
 * Starts downloads of files and bundles. Download stores the settings and calls StartDownload,
 * which picks the address and version or returns without sending if something is missing. As long
 * as mWebRequest is null, Update calls StartDownload again each frame, and a retry after an error
 * takes the same path. RequestFile and RequestBundle build the final address and pass the request
 * to Send.
 */
using System.Globalization;

namespace Veltrix.Web;

internal sealed partial class WWWProcess
{
    private string mPath = "";
    private ContentHash mHash;
    private bool mIgnoreAssetVersion;
    private bool mDisableCache;

    public void Download(
        string inURL,
        ResourceType inType,
        WWWEventHandler? inCallback,
        bool inSendProgressEvents,
        bool inDisableCache,
        bool inDownloadOnly,
        bool inIgnoreAssetVersion)
    {
        pResourceType = inType;
        mPath = inURL;
        mURL = inURL;
        mEventDelegate = inCallback;
        mProcessProgressEvents = inSendProgressEvents;
        mIgnoreAssetVersion = inIgnoreAssetVersion;
        // A download-only request keeps the cache on, even if the caller or the configuration
        // disables it. The value matters just for bundles.
        mDisableCache = !inDownloadOnly && (inDisableCache || (ProductConfig.pInstance?.DisableCache ?? false));
        mTimeSent = Runtime.Current.Time.RealSecondsSinceStart;
        StartDownload();
    }

    public void DownloadBundle(
        string inURL, ContentHash inHash, WWWEventHandler? inCallback, bool inSendProgressEvents, bool inDisableCache, bool inDownloadOnly)
    {
        mHash = inHash;
        Download(inURL, ResourceType.ASSET_BUNDLE, inCallback, inSendProgressEvents, inDisableCache, inDownloadOnly, inIgnoreAssetVersion: false);
    }

    /// <summary>
    /// Sends the download. Does nothing yet if the configuration or the version list is missing, or if loading is suspended; it is
    /// called again in the next frame.
    /// </summary>
    private void StartDownload()
    {
        if (ProductConfig.pInstance is null)
        {
            // The configuration file must get through before there is a configuration, so its path
            // is used as given. Other downloads wait.
            if (mPath.EndsWith("/" + ProductSettings.pInstance!._ProductName + ".xml", StringComparison.Ordinal))
            {
                RequestFile(mPath, 0);
            }
        }
        else if (pResourceType == ResourceType.ASSET_BUNDLE)
        {
            if (!WWWAsync.pIsSuspended)
            {
                RequestBundle(ResourceManager.ParseURL(mPath, useLocalAsset: false));
            }
        }
        else if (mIgnoreAssetVersion)
        {
            // The version list itself takes this branch.
            RequestFile(ResourceManager.ParseURL(mPath, useLocalAsset: false), 0);
        }
        else if (!WWWAsync.pIsVersionDownloadComplete)
        {
            // Sends nothing yet. The first call starts the version lists, and later frames pass
            // here without effect until they are complete.
            WWWAsync.InitializeAssetVersionLists();
        }
        else
        {
            string locale = Utilities.GetLocaleLanguage();
            AssetVersion version = WWWAsync.FindVersion(mPath, out bool useLocalAsset);
            // The locale can change both the file name and the version. mURL keeps the path that
            // the caller gave.
            RequestFile(ResourceManager.ParseURL(version.GetAssetNameForLocale(locale), useLocalAsset), version.GetVersion(locale));
        }
    }

    private void RequestFile(string url, int version)
    {
        bool isAudio = pResourceType is ResourceType.AUDIO or ResourceType.NONSTREAMING_AUDIO;
        // XML files get the current ticks, so each address is new and no cache can answer with an
        // old copy. Other files get their version, such as "?v=7", so a cached copy stays usable
        // until the version changes. Audio and local files get no query.
        string query = isAudio || WWWAsync.IsLocalPath(url) ? ""
            : pResourceType == ResourceType.XML ? "?t=" + Runtime.Current.Time.UtcNow.Ticks.ToString(CultureInfo.InvariantCulture)
            : "?v=" + version.ToString(CultureInfo.InvariantCulture);
        Send(NetRequest.Get(url + query, isAudio ? ResponseKind.Audio : pResourceType == ResourceType.IMAGE ? ResponseKind.Texture : ResponseKind.Bytes));
    }

    private void RequestBundle(string url)
    {
        // From here on, pURL and the lookups in the queue use the parsed address, unlike for other
        // files.
        mURL = url;
        pFromCache = !mDisableCache;
        string address = WWWAsync.IsLocalPath(url) ? url : url + "?v=" + mHash;
        Send(NetRequest.GetBundle(address, mHash, pFromCache));
    }

    private void Send(NetRequest request)
    {
        // Ends the waiting state, as Update checks this field to decide between starting and
        // polling.
        mWebRequest = request;
        // Set again for each attempt, while mTimeSent also covers waiting and earlier attempts.
        mAttemptStartTime = Runtime.Current.Time.UnscaledNow;
        request.Send();
    }
}
