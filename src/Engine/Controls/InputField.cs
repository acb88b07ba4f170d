namespace Engine;

/// <summary>A field to type text into. It receives the keyboard input while it is the selected object.</summary>
public partial class InputField : Selectable
{
    private readonly TextEdit edit = new();
    private string textBeforeEdit = "";

    /// <summary>The typed text, also when the field shows dots instead.</summary>
    [Authored]
    public string Text
    {
        get => edit.Text;
        set => SetText(value);
    }

    [Authored]
    public TextKind Kind { get; set; }

    /// <summary>Maximum number of characters; 0 for no limit.</summary>
    [Authored]
    public int CharacterLimit { get; set; }

    /// <summary>Whether the text can have several lines; the enter key then starts a new line instead of submitting.</summary>
    [Authored]
    public bool IsMultiLine { get; set; }

    /// <summary>Raised with the new text after every change.</summary>
    [Authored]
    public BoundEvent<string> Changed { get; } = new();

    /// <summary>Raised with the text when the field loses the keyboard focus.</summary>
    [Authored]
    public BoundEvent<string> EditEnded { get; } = new();

    /// <summary>Raised with the text when the enter key is pressed.</summary>
    [Authored]
    public BoundEvent<string> Submitted { get; } = new();

    /// <summary>Decides whether a typed character is accepted, given the text so far, the index for the character and the character.</summary>
    public Func<string, int, char, bool>? CharacterFilter { get; set; }

    /// <summary>Whether the field has the keyboard focus.</summary>
    public bool IsFocused { get; private set; }

    /// <summary>Gives the field the keyboard focus.</summary>
    public void Focus() => Runtime.Current.Pointer.Select(Owner);

    /// <summary>Removes the keyboard focus from the field, which ends the edit.</summary>
    public void Unfocus()
    {
        if (IsFocused)
        {
            Runtime.Current.Pointer.Select(null);
        }
    }

    public override void OnSelectionChanged(bool selected)
    {
        base.OnSelectionChanged(selected);
        if (selected && IsUsable && !IsFocused)
        {
            IsFocused = true;
            textBeforeEdit = Text;
            edit.MoveTo(Text.Length, extendsSelection: false);
            ShowText();
        }
        else if (!selected)
        {
            EndEdit();
        }
    }

    private protected override void OnEnabledChanged(bool on)
    {
        base.OnEnabledChanged(on);
        if (!on && IsFocused)
        {
            EndEdit();
            Unselect();
        }
        ShowText();
    }

    private void EndEdit()
    {
        if (IsFocused)
        {
            IsFocused = false;
            ShowText();
            EditEnded.Raise(Text);
        }
    }

    private void Unselect()
    {
        if (ReferenceEquals(Runtime.Current.Pointer.Selected, Owner))
        {
            Runtime.Current.Pointer.Select(null);
        }
    }

    private void SetText(string text)
    {
        text = CharacterLimit > 0 && text.Length > CharacterLimit ? text[..CharacterLimit] : text;
        if (text == Text)
        {
            return;
        }
        edit.Replace(text);
        ShowText();
        if (!Owner.IsTemplate)
        {
            Changed.Raise(text);
        }
    }
}
