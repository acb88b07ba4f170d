using System.Text.RegularExpressions;

namespace Veltrix.Resources;

public static partial class ResourceManager
{
    /// <summary>A path has one of these, or none.</summary>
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

    /// <summary>The one form of a path: a location macro first, the bundle in lower case without its suffix.</summary>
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
            int end = url.LastIndexOf(suffix, StringComparison.Ordinal);
            if (end >= 0)
            {
                int name = url.LastIndexOf('/', end) + 1;
                return url[..name] + url[name..end].ToLowerInvariant() + url[(end + suffix.Length)..];
            }
        }
        return url;
    }

    /// <summary>The name that the manifests give the bundle of a path.</summary>
    public static string GetEngineBundleName(string url)
    {
        foreach ((string macro, string folder) in BundleFolders)
        {
            url = url.Replace(macro, folder, StringComparison.Ordinal);
        }
        return url;
    }

    /// <summary>Puts the address of a server, or of the built-in copy, in place of the location macro.</summary>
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

    /// <summary>The address to hand to the download queue, which puts the server in when the download starts.</summary>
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
