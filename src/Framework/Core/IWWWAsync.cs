/*
 * Describes one web request from start to result: Download, DownloadBundle or PostForm begins it,
 * and the properties give its progress and outcome.
 */
namespace Veltrix.Web;

/// <summary>A single download or form post in the queue.</summary>
public interface IWWWAsync
{
    NetRequest? pWebRequest { get; }

    string pURL { get; }

    ResourceType pResourceType { get; }

    bool pIsDone { get; }

    float pProgress { get; }

    string pError { get; }

    string pData { get; }

    /// <summary>
    /// Can be null, like the typed results below, so it must be tested before use.
    /// </summary>
    byte[]? pBytes { get; }

    Texture? pTexture { get; }

    AudioClip? pAudioClip { get; }

    object? pMovie { get; }

    AssetBundle? pAssetBundle { get; }

    bool pFromCache { get; }

    /// <summary>
    /// The callback may be null; the caller then has to read the outcome from the properties.
    /// </summary>
    void Download(
        string inURL,
        ResourceType inType,
        WWWEventHandler? inCallback,
        bool inSendProgressEvents,
        bool inDisableCache,
        bool inDownloadOnly,
        bool inIgnoreAssetVersion);

    void DownloadBundle(string inURL, ContentHash inHash, WWWEventHandler? inCallback, bool inSendProgressEvents, bool inDisableCache, bool inDownloadOnly);

    void PostForm(ServiceRequest inServiceRequest, WWWEventHandler? inCallback, bool inSendProgressEvents);

    bool Update();

    void Kill();

    void OnSceneLoaded(string inSceneName);
}
