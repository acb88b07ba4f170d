/*
 * Checks how a text field takes typed text, keys, focus and the clipboard, driven through a
 * simulated hand rather than by direct calls to its input handling. The constructor puts one field
 * on a fresh stage and records its three events as strings in one shared list, so that a test can
 * compare both their order and their text. Tests send input through Type and Hold, which also
 * advance the game, and then read the field's state.
 */
using System.IO;
using Engine.Tests.Pointer;

namespace Engine.Tests.Controls;

public sealed class InputFieldTests : IDisposable
{
    private readonly Stage stage = new();
    private readonly InputField field;
    private readonly List<string> events = [];

    public InputFieldTests()
    {
        field = stage.AddPad("Field", new Rect(0f, 0f, 300f, 50f)).Add<InputField>();
        field.Changed.Add(text => events.Add($"changed {text}"));
        field.Submitted.Add(text => events.Add($"submitted {text}"));
        field.EditEnded.Add(text => events.Add($"ended {text}"));
    }

    public void Dispose() => stage.Dispose();

    [Fact]
    public void Typing_goes_into_the_field_that_was_pressed_until_enter_or_a_press_elsewhere()
    {
        // Nothing has the focus yet, so this text must reach no field and raise no event.
        Type("lost");
        stage.Hand.Tap(new Vector2(10f, 10f));
        Type("hi");
        // Text and Enter arrive together. The character is applied first, so the submitted text
        // already contains it.
        Type("!", KeyCode.Enter);
        Type("lost");
        Assert.Equal(["changed hi", "changed hi!", "submitted hi!", "ended hi!"], events);
        events.Clear();
        field.Focus();
        Assert.True(field.IsFocused);
        // A press elsewhere ends the edit without submitting it, so only the "ended" event is
        // expected.
        stage.Hand.Tap(new Vector2(500f, 500f));
        Assert.Equal(["ended hi!"], events);
        field.Focus();
        // Escape ends the edit too, but the question mark typed along with it must not stay in the
        // text.
        Type("?", KeyCode.Escape);
        Assert.Equal("hi!", field.Text);
        Assert.False(field.IsFocused);
    }

    [Fact]
    public void A_handler_can_restore_the_focus_and_a_deactivated_field_loses_it()
    {
        // Enter ends the edit before this handler runs, so the focus taken here must survive the
        // rest of that handling.
        field.EditEnded.Add(_ => field.Focus());
        field.Focus();
        Type("", KeyCode.Enter);
        Assert.True(field.IsFocused);
        // Without this, the handler above would ask for the focus again when the deactivation ends
        // the edit.
        field.EditEnded.Clear();
        field.Owner.IsActive = false;
        Assert.False(field.IsFocused);
        Assert.True(stage.Game.Pointer.Selected == null);
    }

    [Fact]
    public void Keys_move_the_caret_and_change_what_is_selected()
    {
        field.Text = "one two three";
        field.Focus();
        // Focus puts the caret at the end and selects nothing. Backspace removes the last "e",
        // Left steps before the other "e", and Delete removes it.
        Type("", KeyCode.Backspace, KeyCode.Left, KeyCode.Delete);
        Assert.Equal("one two thr", field.Text);
        // With Control held, Left jumps to the start of "thr" and Backspace removes the whole word
        // before it, with its space.
        Hold(KeyCode.LeftControl, KeyCode.Left, KeyCode.Backspace);
        Assert.Equal("one thr", field.Text);
        Type("", KeyCode.Home);
        // Shift extends the selection over "one", which is then cut and later pasted at the end: "
        // thr" becomes " throne".
        Hold(KeyCode.LeftShift, KeyCode.Right, KeyCode.Right, KeyCode.Right);
        Hold(KeyCode.LeftControl, KeyCode.X);
        Assert.Equal(" thr", field.Text);
        Type("", KeyCode.End);
        Hold(KeyCode.LeftControl, KeyCode.V);
        Assert.Equal(" throne", field.Text);
        Hold(KeyCode.LeftControl, KeyCode.A);
        Type("\U0001F98A", KeyCode.None);
        Assert.Equal("\U0001F98A", field.Text);
        // The fox takes two chars in a string. One Backspace has to remove both, or half a
        // character would remain.
        Type("", KeyCode.Backspace);
        Assert.Equal("", field.Text);
    }

    [Fact]
    public void Up_and_down_move_the_caret_between_lines()
    {
        AddDisplay();
        field.IsMultiLine = true;
        field.Text = "one\ntwo\nthree";
        field.Focus();
        // Caret keys act before the text of the same call. Home and two Ups lead from the last
        // line to the start of the first, where "a" goes in. Down and End then lead to the end of
        // "two" for "b".
        Type("a", KeyCode.Home, KeyCode.Up, KeyCode.Up);
        Type("b", KeyCode.Down, KeyCode.End);
        Assert.Equal("aone\ntwob\nthree", field.Text);
    }

    /// <summary>
    /// A limit of 0 means none. In the first case the control character and the line break are
    /// dropped, and "ab cdef" is cut to 5 characters. In the second, the fox needs two chars but
    /// only one is left, so it is refused whole and "b" still fits.
    /// </summary>
    [Theory]
    [InlineData(TextKind.Any, 5, "a\u0007b\n cdef", "ab cd")]
    [InlineData(TextKind.Any, 2, "a\U0001F98Ab", "ab")]
    [InlineData(TextKind.WholeNumber, 0, "--1.5x2-", "-152")]
    [InlineData(TextKind.DecimalNumber, 0, "1.5.2", "1.52")]
    [InlineData(TextKind.Alphanumeric, 0, "a_1 é", "a1é")]
    [InlineData(TextKind.PersonName, 0, " Ann--Marie  O'Neil3", "Ann-Marie O'Neil")]
    [InlineData(TextKind.EmailAddress, 0, "a b@c@d.e", "ab@cd.e")]
    [InlineData(TextKind.Pin, 4, "12a345", "1234")]
    public void Only_allowed_characters_can_be_typed(TextKind kind, int limit, string typed, string expected)
    {
        field.Kind = kind;
        field.CharacterLimit = limit;
        field.Focus();
        Type(typed);
        Assert.Equal(expected, field.Text);
    }

    [Fact]
    public void A_filter_can_refuse_characters_and_a_password_cannot_be_copied()
    {
        // The filter gets the text before the insertion. It accepts characters only at the end, so
        // a wrong position would refuse "a" or "b" as well.
        field.CharacterFilter = (text, position, character) => character != 'x' && position == text.Length;
        field.Kind = TextKind.Password;
        field.Focus();
        Type("axb");
        Assert.Equal("ab", field.Text);
        Hold(KeyCode.LeftControl, KeyCode.A);
        Hold(KeyCode.LeftControl, KeyCode.C);
        Hold(KeyCode.LeftControl, KeyCode.X);
        Assert.Equal("ab", field.Text);
        Assert.Equal("", stage.Game.Input.Clipboard.Text);
        // The whole text is still selected. A refused character must not delete the selection it
        // would have replaced.
        Type("x");
        Assert.Equal("ab", field.Text);
    }

    [Fact]
    public void Shortcuts_use_the_letters_of_a_french_keyboard()
    {
        // The Q key stands for the letter A here. Control with Q must therefore select all, so
        // that "c" replaces "ab" instead of following it.
        stage.Game.Input.FindLetterKey = static letter => letter == 'A' ? KeyCode.Q : KeyCode.A;
        field.Focus();
        Type("ab");
        Hold(KeyCode.LeftControl, KeyCode.Q);
        Type("c");
        Assert.Equal("c", field.Text);
    }

    /// <summary>Letters that the font can't show are refused, typed or pasted. Passwords accept them, since they may have been chosen elsewhere.</summary>
    [Theory]
    [InlineData(TextKind.Any, "Ren\u00E9e ")]
    [InlineData(TextKind.Password, "Ren\u00E9e \u042F\U0001F98A")]
    public void Letters_that_the_font_lacks_are_refused(TextKind kind, string expected)
    {
        field.Kind = kind;
        // The check needs the font of a display; in a field without one, the fox can be typed.
        AddDisplay();
        field.Focus();
        Type("Ren\u00E9e \u042F\U0001F98A");
        Assert.Equal(expected, field.Text);
        // The clipboard gets the full string whatever the field makes of it, because a chained
        // assignment passes on the assigned value. The paste below therefore has to filter the
        // letters itself.
        stage.Game.Input.Clipboard.Text = field.Text = "Ren\u00E9e \u042F\U0001F98A";
        Hold(KeyCode.LeftControl, KeyCode.A);
        Hold(KeyCode.LeftControl, KeyCode.V);
        Assert.Equal(expected, field.Text);
    }

    private void AddDisplay()
    {
        field.Display = stage.AddElement("Text", new Rect(0f, 0f, 300f, 50f)).Add<TextElement>();
        field.Display.Font = new Font("Baloo2-Bold", File.ReadAllBytes(Path.Combine(AllContent.BuiltIn, "fonts", "Baloo2-Bold.ttf")));
    }

    /// <summary>
    /// Sends the input and runs two short frames, so that it has been handled when the caller
    /// checks the field.
    /// </summary>
    private void Type(string text, params KeyCode[] keys)
    {
        stage.Hand.Type(text, keys);
        stage.Game.Step(0.02f);
        stage.Game.Step(0.02f);
    }

    private void Hold(KeyCode modifierKey, params KeyCode[] keys)
    {
        // The modifier has to stay held during the frames that Type runs. It is released
        // afterwards, or later typing would count as shortcuts.
        stage.Hand.HeldKeys.Add(modifierKey);
        Type("", keys);
        stage.Hand.HeldKeys.Remove(modifierKey);
    }
}
