namespace Engine;

/// <summary>Draws those parts of a figure that lie on another texture than the ones behind them; the <see cref="RigGraphic"/> makes as many as it needs.</summary>
public sealed class RigSlice : Graphic
{
    private RigGraphic? figure;
    private int run;

    public override Texture? MainTexture => figure == null ? null : figure.TextureOf(run);

    internal void Follow(RigGraphic drawn, int number)
    {
        figure = drawn;
        run = number;
        Blend = drawn.Blend;
    }

    protected internal override void BuildMesh(GraphicMesh mesh)
    {
        if (figure != null)
        {
            figure.DrawRun(run, Element, mesh);
        }
    }
}
