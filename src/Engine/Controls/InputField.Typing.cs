/*
 * Applies each frame's keyboard input to the edit while the field has the focus. OnFrame handles
 * pressed keys first, then clipboard shortcuts, then typed text, and last the keys that end the
 * edit. Typed and pasted text both pass through the two Type methods: one splits it into whole
 * characters and checks the font, the other applies the limit and the filters. OnFrame compares
 * the state before and after, so several edits in a frame cause one redraw and one Changed event
 * there.
 */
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
        string previousText = Text;
        int caret = edit.Caret;
        int anchor = edit.Anchor;
        bool isControlHeld = input.IsHeld(KeyCode.LeftControl) || input.IsHeld(KeyCode.RightControl);
        bool isShiftHeld = input.IsHeld(KeyCode.LeftShift) || input.IsHeld(KeyCode.RightShift);
        foreach (KeyCode key in input.Current.PressedKeys)
        {
            HandleKey(key, isControlHeld, isShiftHeld);
        }
        if (isControlHeld)
        {
            HandleClipboard(input);
        }
        Type(CollectionsMarshal.AsSpan(input.Current.TypedText));
        if (Text != previousText)
        {
            ShowText();
            Changed.Raise(Text);
        }
        else if (edit.Caret != caret || edit.Anchor != anchor)
        {
            ShowText();
        }
        // This comes after the typed text, so that Submitted also carries what was typed in this
        // frame.
        HandleEndKeys(input);
    }

    private void HandleKey(KeyCode key, bool isControlHeld, bool isShiftHeld)
    {
        switch (key)
        {
            case KeyCode.Backspace:
                edit.Delete(otherIndex: edit.GetPreviousIndex(isControlHeld));
                break;
            case KeyCode.Delete:
                edit.Delete(otherIndex: edit.GetNextIndex(isControlHeld));
                break;
            case KeyCode.Left:
                // Without shift, an arrow key collapses a selection to its edge instead of moving
                // a step: with 2 to 5 selected, left goes to 2 and right to 5.
                edit.MoveTo(edit.HasSelection && !isShiftHeld ? edit.SelectionStart : edit.GetPreviousIndex(isControlHeld), isShiftHeld);
                break;
            case KeyCode.Right:
                edit.MoveTo(edit.HasSelection && !isShiftHeld ? edit.SelectionEnd : edit.GetNextIndex(isControlHeld), isShiftHeld);
                break;
            // The condition covers both keys. In a single-line field they fall to the cases below,
            // where up goes to the start and down to the end, so this case must stay above those.
            case KeyCode.Up or KeyCode.Down when IsMultiLine:
                edit.MoveTo(IndexInOtherLine(key == KeyCode.Up ? -1 : 1), isShiftHeld);
                break;
            case KeyCode.Home or KeyCode.Up:
                edit.MoveTo(IsMultiLine && !isControlHeld ? FindLineStart() : 0, isShiftHeld);
                break;
            case KeyCode.End or KeyCode.Down:
                edit.MoveTo(IsMultiLine && !isControlHeld ? FindLineEnd() : Text.Length, isShiftHeld);
                break;
            case KeyCode.Enter or KeyCode.KeypadEnter when IsMultiLine:
                Type('\n');
                break;
        }
    }

    /// <summary>Handles the shortcuts for select all, copy, cut and paste. Hidden text can't be copied or cut.</summary>
    private void HandleClipboard(InputState input)
    {
        if (input.WasPressed(input.FindLetterKey('A')))
        {
            edit.SelectAll();
        }
        bool isCut = input.WasPressed(input.FindLetterKey('X'));
        if ((isCut || input.WasPressed(input.FindLetterKey('C'))) && edit.HasSelection && !Kind.IsHidden())
        {
            input.Clipboard.Text = edit.SelectedText;
            if (isCut)
            {
                // Inserting nothing replaces the selection with nothing; the text must be copied
                // before.
                edit.Insert("");
            }
        }
        if (input.WasPressed(input.FindLetterKey('V')))
        {
            Type(input.Clipboard.Text);
        }
    }

    /// <summary>Types a text without the characters that the display's font can't show. Hidden text is shown as dots, so it takes any character.</summary>
    private void Type(ReadOnlySpan<char> letters)
    {
        // Two UTF-16 units are enough for any rune.
        Span<char> parts = stackalloc char[2];
        foreach (Rune letter in letters.EnumerateRunes())
        {
            // Control characters skip the font check, because the overload for one character
            // decides about them.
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
        // Pasted "\r\n" becomes "\n" in a multi-line field; a single-line field drops both.
        if (char.IsControl(character) && !(character == '\n' && IsMultiLine))
        {
            return;
        }
        // Check the character against the text without the selection; the selection is replaced only if the character is accepted.
        int index = edit.SelectionStart;
        string remainingText = edit.HasSelection ? string.Concat(Text.AsSpan(0, index), Text.AsSpan(edit.SelectionEnd)) : Text;
        // A limit of 0 or less means no limit. The selection doesn't count, so a full field still
        // lets its selected text be replaced.
        int freeCharacters = CharacterLimit > 0 ? CharacterLimit - remainingText.Length : int.MaxValue;
        // Reserves room for the whole pair at its first half. With a limit of 5 and 4 characters
        // present, the first half is refused, and then the second as unpaired, so the limit can't
        // split a pair.
        int neededCharacters = char.IsHighSurrogate(character) ? 2 : 1;
        bool isUnpairedSurrogate = char.IsLowSurrogate(character) && (index == 0 || !char.IsHighSurrogate(remainingText[index - 1]));
        if (freeCharacters >= neededCharacters
            && !isUnpairedSurrogate
            && Kind.Accepts(remainingText, index, character)
            && (CharacterFilter is null || CharacterFilter(remainingText, index, character)))
        {
            edit.Insert(character.ToString());
        }
    }

    /// <summary>Ends the edit on escape or enter. Key repeats don't count: a held key would also end the edit of the next field.</summary>
    private void HandleEndKeys(InputState input)
    {
        if (input.WasPressed(KeyCode.Escape))
        {
            // Also discards what was typed in this frame.
            Text = textBeforeEdit;
            Unfocus();
        }
        else if (!IsMultiLine && (input.WasPressed(KeyCode.Enter) || input.WasPressed(KeyCode.KeypadEnter)))
        {
            Submitted.Raise(Text);
            Unfocus();
        }
    }

    /// <summary>
    /// A caret at 0 has no index before it to search from. In "ab\ncd" with the caret at 4, the
    /// break at 2 gives 3; without a break, -1 + 1 gives 0.
    /// </summary>
    private int FindLineStart() => edit.Caret == 0 ? 0 : Text.LastIndexOf('\n', edit.Caret - 1) + 1;

    private int FindLineEnd()
    {
        // The search includes the caret's own index, so a caret directly before a line break stays
        // there.
        int end = Text.IndexOf('\n', edit.Caret);
        return end < 0 ? Text.Length : end;
    }
}
