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
    private bool isHidden;

    /// <summary>Shows the caret and the selection of an edit at their positions in the text, and restarts the blinking.</summary>
    public void Show(TextElement text, TextEdit edit, Color caretColor, Color newSelectionColor)
    {
        Element.Pivot = text.Element.Pivot;
        Color = caretColor;
        selectionColor = newSelectionColor;
        caret = text.GetCaret(edit.Caret);
        selection.Clear();
        int index = edit.SelectionStart;
        while (index < edit.SelectionEnd)
        {
            index = AddLine(text, index, edit.SelectionEnd);
        }
        shownAt = Runtime.Current.Time.UnscaledNow;
        isHidden = false;
        MarkChanged();
    }

    protected override void OnFrame()
    {
        bool isNowHidden = (int)((Runtime.Current.Time.UnscaledNow - shownAt) / BlinkSeconds) % 2 == 1;
        if (isNowHidden != isHidden)
        {
            isHidden = isNowHidden;
            MarkChanged();
        }
    }

    protected internal override void BuildMesh(GraphicMesh mesh)
    {
        foreach (Rect area in selection)
        {
            mesh.AddRect(area, default, selectionColor);
        }
        if (!isHidden)
        {
            mesh.AddRect(new Rect(caret.X - (Width / 2f), caret.Y, Width, caret.Height), default, Color);
        }
    }

    /// <summary>Adds the selected part of one line; returns the index where the next line begins.</summary>
    private int AddLine(TextElement text, int start, int end)
    {
        Rect first = text.GetCaret(start);
        float right = first.X;
        int index = start;
        while (index < end)
        {
            Rect next = text.GetCaret(++index);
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
