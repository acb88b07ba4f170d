/*
 * Shows the state of the edit and turns pointer input into caret moves. The pointer handlers
 * change the edit through MoveCaret, and ShowText then brings the placeholder, the text, the caret
 * and the scroll position in line with it. Code that changes the edit must call ShowText
 * afterwards, because nothing here watches the edit. ShowText sets the display's text first, since
 * the caret and the scrolling are measured on it.
 */
namespace Engine;

public partial class InputField : IBeforeDragHandler, IDragHandler
{
    private const char MaskCharacter = '•';

    private TextElement? display;
    private InputCaret? caret;
    private float scrollOffset;

    /// <summary>The element that shows the text. To let long lines scroll, put it below an element with a <see cref="ClipMask"/>.</summary>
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

    /// <summary>The graphic that is shown while the field is empty.</summary>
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
            bool extendsSelection = Runtime.Current.Input.IsHeld(KeyCode.LeftShift) || Runtime.Current.Input.IsHeld(KeyCode.RightShift);
            MoveCaret(pointer, extendsSelection);
            if (pointer.ClickCount > 1)
            {
                // This must follow MoveCaret, which would otherwise replace the full selection
                // with a caret position.
                edit.SelectAll();
                ShowText();
            }
        }
    }

    public virtual void OnDrag(PointerEvent pointer)
    {
        if (IsFocused && pointer.Button == 0)
        {
            MoveCaret(pointer, extendsSelection: true);
        }
    }

    private void MoveCaret(PointerEvent pointer, bool extendsSelection)
    {
        if (display != null)
        {
            edit.MoveTo(display.GetIndexAt(ScreenCoordinates.ToLocal(display.Element, pointer.Position)), extendsSelection);
            ShowText();
        }
    }

    /// <summary>
    /// Lines exist only in the display's layout, so without a display the caret stays where it is.
    /// </summary>
    private int IndexInOtherLine(int linesDown) =>
        display == null ? edit.Caret : display.GetIndexInOtherLine(edit.Caret, linesDown);

    private void ShowText()
    {
        // The Display setter also leads here, possibly before the field has an owner.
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
        // One mask character stands for each UTF-16 unit, so that an index in the edit is also
        // valid in the display.
        display.Text = Kind.IsHidden() ? new string(MaskCharacter, Text.Length) : Text;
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
            // The caret is a child of the text, so it moves along when Scroll shifts the text.
            SceneObject caretObject = SceneObject.NewElement("Caret", text.Transform);
            caretObject.Element!.Stretch();
            caret = caretObject.Add<InputCaret>();
        }
        caret.Enabled = true;
        caret.Show(text, edit, CaretColor, SelectionColor);
    }

    /// <summary>Scrolls a line that is longer than the field so that the caret is visible, and back to its start when the edit ends.</summary>
    private void Scroll(TextElement text)
    {
        float newOffset = 0f;
        if (IsFocused && !IsMultiLine && text.PreferredWidth > text.Element.Size.X)
        {
            Rect area = text.Element.LocalRect;
            float caretX = text.GetCaret(edit.Caret).X;
            // Keeps the old offset if the caret stays visible with it. With an area from 0 to 100,
            // a caret at 130 changes offset 0 to 30; moving it back to 20 changes 30 to 20.
            newOffset = Math.Clamp(scrollOffset, caretX - area.Right, Math.Max(caretX - area.Right, caretX - area.X));
        }
        if (newOffset != scrollOffset)
        {
            // Moving by the difference keeps the authored position: offset 0 restores it.
            text.Element.AnchoredPosition += new Vector2(scrollOffset - newOffset, 0f);
            scrollOffset = newOffset;
        }
    }
}
