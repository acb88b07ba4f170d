using System.Globalization;

namespace Engine;

/// <summary>A text that is being edited, with its caret and the selection between the caret and the anchor.</summary>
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

    /// <summary>Replaces the whole text; the caret and the selection keep their indices as far as the new text reaches.</summary>
    public void Replace(string text)
    {
        Text = text;
        caret = Math.Min(caret, text.Length);
        anchor = Math.Min(anchor, text.Length);
    }

    /// <summary>Moves the caret before the character at an index, and extends the selection to there or clears it.</summary>
    public void MoveTo(int target, bool extendsSelection)
    {
        caret = Math.Clamp(target, 0, Text.Length);
        if (!extendsSelection)
        {
            anchor = caret;
        }
    }

    public void SelectAll()
    {
        anchor = 0;
        caret = Text.Length;
    }

    /// <summary>Replaces the selection with a text and puts the caret behind it.</summary>
    public void Insert(string text)
    {
        int start = SelectionStart;
        Text = string.Concat(Text.AsSpan(0, start), text, Text.AsSpan(SelectionEnd));
        caret = anchor = start + text.Length;
    }

    /// <summary>Deletes the selection or, if there is none, the text between the caret and another index.</summary>
    public void Delete(int otherIndex)
    {
        if (!HasSelection)
        {
            anchor = otherIndex;
        }
        Insert("");
    }

    /// <summary>Returns the index one visible character, or one word, after the caret.</summary>
    public int GetNextIndex(bool skipsWord)
    {
        if (!skipsWord)
        {
            return caret == Text.Length ? caret : caret + StringInfo.GetNextTextElementLength(Text, caret);
        }
        int index = caret;
        while (index < Text.Length && !char.IsWhiteSpace(Text[index]))
        {
            index++;
        }
        while (index < Text.Length && char.IsWhiteSpace(Text[index]))
        {
            index++;
        }
        return index;
    }

    /// <summary>Returns the index one visible character, or one word, before the caret.</summary>
    public int GetPreviousIndex(bool skipsWord)
    {
        int index = caret;
        if (skipsWord)
        {
            while (index > 0 && char.IsWhiteSpace(Text[index - 1]))
            {
                index--;
            }
            while (index > 0 && !char.IsWhiteSpace(Text[index - 1]))
            {
                index--;
            }
            return index;
        }
        // A visible character can consist of several chars; where it begins is only known when reading from the start of the text.
        int start = 0;
        while (start < caret)
        {
            index = start;
            start += StringInfo.GetNextTextElementLength(Text, start);
        }
        return index;
    }
}
