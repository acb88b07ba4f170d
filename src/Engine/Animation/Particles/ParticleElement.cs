namespace Engine;

/// <summary>Draws a <see cref="ParticleEmitter"/> on a canvas. The emitter itself adds this component to its object.</summary>
public sealed class ParticleElement : Graphic
{
    public override Texture? MainTexture => Emitter?.Texture;

    internal ParticleEmitter? Emitter { get; set; }

    protected internal override void BuildMesh(GraphicMesh mesh) => Emitter?.BuildMesh(mesh, Color);
}
