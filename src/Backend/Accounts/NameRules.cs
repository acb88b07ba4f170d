using System.Globalization;
using System.Text;
using System.Text.RegularExpressions;
using System.Xml.Serialization;
using Backend.Content;
using Veltrix.Web;

namespace Backend.Accounts;

/// <summary>The rules for names that players choose, read from the table "Names" in "content/server".</summary>
[XmlRoot("Names")]
public sealed partial class NameRules
{
    /// <summary>Pairs of a digit or sign and the letter that it replaces in a disguised word.</summary>
    private const string LetterSubstitutes = "0o1i!i3e4a@a5s$s7t8b";

    [XmlAttribute]
    public int Shortest = 2;

    [XmlAttribute]
    public int Longest = 32;

    /// <summary>Words that are also blocked inside other words.</summary>
    [XmlElement("Part")]
    public List<string> Parts = [];

    /// <summary>Words that are only blocked as whole words.</summary>
    [XmlElement("Word")]
    public List<string> Words = [];

    /// <summary>Whole words that are allowed even if the other lists block them.</summary>
    [XmlElement("Allowed")]
    public List<string> Allowed = [];

    /// <summary>Reads the table. The words that the battle's board refuses are blocked, too.</summary>
    public static NameRules Read(BackendOptions options)
    {
        NameRules rules = ServerTable.Read<NameRules>(options, "Names");
        string blacklist = Path.Combine(options.ContentFolder, "builtin", "words", "blacklist.txt");
        if (File.Exists(blacklist))
        {
            rules.Words.AddRange(File.ReadLines(blacklist));
        }
        return rules;
    }

    public NameValidationResult Check(string name)
    {
        string trimmedName = name.Trim();
        int length = new StringInfo(trimmedName).LengthInTextElements;
        if (length < Shortest || length > Longest)
        {
            return NameValidationResult.InvalidLength;
        }
        bool isReadable = trimmedName.Any(char.IsLetter)
            && trimmedName.All(static character => char.IsLetterOrDigit(character) || IsCombiningMark(character) || " '’-.".Contains(character));
        return isReadable && !IsBlocked(trimmedName) ? NameValidationResult.Ok : NameValidationResult.Blocked;
    }

    /// <summary>
    /// Whether a text contains a blocked word. It is checked with and without the digits around its words, which may be disguised
    /// letters or plain digits.
    /// </summary>
    public bool IsBlocked(string text) => ContainsBlockedWord(text) || ContainsBlockedWord(OuterDigits().Replace(text, ""));

    private bool ContainsBlockedWord(string text)
    {
        string[] words = SpacedLetters().Replace(NormalizeText(text), "$1").Split(' ');
        return Array.Exists(words, word =>
            !Allowed.Contains(word) && (Words.Contains(word) || Parts.Exists(part => word.Contains(part, StringComparison.Ordinal))));
    }

    [GeneratedRegex(@"(?<![\p{L}\d])\d+|\d+(?![\p{L}\d])")]
    private static partial Regex OuterDigits();

    /// <summary>Matches a single letter and the blanks before the next single letter, to join words spelled like "b a d".</summary>
    [GeneratedRegex(@"(?<!\S)(\S) +(?=\S(?!\S))")]
    private static partial Regex SpacedLetters();

    /// <summary>Whether a character is an accent or a combining vowel sign.</summary>
    private static bool IsCombiningMark(char character) =>
        char.GetUnicodeCategory(character) is UnicodeCategory.NonSpacingMark or UnicodeCategory.SpacingCombiningMark;

    /// <summary>Returns the text in lower case, without accents, with disguises replaced by letters and all other characters by blanks.</summary>
    private static string NormalizeText(string text)
    {
        var plain = new StringBuilder();
        foreach (char character in text.Normalize(NormalizationForm.FormKD).ToLowerInvariant())
        {
            int disguise = LetterSubstitutes.IndexOf(character, StringComparison.Ordinal);
            if (char.IsLetter(character))
            {
                plain.Append(character);
            }
            else if (disguise >= 0)
            {
                plain.Append(LetterSubstitutes[disguise + 1]);
            }
            else if (!IsCombiningMark(character))
            {
                plain.Append(' ');
            }
        }
        return plain.ToString();
    }
}
