namespace Veltrix.Product;

public partial class ProductConfig
{
    public static Environment GetEnvironmentForBundles()
    {
        string url = ProductSettings.pInstance == null || pInstance is null ? "" : pInstance.GetDataURL("");
        return url.Length == 0 ? Environment.UNKNOWN
            : url.Contains("dev.", StringComparison.Ordinal) ? Environment.DEV
            : url.Contains("qa.", StringComparison.Ordinal) ? Environment.QA
            : url.Contains("staging.", StringComparison.Ordinal) ? Environment.STAGING
            : Environment.LIVE;
    }

    public static string? UpdateProductVersion(string? inPath) => inPath?.Replace("{Version}", pProductVersion, StringComparison.Ordinal);

    public string GetRootURL(string url) => ServerURL(RootURL, url);

    public string GetContentDataURL(string inURL) => ServerURL(ContentDataURL, inURL);

    public string GetDataURL(string inURL) => ServerURL(DataURL, inURL);

    public string GetSceneURL(string inURL) => ServerURL(SceneURL, inURL);

    public string GetSoundURL(string inURL) => ServerURL(SoundURL, inURL);

    public string GetMoviesURL(string inURL) => ServerURL(MoviesURL, inURL);

    public string GetLocalRootURL(string url) => OneOf(LocalRootURL, url);

    public string GetLocalContentDataURL(string inURL) => OneOf(LocalContentDataURL, inURL);

    public string GetLocalDataURL(string inURL) => OneOf(LocalDataURL, inURL);

    public string GetLocalSceneURL(string inURL) => OneOf(LocalSceneURL, inURL);

    public string GetLocalSoundURL(string inURL) => OneOf(LocalSoundURL, inURL);

    public string GetLocalMoviesURL(string inURL) => OneOf(LocalMoviesURL, inURL);

    /// <summary>Puts the version into the server addresses and the place of the built-in content into the local ones.</summary>
    private void PrepareURLs(string localRoot)
    {
        foreach (string[]? list in new[] { RootURL, ContentDataURL, DataURL, SceneURL, SoundURL, MoviesURL })
        {
            Change(list, url => url);
        }
        foreach (string[]? list in new[] { LocalRootURL, LocalContentDataURL, LocalDataURL, LocalSceneURL, LocalSoundURL, LocalMoviesURL })
        {
            Change(list, url => url.Replace(".", localRoot, StringComparison.Ordinal));
        }
        AppURL = AppURL?.Replace(".", localRoot, StringComparison.Ordinal);

        static void Change(string[]? list, Func<string, string> change)
        {
            for (int i = 0; i < (list?.Length ?? 0); i++)
            {
                list![i] = UpdateProductVersion(change(list[i]))!;
            }
        }
    }

    private static string ServerURL(string[]? list, string path)
    {
        string url = OneOf(list, path);
        return GetPlatformSettings() is { } block ? url.Replace("/Mid/", $"/{block.Bundles}/", StringComparison.Ordinal) : url;
    }

    /// <summary>The same path always goes to the same server; different paths spread over all of them.</summary>
    private static string OneOf(string[]? list, string path) => list is { Length: > 0 } ? list[Key.Get(path) % (uint)list.Length] : "";
}
