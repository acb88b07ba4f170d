namespace Engine;

public partial class InputField
{
    public virtual void OnPointerClick(PointerEvent pointer)
    {
    }

    private void ShowText()
    {
    }

    private int PlaceInNextLine(int lines) => edit.Caret + lines - lines;
}
