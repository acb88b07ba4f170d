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

    /// <summary>Any characters, shown as dots.</summary>
    Password,

    /// <summary>Digits, shown as dots.</summary>
    Pin,
}

internal static class TextKinds
{
    private const string EmailAddressSymbols = "!#$%&'*+-/=?^_`{|}~.";

    public static bool IsHidden(this TextKind kind) => kind is TextKind.Password or TextKind.Pin;

    /// <summary>Whether a character may be inserted at an index of a text.</summary>
    public static bool Accepts(this TextKind kind, string text, int index, char character) => kind switch
    {
        TextKind.WholeNumber => IsNumberPart(text, index, character),
        TextKind.DecimalNumber => IsNumberPart(text, index, character) || (character == '.' && !text.Contains('.')),
        TextKind.Alphanumeric => char.IsLetterOrDigit(character),
        TextKind.PersonName => char.IsLetter(character)
            || (character is ' ' or '\'' or '-' && index > 0 && char.IsLetter(text[index - 1]) && (index == text.Length || char.IsLetter(text[index]))),
        TextKind.EmailAddress => char.IsAsciiLetterOrDigit(character) || EmailAddressSymbols.Contains(character) || (character == '@' && !text.Contains('@')),
        TextKind.Pin => char.IsAsciiDigit(character),
        _ => true,
    };

    private static bool IsNumberPart(string text, int index, char character) =>
        (char.IsAsciiDigit(character) && !(index == 0 && text.StartsWith('-'))) || (character == '-' && index == 0 && !text.StartsWith('-'));
}
