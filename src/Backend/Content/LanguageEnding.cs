using System.Text.RegularExpressions;

namespace Backend.Content;

/// <summary>Files and bundles made for a language bear it before their ending: "words.fr-FR.xml", "shop.fr-fr".</summary>
internal static partial class LanguageEnding
{
    /// <summary>Splits a name into the name without language and the language, which is empty when there is none.</summary>
    public static (string Name, string Language) Split(string name)
    {
        Match match = Pattern().Match(name);
        return match.Success ? (name.Remove(match.Index, match.Length), match.Groups[1].Value) : (name, "");
    }

    [GeneratedRegex(@"\.([A-Za-z]{2}-[A-Za-z]{2})(?=\.[^./]+$|$)")]
    private static partial Regex Pattern();
}
