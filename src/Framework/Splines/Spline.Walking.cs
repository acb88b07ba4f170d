namespace Veltrix.Splines;

// Creates the path of a character that walks from one position to another and turns while walking.
public partial class Spline
{
    private const int PATH_NODES = 10;

    /// <summary>
    /// Creates a path between two objects at a fixed height. It leaves in the start's forward direction and turns towards the end;
    /// with <paramref name="endAlign"/> it also arrives in the end's forward direction.
    /// </summary>
    public void GeneratePath(Transform start, Transform end, float turnRadius, float minDist, bool endAlign, float moveHeight)
    {
        mLooping = false;
        mConstSpeed = true;
        if (mNodes.Length < PATH_NODES)
        {
            mNodes = new SplineNode[PATH_NODES];
        }
        Vector3 startPosition = start.Position with { Y = moveHeight };
        Vector3 endPosition = end.Position with { Y = moveHeight };
        Vector3 first = GetNextPoint(startPosition, Normalize(start.Forward with { Y = 0f }), endPosition, turnRadius);
        Vector3 second = GetNextPoint(first, first - startPosition, endPosition, turnRadius);
        Vector3 third = GetNextPoint(second, second - first, endPosition, turnRadius);
        if (endAlign)
        {
            // The last points are calculated backwards from the end.
            Vector3 eighth = endPosition - (Normalize(end.Forward with { Y = 0f }) * turnRadius);
            Vector3 seventh = GetNextPoint(eighth, eighth - endPosition, startPosition, turnRadius);
            Vector3 sixth = GetNextPoint(seventh, seventh - eighth, startPosition, turnRadius);
            Vector3 fifth = GetNextPoint(sixth, sixth - seventh, startPosition, turnRadius);
            SetPath([startPosition, first, second, third, (third + fifth) / 2f, fifth, sixth, seventh, eighth, endPosition]);
        }
        else
        {
            SetPath([startPosition, first, second, third, endPosition]);
        }
    }

    private void SetPath(ReadOnlySpan<Vector3> points)
    {
        mNumNodes = points.Length;
        for (int i = 0; i < points.Length; i++)
        {
            SetControlPoint(i, points[i], Quaternion.Identity, 0f);
        }
        RecalculateSpline();
    }

    /// <summary>
    /// Returns the next point, in a direction between the current one and that of the target. The more there is to turn, the longer
    /// the step.
    /// </summary>
    private static Vector3 GetNextPoint(Vector3 position, Vector3 heading, Vector3 target, float radius)
    {
        Vector3 targetDirection = Normalize(target - position);
        heading = Normalize(heading);
        Vector3 newDirection = heading + targetDirection;
        if (newDirection.Length() < 1e-5f)
        {
            // The target is exactly behind: turn to one side.
            newDirection = heading + (0.1f * Vector3.Cross(targetDirection, Vector3.UnitY));
        }
        float alignment = (Vector3.Dot(heading, targetDirection) + 1f) / 2f;
        return position + (Normalize(newDirection) * radius * (0.3f + (0.7f * (1f - alignment))));
    }

    private static Vector3 Normalize(Vector3 direction) => direction.Length() is > 1e-5f and var length ? direction / length : Vector3.Zero;
}
