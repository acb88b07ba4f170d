namespace Veltrix.Product;

/// <summary>
/// Settings that differ between installations: the address of the services, and the keys created at the first start. The program sets
/// them before the first scene. Content refers to them by name in braces, such as "{Host}/config/".
/// </summary>
public static class LaunchSettings
{
    /// <summary>Name of the setting for the scene that follows the start instead of the usual one.</summary>
    public const string FirstScene = "FirstScene";

    /// <summary>Name of the setting for the page that a scene with several pages shows first.</summary>
    public const string Page = "Page";

    private static Dictionary<string, string> mValues = new(StringComparer.Ordinal);
    private static Func<bool>? mTrySetValues;

    /// <summary>The address of the services and the content server, without a trailing "/".</summary>
    public static string pHost => Get("Host");

    /// <summary>Whether the address of the services is known. Until then, callers check this again every frame.</summary>
    public static bool pAreServicesKnown
    {
        get
        {
            if (mTrySetValues?.Invoke() == true)
            {
                mTrySetValues = null;
            }
            return mTrySetValues is null;
        }
    }

    /// <summary>Registers a function that sets the values of the services once these are available, so that the first frames can run before.</summary>
    /// <param name="trySetValues">
    /// Sets the values and returns true if the services are available. Called in every frame until then, so it must not wait for
    /// them.
    /// </param>
    public static void SetLater(Func<bool> trySetValues) => mTrySetValues = trySetValues;

    public static string Get(string name) => mValues.GetValueOrDefault(name, "");

    public static void Set(string name, string value) => mValues[name] = value;

    /// <summary>Replaces every "{Name}" with the value of the setting, if it is known.</summary>
    public static string Expand(string? text)
    {
        string expanded = text ?? "";
        if (!expanded.Contains('{', StringComparison.Ordinal))
        {
            return expanded;
        }
        foreach ((string name, string value) in mValues)
        {
            expanded = expanded.Replace("{" + name + "}", value, StringComparison.Ordinal);
        }
        return expanded;
    }
}
