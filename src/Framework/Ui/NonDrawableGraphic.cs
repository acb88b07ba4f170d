namespace Veltrix.Ui;

/// <summary>An invisible graphic that catches the pointer: the input area of a widget.</summary>
public class NonDrawableGraphic : Graphic
{
    public NonDrawableGraphic() => CatchesPointer = true;

    protected override void BuildMesh(GraphicMesh mesh)
    {
    }
}
