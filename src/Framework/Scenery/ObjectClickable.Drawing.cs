/*
 * Draws debug lines for a clickable object: three yellow rings for its range and a small red cube
 * at the position to walk to. DrawRange creates the lines when there are none and recomputes their
 * points on each call, so they follow the object. The lines are scene objects of their own, which
 * RemoveLines must destroy.
 */
using System.Linq;

namespace Veltrix.Scenery;

// Debug lines that show the range of the object and the position to walk to.
public partial class ObjectClickable
{
    private const int RING_CORNERS = 32;
    private const float LINE_WIDTH = 0.03f;
    private const float MARK_SIZE = 0.2f;

    /// <summary>A path along all edges of a cube. Each digit is a corner, with one bit for each axis.</summary>
    private const string CUBE_PATH = "0132376754620451";

    /// <summary>
    /// Either empty or four lines: the rings for axes 0 to 2, then the cube at index 3.
    /// </summary>
    private readonly List<LineRenderer> mLines = [];

    private void DrawRange()
    {
        if (mLines.Count == 0)
        {
            for (int i = 0; i < 4; i++)
            {
                LineRenderer line = new SceneObject("Range").Add<LineRenderer>();
                line.StartWidth = line.EndWidth = LINE_WIDTH;
                line.StartColor = line.EndColor = i < 3 ? Color.Yellow : Color.Red;
                mLines.Add(line);
            }
        }
        Vector3 center = transform.Position + Vector3.Transform(_RangeOffset, transform.Rotation);
        for (int axis = 0; axis < 3; axis++)
        {
            // One point more than there are corners, so that the last one, at a full turn, closes
            // the ring.
            IEnumerable<Vector3> ring = Enumerable.Range(0, RING_CORNERS + 1)
                .Select(i => center + (_Range * GetRingPoint(axis, MathF.Tau * i / RING_CORNERS)));
            SetPoints(mLines[axis], _Range == 0f ? [] : ring);
        }
        Vector3 markPosition = transform.Position + Vector3.Transform(_Offset, transform.Rotation);
        // The low three bits of a digit's character code equal the digit, so no conversion is
        // needed. Corner 6 gives (0, 1, 1), which is centred to (-0.5, 0.5, 0.5) and scaled to
        // (-0.1, 0.1, 0.1).
        IEnumerable<Vector3> cube = CUBE_PATH
            .Select(static corner => new Vector3(corner & 1, (corner >> 1) & 1, (corner >> 2) & 1) - new Vector3(0.5f))
            .Select(corner => markPosition + (MARK_SIZE * corner));
        SetPoints(mLines[3], _Offset == Vector3.Zero ? [] : cube);
    }

    private void RemoveLines()
    {
        mLines.ForEach(static line => Destroy(line.Owner));
        mLines.Clear();
    }

    private static void SetPoints(LineRenderer line, IEnumerable<Vector3> points)
    {
        line.Points.Clear();
        line.Points.AddRange(points);
    }

    private static Vector3 GetRingPoint(int axis, float angle)
    {
        (float sine, float cosine) = MathF.SinCos(angle);
        return axis switch
        {
            0 => new Vector3(0f, sine, cosine),
            1 => new Vector3(cosine, 0f, sine),
            _ => new Vector3(sine, cosine, 0f),
        };
    }
}
