using System.Text.RegularExpressions;

namespace Backend.Content;

/// <summary>
/// Finds the language in the names of files and bundles that exist for one language only. It is the last part before the extension:
/// "words.fr-FR.xml", "shop.fr-fr".
/// </summary>
internal static partial class LanguageSuffix
{
    /// <summary>Splits a name into the name without the language and the language, which is empty if there is none.</summary>
    public static (string Name, string Language) Split(string name)
    {
        Match match = Pattern().Match(name);
        return match.Success ? (name.Remove(match.Index, match.Length), match.Groups[1].Value) : (name, "");
    }

    [GeneratedRegex(@"\.([A-Za-z]{2}-[A-Za-z]{2})(?=\.[^./]+$|$)")]
    private static partial Regex Pattern();
}
