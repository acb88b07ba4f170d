namespace Engine;

/// <summary>What may be typed into an input field.</summary>
public enum TextKind
{
    Any,
    WholeNumber,
    DecimalNumber,

    /// <summary>Letters and digits.</summary>
    Alphanumeric,

    /// <summary>Letters, and single spaces, apostrophes and hyphens between them.</summary>
    PersonName,
    EmailAddress,

    /// <summary>Anything; shown as marks.</summary>
    Password,

    /// <summary>Digits; shown as marks.</summary>
    Pin,
}

internal static class TextKinds
{
    private const string AddressMarks = "!#$%&'*+-/=?^_`{|}~.";

    public static bool IsHidden(this TextKind kind) => kind is TextKind.Password or TextKind.Pin;

    /// <summary>Whether a character can be put at a place of a text.</summary>
    public static bool Accepts(this TextKind kind, string text, int place, char character) => kind switch
    {
        TextKind.WholeNumber => IsNumberPart(text, place, character),
        TextKind.DecimalNumber => IsNumberPart(text, place, character) || (character == '.' && !text.Contains('.')),
        TextKind.Alphanumeric => char.IsLetterOrDigit(character),
        TextKind.PersonName => char.IsLetter(character) || (character is ' ' or '\'' or '-' && place > 0 && char.IsLetter(text[place - 1]) && (place == text.Length || char.IsLetter(text[place]))),
        TextKind.EmailAddress => char.IsAsciiLetterOrDigit(character) || AddressMarks.Contains(character) || (character == '@' && !text.Contains('@')),
        TextKind.Pin => char.IsAsciiDigit(character),
        _ => true,
    };

    private static bool IsNumberPart(string text, int place, char character) =>
        (char.IsAsciiDigit(character) && !(place == 0 && text.StartsWith('-'))) || (character == '-' && place == 0 && !text.StartsWith('-'));
}
