/*
 * Keeps the look that applies at the current place in a text while its tags are read from start to
 * end. Begin comes before the first tag of each text, because it sets the base size and drops tags
 * that the previous text left open. ReadTag then gets the text from a bracket onwards, updates
 * Look if the tag is valid and returns how many characters to skip. Colours and sizes nest through
 * stacks of earlier values, bold and italic through counters.
 */
using System.Globalization;

namespace Engine;

/// <summary>
/// Reads the tags of a text: &lt;color=Berry&gt;, &lt;color=#E5505C&gt;, [E5505C] and [-], &lt;b&gt;, &lt;i&gt;, &lt;size=48&gt;, and
/// their ends. Anything else in brackets remains text.
/// </summary>
internal sealed class TagReader
{
    private readonly Stack<uint?> colors = new();
    private readonly Stack<float> sizes = new();
    private int openBoldTags;
    private int openItalicTags;

    public TextLook Look { get; private set; }

    public void Begin(float size)
    {
        colors.Clear();
        sizes.Clear();
        openBoldTags = 0;
        openItalicTags = 0;
        Look = new TextLook(size, null, false, false);
    }

    /// <summary>Applies the tag at the beginning of a text and returns its length; 0 if there is none.</summary>
    public int ReadTag(ReadOnlySpan<char> text)
    {
        char closing = text[0] switch { '<' => '>', '[' => ']', _ => '\0' };
        int end = closing == '\0' ? -1 : text.IndexOf(closing);
        // Rejects a missing closing bracket (-1) and empty brackets (1). The shortest tag, [-],
        // gives 2 here and a length of 3.
        if (end < 2)
        {
            return 0;
        }
        ReadOnlySpan<char> tag = text[1..end];
        return (closing == '>' ? ApplyNamedTag(tag) : ApplyColorTag(tag)) ? end + 1 : 0;
    }

    private bool ApplyColorTag(ReadOnlySpan<char> tag)
    {
        if (tag is "-")
        {
            return EndColor();
        }
        // The hex check leaves words of six or eight letters in the text, such as [Potion].
        // BeginColor comes last, so a rejected tag doesn't touch the stack.
        return tag.Length is 6 or 8
            && uint.TryParse(tag, NumberStyles.AllowHexSpecifier, CultureInfo.InvariantCulture, out _)
            && Color.TryParse(tag, out Color color)
            && BeginColor(color);
    }

    private bool ApplyNamedTag(ReadOnlySpan<char> tag)
    {
        int equals = tag.IndexOf('=');
        ReadOnlySpan<char> value = equals < 0 ? default : tag[(equals + 1)..].Trim('"');
        switch (equals < 0 ? tag : tag[..equals])
        {
            case "b" or "/b":
                openBoldTags = CountTag(openBoldTags, tag);
                Look = Look with { IsBold = openBoldTags > 0 };
                return true;
            case "i" or "/i":
                openItalicTags = CountTag(openItalicTags, tag);
                Look = Look with { IsItalic = openItalicTags > 0 };
                return true;
            case "color" when Palette.TryParse(value, out Color color):
                return BeginColor(color);
            case "/color":
                return EndColor();
            // If the value is no number or out of range, the default case returns false and the
            // tag remains text.
            case "size" when ValueParser.TryParseNumber(value, out float size) && size is > 0f and < 1000f:
                sizes.Push(Look.Size);
                Look = Look with { Size = size };
                return true;
            case "/size":
                Look = sizes.TryPop(out float previous) ? Look with { Size = previous } : Look;
                return true;
            default:
                return false;
        }
    }

    /// <summary>Returns the number of open tags after another one. An end tag without a start tag is ignored.</summary>
    private static int CountTag(int openTags, ReadOnlySpan<char> tag) => tag[0] == '/' ? Math.Max(0, openTags - 1) : openTags + 1;

    private bool BeginColor(Color color)
    {
        colors.Push(Look.Color);
        Look = Look with { Color = color.ToRgba32() };
        return true;
    }

    /// <summary>
    /// An end tag without a start tag keeps the look but still counts as read, so it isn't shown.
    /// </summary>
    private bool EndColor()
    {
        Look = colors.TryPop(out uint? previous) ? Look with { Color = previous } : Look;
        return true;
    }
}
