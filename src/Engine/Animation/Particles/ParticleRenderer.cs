namespace Engine;

/// <summary>
/// Draws a <see cref="ParticleEmitter"/> in the world. The emitter adds this component to its object, unless the content has added
/// it, for instance to set the drawing order.
/// </summary>
public sealed class ParticleRenderer : WorldRenderer
{
    private readonly List<int> triangleIndices = [];

    public override Bounds Bounds => Emitter is { Count: > 0 } ? Emitter.Bounds : new Bounds(Transform.Position, Transform.Position);

    internal ParticleEmitter? Emitter { get; set; }

    internal override bool IsVisibleIn(in ViewVolume view) => Emitter is { Count: > 0 };

    internal override void DrawTransparent(DrawPass pass, float pixelsPerUnit)
    {
        for (int i = triangleIndices.Count / 6; i < Emitter!.Count; i++)
        {
            int first = i * 4;
            triangleIndices.AddRange([first, first + 1, first + 2, first, first + 2, first + 3]);
        }
        Emitter.Draw(pass, System.Runtime.InteropServices.CollectionsMarshal.AsSpan(triangleIndices)[..(Emitter.Count * 6)], Color);
    }
}
