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
    private static Action? mServices;

    /// <summary>The address of the services and the content server, without a trailing "/".</summary>
    public static string pHost
    {
        get
        {
            AwaitServices();
            return Get("Host");
        }
    }

    /// <summary>The first frames need no services: these may still be starting, and are waited for when their settings are asked for.</summary>
    /// <param name="introduce">Waits for the services, and sets what they tell of themselves.</param>
    public static void SetLater(Action introduce) => mServices = introduce;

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
        AwaitServices();
        foreach ((string name, string value) in mValues)
        {
            expanded = expanded.Replace("{" + name + "}", value, StringComparison.Ordinal);
        }
        return expanded;
    }

    private static void AwaitServices()
    {
        Action? introduce = mServices;
        mServices = null;
        introduce?.Invoke();
    }
}
