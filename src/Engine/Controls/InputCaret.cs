namespace Engine;

/// <summary>Draws the blinking caret and the selection of an input field over its text.</summary>
internal sealed class InputCaret : Graphic
{
    private const float BlinkSeconds = 0.5f;
    private const float Width = 4f;

    private readonly List<Rect> selection = [];
    private Rect caret;
    private Color selectionColor;
    private float shownAt;
    private bool isOff;

    /// <summary>Takes the places of the edit from the text; the caret begins to blink anew.</summary>
    public void Show(TextElement text, TextEdit edit, Color caretColor, Color newSelectionColor)
    {
        Element.Pivot = text.Element.Pivot;
        Color = caretColor;
        selectionColor = newSelectionColor;
        caret = text.CaretAt(edit.Caret);
        selection.Clear();
        int index = edit.SelectionStart;
        while (index < edit.SelectionEnd)
        {
            index = AddLine(text, index, edit.SelectionEnd);
        }
        shownAt = Runtime.Current.Time.UnscaledNow;
        isOff = false;
        MarkChanged();
    }

    protected override void OnFrame()
    {
        bool off = (int)((Runtime.Current.Time.UnscaledNow - shownAt) / BlinkSeconds) % 2 == 1;
        if (off != isOff)
        {
            isOff = off;
            MarkChanged();
        }
    }

    protected internal override void BuildMesh(GraphicMesh mesh)
    {
        foreach (Rect area in selection)
        {
            mesh.AddRect(area, default, selectionColor);
        }
        if (!isOff)
        {
            mesh.AddRect(new Rect(caret.X - (Width / 2f), caret.Y, Width, caret.Height), default, Color);
        }
    }

    /// <summary>Adds the part of the selection that lies in one line; answers where the next line begins.</summary>
    private int AddLine(TextElement text, int start, int end)
    {
        Rect first = text.CaretAt(start);
        float right = first.X;
        int index = start;
        while (index < end)
        {
            Rect next = text.CaretAt(++index);
            if (next.Y != first.Y)
            {
                break;
            }
            right = next.X;
        }
        selection.Add(new Rect(first.X, first.Y, right - first.X, first.Height));
        return index;
    }
}
