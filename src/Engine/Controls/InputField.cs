namespace Engine;

/// <summary>A field to type text into. It has the keyboard while it is the selected object.</summary>
public partial class InputField : Selectable
{
    private readonly TextEdit edit = new();
    private string textBefore = "";

    /// <summary>The typed text, whatever the field shows of it.</summary>
    [Authored]
    public string Text
    {
        get => edit.Text;
        set => Take(value);
    }

    [Authored]
    public TextKind Kind { get; set; }

    /// <summary>The most characters that can be typed; 0 for any number.</summary>
    [Authored]
    public int CharacterLimit { get; set; }

    /// <summary>Lets the text have several lines; the enter key begins a new one instead of submitting.</summary>
    [Authored]
    public bool IsMultiLine { get; set; }

    /// <summary>Tells the new text after every change.</summary>
    [Authored]
    public BoundEvent<string> Changed { get; } = new();

    /// <summary>Tells the text when the field loses the keyboard.</summary>
    [Authored]
    public BoundEvent<string> EditEnded { get; } = new();

    /// <summary>Tells the text when the enter key is struck.</summary>
    [Authored]
    public BoundEvent<string> Submitted { get; } = new();

    /// <summary>Decides on every typed character: it is given the text so far, the character's place and the character.</summary>
    public Func<string, int, char, bool>? Accepts { get; set; }

    /// <summary>Whether what is typed goes into this field.</summary>
    public bool IsFocused { get; private set; }

    /// <summary>Gives the field the keyboard.</summary>
    public void Focus() => Runtime.Current.Pointer.Select(Owner);

    /// <summary>Takes the keyboard from the field, which ends the edit.</summary>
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
            textBefore = Text;
            edit.MoveTo(Text.Length, selects: false);
            ShowText();
        }
        else if (!selected)
        {
            EndEdit();
        }
    }

    private protected override void OnSwitched(bool on)
    {
        base.OnSwitched(on);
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

    private void Take(string text)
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
