namespace Engine;

/// <summary>
/// Draws the parts of a figure that have another texture than those drawn before them. The <see cref="RigGraphic"/> creates as many
/// slices as it needs.
/// </summary>
public sealed class RigSlice : Graphic
{
    private RigGraphic? figure;
    private int run;

    public override Texture? MainTexture => figure == null ? null : figure.GetTexture(run);

    internal void SetRun(RigGraphic graphic, int number)
    {
        figure = graphic;
        run = number;
        Blend = graphic.Blend;
    }

    protected internal override void BuildMesh(GraphicMesh mesh)
    {
        if (figure != null)
        {
            figure.DrawRun(run, Element, mesh);
        }
    }
}
