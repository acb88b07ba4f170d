using System.Globalization;

namespace Engine;

/// <summary>A text that is being edited: the caret, and the selection between it and its anchor.</summary>
internal sealed class TextEdit
{
    private int caret;
    private int anchor;

    public string Text { get; private set; } = "";

    public int Caret => caret;

    public int Anchor => anchor;

    public int SelectionStart => Math.Min(caret, anchor);

    public int SelectionEnd => Math.Max(caret, anchor);

    public bool HasSelection => caret != anchor;

    public string SelectedText => Text[SelectionStart..SelectionEnd];

    /// <summary>Takes another text; the caret stays where it can.</summary>
    public void Replace(string text)
    {
        Text = text;
        caret = Math.Min(caret, text.Length);
        anchor = Math.Min(anchor, text.Length);
    }

    /// <summary>Puts the caret before a character. The selection grows to there, or ends.</summary>
    public void MoveTo(int place, bool selects)
    {
        caret = Math.Clamp(place, 0, Text.Length);
        if (!selects)
        {
            anchor = caret;
        }
    }

    public void SelectAll()
    {
        anchor = 0;
        caret = Text.Length;
    }

    /// <summary>Puts text in the place of the selection.</summary>
    public void Insert(string text)
    {
        int start = SelectionStart;
        Text = string.Concat(Text.AsSpan(0, start), text, Text.AsSpan(SelectionEnd));
        caret = anchor = start + text.Length;
    }

    /// <summary>Deletes the selection; without one, what lies between the caret and another place.</summary>
    public void Delete(int otherwiseTo)
    {
        if (!HasSelection)
        {
            anchor = otherwiseTo;
        }
        Insert("");
    }

    /// <summary>The place one visible character on, or one word on.</summary>
    public int Next(bool word)
    {
        if (!word)
        {
            return caret == Text.Length ? caret : caret + StringInfo.GetNextTextElementLength(Text, caret);
        }
        int at = caret;
        while (at < Text.Length && !char.IsWhiteSpace(Text[at]))
        {
            at++;
        }
        while (at < Text.Length && char.IsWhiteSpace(Text[at]))
        {
            at++;
        }
        return at;
    }

    /// <summary>The place one visible character back, or one word back.</summary>
    public int Previous(bool word)
    {
        int at = caret;
        if (word)
        {
            while (at > 0 && char.IsWhiteSpace(Text[at - 1]))
            {
                at--;
            }
            while (at > 0 && !char.IsWhiteSpace(Text[at - 1]))
            {
                at--;
            }
            return at;
        }
        // A visible character can consist of several; their lengths are known from the front only.
        int start = 0;
        while (start < caret)
        {
            at = start;
            start += StringInfo.GetNextTextElementLength(Text, start);
        }
        return at;
    }
}
