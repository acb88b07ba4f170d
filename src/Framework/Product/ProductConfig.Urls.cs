/*
 * Turns the address lists of the configuration into the one server address to use for a path.
 * PrepareURLs first fills in the version and the local root; the getters then choose an entry
 * through PickServer, and those for remote content also put the platform's bundle folder in place
 * of "/Mid/". An absent or empty list gives an empty address.
 */
namespace Veltrix.Product;

public partial class ProductConfig
{
    public static Environment GetEnvironmentForBundles()
    {
        // The data address tells which environment is in use; without settings or configuration it
        // is empty and gives UNKNOWN. The first matching mark wins, and an address with none of
        // them counts as LIVE.
        string url = ProductSettings.pInstance == null || pInstance is null ? "" : pInstance.GetDataURL("");
        return url.Length == 0 ? Environment.UNKNOWN
            : url.Contains("dev.", StringComparison.Ordinal) ? Environment.DEV
            : url.Contains("qa.", StringComparison.Ordinal) ? Environment.QA
            : url.Contains("staging.", StringComparison.Ordinal) ? Environment.STAGING
            : Environment.LIVE;
    }

    /// <summary>
    /// With version 1.0.0, "data/{Version}/" becomes "data/1.0.0/". Null stays null.
    /// </summary>
    public static string? UpdateProductVersion(string? inPath) => inPath?.Replace("{Version}", pProductVersion, StringComparison.Ordinal);

    public string GetRootURL(string url) => GetServerURL(RootURL, url);

    public string GetContentDataURL(string inURL) => GetServerURL(ContentDataURL, inURL);

    public string GetDataURL(string inURL) => GetServerURL(DataURL, inURL);

    public string GetSceneURL(string inURL) => GetServerURL(SceneURL, inURL);

    public string GetSoundURL(string inURL) => GetServerURL(SoundURL, inURL);

    public string GetMoviesURL(string inURL) => GetServerURL(MoviesURL, inURL);

    public string GetLocalRootURL(string url) => PickServer(LocalRootURL, url);

    public string GetLocalContentDataURL(string inURL) => PickServer(LocalContentDataURL, inURL);

    public string GetLocalDataURL(string inURL) => PickServer(LocalDataURL, inURL);

    public string GetLocalSceneURL(string inURL) => PickServer(LocalSceneURL, inURL);

    public string GetLocalSoundURL(string inURL) => PickServer(LocalSoundURL, inURL);

    public string GetLocalMoviesURL(string inURL) => PickServer(LocalMoviesURL, inURL);

    /// <summary>Inserts the version into all addresses, and the location of the built-in content into the local ones.</summary>
    private void PrepareURLs(string localRoot)
    {
        foreach (string[]? list in new[] { RootURL, ContentDataURL, DataURL, SceneURL, SoundURL, MoviesURL })
        {
            UpdateURLs(list, url => url);
        }
        // Every dot in a local entry is replaced, not just a leading one, so entries may hold no
        // other dots.
        foreach (string[]? list in new[] { LocalRootURL, LocalContentDataURL, LocalDataURL, LocalSceneURL, LocalSoundURL, LocalMoviesURL })
        {
            UpdateURLs(list, url => url.Replace(".", localRoot, StringComparison.Ordinal));
        }
        AppURL = AppURL?.Replace(".", localRoot, StringComparison.Ordinal);

        static void UpdateURLs(string[]? list, Func<string, string> convert)
        {
            for (int i = 0; i < (list?.Length ?? 0); i++)
            {
                // The root goes in before the version, whose own dots would otherwise be replaced
                // too: "./{Version}" with root "R" gives "R/1.0.0", but the other order would give
                // "R/1R0R0".
                list![i] = UpdateProductVersion(convert(list[i]))!;
            }
        }
    }

    /// <summary>
    /// The path only selects the server and is not appended to the result. With three servers, a
    /// key of 7 picks index 1. If no platform block is found, "/Mid/" stays as it is.
    /// </summary>
    private static string GetServerURL(string[]? list, string path)
    {
        string url = PickServer(list, path);
        return GetPlatformSettings() is { } block ? url.Replace("/Mid/", $"/{block.Bundles}/", StringComparison.Ordinal) : url;
    }

    /// <summary>Returns one of several servers. The same path always gets the same server, and different paths are spread over all of them.</summary>
    private static string PickServer(string[]? list, string path) => list is { Length: > 0 } ? list[Key.Get(path) % (uint)list.Length] : "";
}
