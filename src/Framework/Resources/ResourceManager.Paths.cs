using System.Text.RegularExpressions;

namespace Veltrix.Resources;

public static partial class ResourceManager
{
    /// <summary>The suffixes that the path of a bundle may have.</summary>
    private static readonly string[] BundleSuffixes = [".plaza3d", ".orbpak"];

    private static readonly (string Prefix, string Macro)[] FolderPrefixes =
    [
        ("contentdata/", "RS_CONTENT/"),
        ("data/", "RS_DATA/"),
        ("scene/", "RS_SCENE/"),
        ("shareddata/", "RS_DATA/"),
        ("sound/", "RS_SOUND/"),
        ("movies/", "RS_MOVIES/"),
    ];

    private static readonly (string Macro, string Folder)[] BundleFolders =
    [
        ("RS_CONTENT", "contentdata"),
        ("RS_DATA", "data"),
        ("RS_SCENE", "scene"),
        ("RS_SHARED", "data"),
        ("RS_SOUND", "sound"),
        ("RS_MOVIES", "movies"),
    ];

    /// <summary>
    /// Returns a path in the standard form: with a location macro such as RS_DATA at the beginning, and the bundle's name in lower
    /// case and without its suffix.
    /// </summary>
    public static string FormatBundleURL(string bundleURL)
    {
        string url = bundleURL;
        foreach ((string prefix, string macro) in FolderPrefixes)
        {
            if (url.StartsWith(prefix, StringComparison.Ordinal))
            {
                url = macro + url[prefix.Length..];
                break;
            }
        }
        foreach (string suffix in BundleSuffixes)
        {
            int suffixStart = url.LastIndexOf(suffix, StringComparison.Ordinal);
            if (suffixStart >= 0)
            {
                int nameStart = url.LastIndexOf('/', suffixStart) + 1;
                return url[..nameStart] + url[nameStart..suffixStart].ToLowerInvariant() + url[(suffixStart + suffix.Length)..];
            }
        }
        return url;
    }

    /// <summary>Returns the name that the bundle of a path has in the manifests.</summary>
    public static string GetEngineBundleName(string url)
    {
        foreach ((string macro, string folder) in BundleFolders)
        {
            url = url.Replace(macro, folder, StringComparison.Ordinal);
        }
        return url;
    }

    /// <summary>Replaces the location macro with the address of a server, or of the built-in copy.</summary>
    public static string ParseURL(string inURL, bool useLocalAsset)
    {
        string url = FormatBundleURL(inURL);
        string macro = LocationMacro().Match(url).Value;
        if (macro.Length == 0 || ProductConfig.pInstance is not { } config)
        {
            return url;
        }
        string? address = macro switch
        {
            "RS_ROOT" => useLocalAsset ? config.GetLocalRootURL(url) : config.GetRootURL(url),
            "RS_CONTENT" => useLocalAsset ? config.GetLocalContentDataURL(url) : config.GetContentDataURL(url),
            "RS_SCENE" => useLocalAsset ? config.GetLocalSceneURL(url) : config.GetSceneURL(url),
            "RS_SOUND" => useLocalAsset ? config.GetLocalSoundURL(url) : config.GetSoundURL(url),
            "RS_MOVIES" => useLocalAsset ? config.GetLocalMoviesURL(url) : config.GetMoviesURL(url),
            "RS_APP" => config.AppURL,
            _ => useLocalAsset ? config.GetLocalDataURL(url) : config.GetDataURL(url),
        };
        return url.Replace(macro, address, StringComparison.Ordinal);
    }

    /// <summary>
    /// Returns the address for the download queue. On mobile devices it keeps the location macro, which the queue replaces when the
    /// download starts.
    /// </summary>
    public static string ResolveURL(string? url)
    {
        if (string.IsNullOrEmpty(url))
        {
            VlxDebug.LogError("ERROR: ResolveURL URL is null");
            return "";
        }
        if (IsWebAddress(url) || url.StartsWith("file://", StringComparison.Ordinal))
        {
            return url;
        }
        ProductConfig.Init();
        return Platform.IsMobile ? FormatBundleURL(url) : ParseURL(url, useLocalAsset: false);
    }

    public static bool IsBundle(string assetName) => !assetName.Contains('.', StringComparison.Ordinal);

    [GeneratedRegex("^RS_(ROOT|CONTENT|DATA|SCENE|SHARED|SOUND|MOVIES|APP)")]
    private static partial Regex LocationMacro();
}
