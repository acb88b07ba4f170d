namespace Engine;

/// <summary>Draws a line through points, as a band that faces the camera.</summary>
public sealed class LineRenderer : BandRenderer
{
    /// <summary>The points in world coordinates, in order.</summary>
    public List<Vector3> Points { get; } = [];

    private protected override void Collect(List<BandPoint> band)
    {
        for (int i = 0; i < Points.Count; i++)
        {
            band.Add(new BandPoint(Points[i], i / (Points.Count - 1f)));
        }
    }
}
