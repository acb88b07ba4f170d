/*
 * Decides which version of a file to request and whether the copy that ships with the program can
 * be used instead. InitializeAssetVersionLists reads the built-in list at once and fetches the
 * server's list through the normal download queue. Until that transfer ends, downloads that need a
 * version wait and try again each frame. After that, FindVersion answers from the two
 * dictionaries.
 */
namespace Veltrix.Web;

public partial class WWWAsync
{
    private const int CACHE_DAYS = 30;
    private const long CACHE_BYTES = 2_000_000_000;

    private static readonly string[] RootFolders = ["RS_DATA/", "RS_SHARED/", "RS_CONTENT/", "RS_SOUND/", "RS_MOVIES/"];

    private static VersionsDownloadState mVersionDownloadState;

    internal enum VersionsDownloadState
    {
        NONE,
        ASSET_VERSION_DOWNLOADING,
        DONE,
    }

    /// <summary>Versions of the files on the server, by name without the root folder.</summary>
    public static Dictionary<string, AssetVersion> pVersionList { get; private set; } = [];

    /// <summary>Versions of the files that ship with the program, by name as listed.</summary>
    public static Dictionary<string, AssetVersion> pDefaultVersionList { get; private set; } = [];

    public static bool pIsVersionDownloadComplete => mVersionDownloadState == VersionsDownloadState.DONE;

    /// <summary>Starts to load both lists; further calls have no effect.</summary>
    public static void InitializeAssetVersionLists()
    {
        if (mVersionDownloadState != VersionsDownloadState.NONE)
        {
            return;
        }
        Runtime.Current.BundleCache.MaxUnusedTime = TimeSpan.FromDays(CACHE_DAYS);
        Runtime.Current.BundleCache.MaxBytes = CACHE_BYTES;
        LoadDefaultVersionList();
        mVersionDownloadState = VersionsDownloadState.ASSET_VERSION_DOWNLOADING;
        // The list must ignore asset versions, or its own download would wait for the list to be
        // complete.
        Load("RS_DATA/" + ProductSettings.pInstance!._AssetVersionFileName, ResourceType.XML, OnVersionListLoaded, inIgnoreAssetVersion: true);
    }

    /// <summary>Returns the version record of a file, and whether the file that ships with the program has the same version.</summary>
    internal static AssetVersion FindVersion(string url, out bool useLocalAsset)
    {
        useLocalAsset = false;
        // Tries the path without root folders first, then the bare file name:
        // "RS_DATA/Items/a.xml" is looked up as "Items/a.xml", then as "a.xml". A file that is in
        // neither form gets a default record.
        if (!pVersionList.TryGetValue(RemoveRootFolders(url), out AssetVersion? version)
            && !pVersionList.TryGetValue(url[(url.LastIndexOf('/') + 1)..], out version))
        {
            return AssetVersion.CreateDefault(url);
        }
        // The built-in list is keyed by the name as listed, so the URL is looked up with its root
        // folder.
        if (pDefaultVersionList.TryGetValue(url, out AssetVersion? builtIn))
        {
            string locale = Utilities.GetLocaleLanguage();
            AssetVersion.Variant? remote = version.GetClosestVariant(locale);
            AssetVersion.Variant? local = builtIn.GetClosestVariant(locale);
            // Equal version numbers are not enough: if the closest variants belong to different
            // locales, the files differ and the server's file is used.
            useLocalAsset = remote is not null && local is not null && remote.Locale == local.Locale && remote.Version == local.Version;
        }
        return version;
    }

    private static void LoadDefaultVersionList()
    {
        // A name such as "Versions.xml" becomes "Versions_Google", without an extension.
        string name = ProductSettings.pInstance!._AssetVersionFileName.Replace(".xml", "_Google", StringComparison.Ordinal);
        TextAsset? text = Runtime.Current.Assets.LoadBuiltIn<TextAsset>(name);
        if (pDefaultVersionList.Count > 0 || text == null)
        {
            return;
        }
        if (Utilities.DeserializeFromXml<AssetVersionList>(text.Text)?.AssetVersions is { Length: > 0 } records)
        {
            // If a name is listed twice, the first record is kept.
            Array.ForEach(records, record => pDefaultVersionList.TryAdd(record.AssetName, record));
        }
        else
        {
            EngineLog.Error("ERROR: default version list could not be deserialized!!");
        }
    }

    private static void OnVersionListLoaded(WWWAsyncEvent inAsyncEvent, IWWWAsync inFileReader)
    {
        if (inAsyncEvent == WWWAsyncEvent.COMPLETE)
        {
            // A list that cannot be deserialized counts as empty, so the files get default
            // versions.
            foreach (AssetVersion record in Utilities.DeserializeFromXml<AssetVersionList>(inFileReader.pData)?.AssetVersions ?? [])
            {
                string key = RemoveRootFolders(record.AssetName);
                if (!pVersionList.TryAdd(key, record))
                {
                    EngineLog.Error($"AssetVersion already exists for {key}!");
                }
            }
        }
        // An error also ends the waiting. Downloads then continue with default versions instead of
        // being held back forever.
        if (inAsyncEvent.IsFinal())
        {
            mVersionDownloadState = VersionsDownloadState.DONE;
        }
    }

    private static string RemoveRootFolders(string name)
    {
        // Each folder name is removed wherever it occurs in the name, not just at the start.
        foreach (string folder in RootFolders)
        {
            name = name.Replace(folder, "", StringComparison.Ordinal);
        }
        return name;
    }
}
