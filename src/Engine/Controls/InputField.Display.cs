namespace Engine;

public partial class InputField : IBeforeDragHandler, IDragHandler
{
    private const char HiddenMark = '•';

    private TextElement? display;
    private InputCaret? caret;
    private float scrolled;

    /// <summary>Shows the text. It lies below an element with a <see cref="ClipMask"/> where a long line is to be scrolled.</summary>
    [Authored]
    public TextElement? Display
    {
        get => display;
        set
        {
            display = value;
            ShowText();
        }
    }

    /// <summary>Shown while there is no text.</summary>
    [Authored]
    public Graphic? Placeholder { get; set; }

    [Authored]
    public Color CaretColor { get; set; } = new(0.2f, 0.13f, 0.08f);

    [Authored]
    public Color SelectionColor { get; set; } = new(1f, 0.75f, 0.2f, 0.5f);

    public virtual void OnBeforeDrag(PointerEvent pointer)
    {
        if (IsFocused && pointer.Button == 0)
        {
            pointer.UsesDragThreshold = false;
            bool extends = Runtime.Current.Input.IsHeld(KeyCode.LeftShift) || Runtime.Current.Input.IsHeld(KeyCode.RightShift);
            PutCaret(pointer, extends);
            if (pointer.ClickCount > 1)
            {
                edit.SelectAll();
                ShowText();
            }
        }
    }

    public virtual void OnDrag(PointerEvent pointer)
    {
        if (IsFocused && pointer.Button == 0)
        {
            PutCaret(pointer, selects: true);
        }
    }

    private void PutCaret(PointerEvent pointer, bool selects)
    {
        if (display != null)
        {
            edit.MoveTo(display.IndexAt(ScreenPlaces.ToLocal(display.Element, pointer.Position)), selects);
            ShowText();
        }
    }

    private int PlaceInNextLine(int linesDown) =>
        display == null ? edit.Caret : display.IndexInOtherLine(edit.Caret, linesDown);

    private void ShowText()
    {
        if (Owner is null || Owner.IsTemplate)
        {
            return;
        }
        if (Placeholder != null)
        {
            Placeholder.Enabled = Text.Length == 0;
        }
        if (display == null)
        {
            return;
        }
        display.HasTags = false;
        display.Wraps = IsMultiLine;
        display.Text = Kind.IsHidden() ? new string(HiddenMark, Text.Length) : Text;
        if (IsFocused)
        {
            ShowCaret(display);
        }
        else if (caret != null)
        {
            caret.Enabled = false;
        }
        Scroll(display);
    }

    private void ShowCaret(TextElement text)
    {
        if (caret == null)
        {
            SceneObject mark = SceneObject.NewElement("Caret", text.Transform);
            mark.Element!.Stretch();
            caret = mark.Add<InputCaret>();
        }
        caret.Enabled = true;
        caret.Show(text, edit, CaretColor, SelectionColor);
    }

    /// <summary>Moves a line that is longer than the field so that the caret is seen, and back to its begin after the edit.</summary>
    private void Scroll(TextElement text)
    {
        float wanted = 0f;
        if (IsFocused && !IsMultiLine && text.PreferredWidth > text.Element.Size.X)
        {
            Rect room = text.Element.LocalRect;
            float at = text.CaretAt(edit.Caret).X;
            wanted = Math.Clamp(scrolled, at - room.Right, Math.Max(at - room.Right, at - room.X));
        }
        if (wanted != scrolled)
        {
            text.Element.AnchoredPosition += new Vector2(scrolled - wanted, 0f);
            scrolled = wanted;
        }
    }
}
