using System.Globalization;
using System.Text;
using System.Text.RegularExpressions;
using System.Xml.Serialization;
using Backend.Content;
using Veltrix.Web;

namespace Backend.Accounts;

/// <summary>Which names players may give; the table is "Names" in "content/server".</summary>
[XmlRoot("Names")]
public sealed partial class NameRules
{
    /// <summary>Signs and digits that stand for letters where somebody wants to hide a word.</summary>
    private const string Disguises = "0o1i!i3e4a@a5s$s7t8b";

    [XmlAttribute]
    public int Shortest = 2;

    [XmlAttribute]
    public int Longest = 32;

    /// <summary>Blocked inside of other words, too.</summary>
    [XmlElement("Part")]
    public List<string> Parts = [];

    /// <summary>Blocked as whole words only.</summary>
    [XmlElement("Word")]
    public List<string> Words = [];

    /// <summary>Allowed as whole words, whatever the other lists say.</summary>
    [XmlElement("Allowed")]
    public List<string> Allowed = [];

    /// <summary>Reads the table. The words that the battle's board refuses are blocked, too.</summary>
    public static NameRules Read(BackendOptions options)
    {
        NameRules rules = ServerTable.Read<NameRules>(options, "Names");
        string refused = Path.Combine(options.ContentFolder, "builtin", "words", "blacklist.txt");
        if (File.Exists(refused))
        {
            rules.Words.AddRange(File.ReadLines(refused));
        }
        return rules;
    }

    public NameValidationResult Check(string name)
    {
        string wanted = name.Trim();
        int length = new StringInfo(wanted).LengthInTextElements;
        if (length < Shortest || length > Longest)
        {
            return NameValidationResult.InvalidLength;
        }
        bool isReadable = wanted.Any(char.IsLetter) && wanted.All(static sign => char.IsLetterOrDigit(sign) || IsMark(sign) || " '’-.".Contains(sign));
        return isReadable && !IsBlocked(wanted) ? NameValidationResult.Ok : NameValidationResult.Blocked;
    }

    /// <summary>Whether a text holds a word that nobody should read. Digits around a word are letters in disguise, or nothing but digits.</summary>
    public bool IsBlocked(string text) => IsRude(text) || IsRude(OuterDigits().Replace(text, ""));

    private bool IsRude(string text)
    {
        string[] words = SpelledOut().Replace(Undisguise(text), "$1").Split(' ');
        return Array.Exists(words, word => !Allowed.Contains(word) && (Words.Contains(word) || Parts.Exists(part => word.Contains(part, StringComparison.Ordinal))));
    }

    [GeneratedRegex(@"(?<![\p{L}\d])\d+|\d+(?![\p{L}\d])")]
    private static partial Regex OuterDigits();

    /// <summary>A single letter before another one: together they spell a word.</summary>
    [GeneratedRegex(@"(?<!\S)(\S) +(?=\S(?!\S))")]
    private static partial Regex SpelledOut();

    /// <summary>An accent, or a vowel that is written beside its consonant.</summary>
    private static bool IsMark(char sign) => char.GetUnicodeCategory(sign) is UnicodeCategory.NonSpacingMark or UnicodeCategory.SpacingCombiningMark;

    /// <summary>Lower-case letters without accents; everything else that parts words becomes a blank.</summary>
    private static string Undisguise(string text)
    {
        var plain = new StringBuilder();
        foreach (char sign in text.Normalize(NormalizationForm.FormKD).ToLowerInvariant())
        {
            int disguise = Disguises.IndexOf(sign, StringComparison.Ordinal);
            if (char.IsLetter(sign))
            {
                plain.Append(sign);
            }
            else if (disguise >= 0)
            {
                plain.Append(Disguises[disguise + 1]);
            }
            else if (!IsMark(sign))
            {
                plain.Append(' ');
            }
        }
        return plain.ToString();
    }
}
