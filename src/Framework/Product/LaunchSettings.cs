namespace Veltrix.Product;

/// <summary>
/// What differs from one installation to the next: where the services listen, and the keys made at the first run. The
/// program sets them before the first scene; content refers to them by name in braces, as in "{Host}/config/".
/// </summary>
public static class LaunchSettings
{
    /// <summary>The scene that follows the start in place of the usual one.</summary>
    public const string FirstScene = "FirstScene";

    /// <summary>The page that a scene of several pages begins with.</summary>
    public const string Page = "Page";

    private static Dictionary<string, string> mValues = new(StringComparer.Ordinal);
    private static Func<bool>? mIntroduce;

    /// <summary>The address of the services and the content server, without a trailing "/".</summary>
    public static string pHost => Get("Host");

    /// <summary>Whether the services have told where they are. Until then whoever needs them goes on asking, frame by frame.</summary>
    public static bool pAreServicesKnown
    {
        get
        {
            if (mIntroduce?.Invoke() == true)
            {
                mIntroduce = null;
            }
            return mIntroduce is null;
        }
    }

    /// <summary>The first frames need no services: these may still be starting.</summary>
    /// <param name="introduce">Sets what the services tell of themselves, and tells whether they did; it never waits for them.</param>
    public static void SetLater(Func<bool> introduce) => mIntroduce = introduce;

    public static string Get(string name) => mValues.GetValueOrDefault(name, "");

    public static void Set(string name, string value) => mValues[name] = value;

    /// <summary>Replaces every "{Name}" whose setting is known.</summary>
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
