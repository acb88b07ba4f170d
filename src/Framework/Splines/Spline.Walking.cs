namespace Veltrix.Splines;

// The way of somebody who walks from one place to another and turns as one does while walking.
public partial class Spline
{
    private const int PATH_NODES = 10;

    /// <summary>
    /// Leads from one place to another at a height: away in the direction in which the start looks, turning towards the end,
    /// and with <paramref name="endAlign"/> arriving in the direction in which that looks.
    /// </summary>
    public void GeneratePath(Transform start, Transform end, float turnRadius, float minDist, bool endAlign, float moveHeight)
    {
        mLooping = false;
        mConstSpeed = true;
        if (mNodes.Length < PATH_NODES)
        {
            mNodes = new SplineNode[PATH_NODES];
        }
        Vector3 from = start.Position with { Y = moveHeight };
        Vector3 to = end.Position with { Y = moveHeight };
        Vector3 first = TurnPoint(from, Unit(start.Forward with { Y = 0f }), to, turnRadius);
        Vector3 second = TurnPoint(first, first - from, to, turnRadius);
        Vector3 third = TurnPoint(second, second - first, to, turnRadius);
        if (endAlign)
        {
            // The last steps are found as if one walked back from the end.
            Vector3 eighth = to - (Unit(end.Forward with { Y = 0f }) * turnRadius);
            Vector3 seventh = TurnPoint(eighth, eighth - to, from, turnRadius);
            Vector3 sixth = TurnPoint(seventh, seventh - eighth, from, turnRadius);
            Vector3 fifth = TurnPoint(sixth, sixth - seventh, from, turnRadius);
            SetPath([from, first, second, third, (third + fifth) / 2f, fifth, sixth, seventh, eighth, to]);
        }
        else
        {
            SetPath([from, first, second, third, to]);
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

    /// <summary>A step between the present direction and that of the target: the further one has to turn, the longer it is.</summary>
    private static Vector3 TurnPoint(Vector3 place, Vector3 heading, Vector3 target, float radius)
    {
        Vector3 wanted = Unit(target - place);
        heading = Unit(heading);
        Vector3 between = heading + wanted;
        if (between.Length() < 1e-5f)
        {
            // Exactly away from the target: to one side.
            between = heading + (0.1f * Vector3.Cross(wanted, Vector3.UnitY));
        }
        float facing = (Vector3.Dot(heading, wanted) + 1f) / 2f;
        return place + (Unit(between) * radius * (0.3f + (0.7f * (1f - facing))));
    }

    private static Vector3 Unit(Vector3 direction) => direction.Length() is > 1e-5f and var length ? direction / length : Vector3.Zero;
}
