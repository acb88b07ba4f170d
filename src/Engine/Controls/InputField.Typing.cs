using System.Runtime.InteropServices;
using System.Text;

namespace Engine;

public partial class InputField
{
    protected override void OnFrame()
    {
        if (!IsFocused)
        {
            return;
        }
        InputState input = Runtime.Current.Input;
        string before = Text;
        int caret = edit.Caret;
        int anchor = edit.Anchor;
        bool control = input.IsHeld(KeyCode.LeftControl) || input.IsHeld(KeyCode.RightControl);
        bool shift = input.IsHeld(KeyCode.LeftShift) || input.IsHeld(KeyCode.RightShift);
        foreach (KeyCode key in input.Current.StruckKeys)
        {
            Strike(key, control, shift);
        }
        if (control)
        {
            Exchange(input);
        }
        Type(CollectionsMarshal.AsSpan(input.Current.TypedText));
        if (Text != before)
        {
            ShowText();
            Changed.Raise(Text);
        }
        else if (edit.Caret != caret || edit.Anchor != anchor)
        {
            ShowText();
        }
        Finish(input);
    }

    private void Strike(KeyCode key, bool control, bool shift)
    {
        switch (key)
        {
            case KeyCode.Backspace:
                edit.Delete(otherwiseTo: edit.Previous(control));
                break;
            case KeyCode.Delete:
                edit.Delete(otherwiseTo: edit.Next(control));
                break;
            case KeyCode.Left:
                edit.MoveTo(edit.HasSelection && !shift ? edit.SelectionStart : edit.Previous(control), shift);
                break;
            case KeyCode.Right:
                edit.MoveTo(edit.HasSelection && !shift ? edit.SelectionEnd : edit.Next(control), shift);
                break;
            case KeyCode.Up or KeyCode.Down when IsMultiLine:
                edit.MoveTo(PlaceInNextLine(key == KeyCode.Up ? 1 : -1), shift);
                break;
            case KeyCode.Home or KeyCode.Up:
                edit.MoveTo(IsMultiLine && !control ? LineStart() : 0, shift);
                break;
            case KeyCode.End or KeyCode.Down:
                edit.MoveTo(IsMultiLine && !control ? LineEnd() : Text.Length, shift);
                break;
            case KeyCode.Enter or KeyCode.KeypadEnter when IsMultiLine:
                Type('\n');
                break;
        }
    }

    /// <summary>Copies, cuts and pastes. A hidden text can't be copied.</summary>
    private void Exchange(InputState input)
    {
        if (input.WasStruck(KeyCode.A))
        {
            edit.SelectAll();
        }
        bool cuts = input.WasStruck(KeyCode.X);
        if ((cuts || input.WasStruck(KeyCode.C)) && edit.HasSelection && !Kind.IsHidden())
        {
            input.Clipboard.Text = edit.SelectedText;
            if (cuts)
            {
                edit.Insert("");
            }
        }
        if (input.WasStruck(KeyCode.V))
        {
            Type(input.Clipboard.Text);
        }
    }

    /// <summary>Takes letters but for those that nobody could read here. What is hidden anyway may have any.</summary>
    private void Type(ReadOnlySpan<char> letters)
    {
        Span<char> parts = stackalloc char[2];
        foreach (Rune letter in letters.EnumerateRunes())
        {
            if (Kind.IsHidden() || Rune.IsControl(letter) || display == null || display.CanShow(letter))
            {
                foreach (char part in parts[..letter.EncodeToUtf16(parts)])
                {
                    Type(part);
                }
            }
        }
    }

    private void Type(char character)
    {
        if (char.IsControl(character) && !(character == '\n' && IsMultiLine))
        {
            return;
        }
        // The selection gives way only to a character that is accepted.
        int place = edit.SelectionStart;
        string rest = edit.HasSelection ? string.Concat(Text.AsSpan(0, place), Text.AsSpan(edit.SelectionEnd)) : Text;
        int room = CharacterLimit > 0 ? CharacterLimit - rest.Length : int.MaxValue;
        int needed = char.IsHighSurrogate(character) ? 2 : 1;
        bool isHalf = char.IsLowSurrogate(character) && (place == 0 || !char.IsHighSurrogate(rest[place - 1]));
        if (room >= needed && !isHalf && Kind.Accepts(rest, place, character) && (Accepts is null || Accepts(rest, place, character)))
        {
            edit.Insert(character.ToString());
        }
    }

    /// <summary>A key that is held on repeats its stroke, which would go on through the next fields.</summary>
    private void Finish(InputState input)
    {
        if (input.WasStruck(KeyCode.Escape))
        {
            Text = textBefore;
            Unfocus();
        }
        else if (!IsMultiLine && (input.WasStruck(KeyCode.Enter) || input.WasStruck(KeyCode.KeypadEnter)))
        {
            Submitted.Raise(Text);
            Unfocus();
        }
    }

    private int LineStart() => edit.Caret == 0 ? 0 : Text.LastIndexOf('\n', edit.Caret - 1) + 1;

    private int LineEnd()
    {
        int end = Text.IndexOf('\n', edit.Caret);
        return end < 0 ? Text.Length : end;
    }
}
