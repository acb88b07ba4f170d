namespace Engine;

/// <summary>Draws a <see cref="ParticleEmitter"/> in the world. The emitter adds it to its object; content that adds it itself can choose its place in the order.</summary>
public sealed class ParticleRenderer : WorldRenderer
{
    private readonly GraphicMesh mesh = new();

    public override Bounds Bounds
    {
        get
        {
            Build();
            return BoundsOf(mesh.BoundsIn(Matrix4x4.Identity), Transform.ToWorld);
        }
    }

    internal ParticleEmitter? Emitter { get; set; }

    internal override bool IsIn(in ViewVolume view) => Emitter is { Count: > 0 };

    internal override void Draw(DrawPass pass, float pixelsPerUnit)
    {
        Build();
        if (mesh.VertexCount > 0)
        {
            mesh.CopyTo(pass.Open(mesh.VertexCount, mesh.Indices, Emitter!.Texture, Emitter.Blend, null), Transform.ToWorld, 1f);
        }
    }

    private void Build()
    {
        mesh.Clear();
        if (Emitter is { Count: > 0 })
        {
            Emitter.BuildMesh(mesh, Color);
        }
    }
}
