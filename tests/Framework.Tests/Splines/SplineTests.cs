/*
 * Checks the spline itself: the distances and times of its nodes, the lookup of positions by time
 * and by distance, closed paths, paths without length, and paths generated between two transforms.
 * Through builds a path at constant speed from points, and Straight uses it for an even line; the
 * other spline tests use both. Only the test of generated paths needs a running game, because it
 * works with scene objects.
 */
using Veltrix.Splines;

namespace Framework.Tests.Splines;

public sealed class SplineTests
{
    private const float OneSample = 1f / 3000f;

    [Fact]
    public void At_constant_speed_time_is_proportional_to_distance()
    {
        Spline line = Through(looping: false, Vector3.Zero, new Vector3(2f, 0f, 0f), new Vector3(10f, 0f, 0f));
        Assert.Equal(10f, line.mLinearLength, 0.01f);
        // The sections are 2 and 8 units long, so the middle node is reached after about 0.2 of
        // the time. The expected value uses its measured distance, because the curve needn't be
        // exactly as long as the straight line.
        Assert.Equal([0f, line.mNodes[1].mDistance / 10f, 1f], line.mNodes.Select(static node => node.mTime), (a, b) => Math.Abs(a - b) <= OneSample);
        Assert.Equal((0f, 0f), (line.mNodes[0].mDistance, line.mNodes[2].mTimeFactor));

        // Distances beyond the path are held at its ends, and the distance really used is
        // returned: 99 becomes 10 and -3 becomes 0.
        Assert.Equal(10f, line.GetPosQuatByDist(99f, out Vector3 end, out _), 0.01f);
        Assert.Equal(0f, line.GetPosQuatByDist(-3f, out Vector3 start, out _));
        Assert.Equal((new Vector3(10f, 0f, 0f), Vector3.Zero), (end, start));
    }

    [Fact]
    public void A_closed_path_leads_back_to_its_first_node()
    {
        Vector3[] corners = [new(-1f, 0f, -1f), new(1f, 0f, -1f), new(1f, 0f, 1f), new(-1f, 0f, 1f)];
        Spline loop = Through(looping: true, corners);
        // On a closed path the first node holds the values of the end of the lap, time 1 and the
        // full length, instead of zeros. Code that reads the start of the first section from this
        // node has to allow for that.
        Assert.Equal((1f, loop.mLinearLength), (loop.mNodes[0].mTime, loop.mNodes[0].mDistance));
        loop.mAlignTangent = true;
        for (int side = 0; side < 4; side++)
        {
            // The four sides are equally long, so their middles are at times 0.125, 0.375, 0.625
            // and 0.875.
            loop.GetPosQuatByTime((side + 0.5f) / 4f, out Vector3 middle, out Quaternion rotation);
            // Only the direction from the centre is compared, because the curve may bulge out
            // beyond the straight side. For side 0 the corners add up to (0, 0, -2), so the middle
            // must lie towards -Z, while the path runs towards +X.
            Vector3 expected = Vector3.Normalize(corners[side] + corners[(side + 1) % 4]);
            Assert.Equal(1f, Vector3.Dot(Vector3.Normalize(middle), expected), 0.001f);
            Vector3 forward = Vector3.Normalize(corners[(side + 1) % 4] - corners[side]);
            Assert.True(Vector3.Dot(Vector3.Transform(Vector3.UnitZ, rotation), forward) > 0.8f, $"The rotation on side {side} doesn't follow the path.");
        }
    }

    /// <summary>The time given for the first node doesn't matter: the node is the start of the path, or the end of the lap.</summary>
    [Theory]
    [InlineData(true, 0f, 0.25f, 0.5f, 0.75f)]
    [InlineData(false, 0.1f, 0.25f, 0.5f, 1f)]
    public void The_length_of_a_path_with_given_node_times_is_known_at_once(bool looping, params float[] times)
    {
        var square = new Spline(
            [new(5f, 0f, 5f), new(9f, 0f, 5f), new(9f, 0f, 9f), new(5f, 0f, 9f)], [], times, looping, constSpeed: false, alignTangent: false);
        float length = square.mLinearLength;
        // With straight sides of 4 units the open path is 12 long and the closed one 16; the upper
        // bounds leave room for the curve. The length is read before RecalculateSpline, which must
        // not change it afterwards.
        Assert.InRange(length, 12f, looping ? 18f : 14f);
        square.RecalculateSpline();
        Assert.Equal(length, square.mLinearLength, 0.001f);
    }

    [Theory]
    [InlineData(true)]
    [InlineData(false)]
    public void Every_position_on_a_path_without_length_is_the_same(bool looping)
    {
        var position = new Vector3(3f, 1f, 2f);
        Spline point = Through(looping, position, position, position);
        foreach (float time in new[] { 0f, 0.3f, 1f })
        {
            point.GetPosQuatByTime(time, out Vector3 byTime, out _);
            point.GetPosQuatByDist(time, out Vector3 byDistance, out _);
            // A division by the length of 0 would give coordinates that are not numbers, and these
            // would fail the comparison.
            Assert.Equal((position, position), (byTime, byDistance));
        }
    }

    /// <summary>A section between two nodes at the same position takes no time, even if it is the first.</summary>
    [Fact]
    public void Nodes_at_the_same_position_are_passed_at_once()
    {
        Spline path = Through(looping: false, Vector3.Zero, Vector3.Zero, new Vector3(4f, 0f, 0f), new Vector3(4f, 0f, 0f));
        for (int i = 0; i <= 100; i++)
        {
            path.GetPosQuatByTime(i / 100f, out Vector3 position, out _);
            // The nodes lie between 0 and 4, and the curve may overshoot by 1 on either side. Both
            // the first and the last section have no length here.
            Assert.InRange(position.X, -1f, 5f);
        }
    }

    [Theory]
    [InlineData(0f, true, "towards the end")]
    [InlineData(180f, true, "away from it")]
    [InlineData(90f, false, "to one side")]
    public void A_generated_path_fits_the_rotations_of_start_and_end(float startAngle, bool isAligned, string description)
    {
        using var game = new Runtime(new RuntimeOptions());
        Transform start = new SceneObject("Start").Transform;
        start.EulerAngles = new Vector3(0f, startAngle, 0f);
        Transform end = new SceneObject("End").Transform;
        (end.Position, end.EulerAngles) = (new Vector3(0f, 7f, 10f), new Vector3(0f, 90f, 0f));
        var walk = new Spline(0, false, false, false, false);

        walk.GeneratePath(start, end, 2f, 0f, isAligned, 1f);
        Assert.Equal(isAligned ? 10 : 5, walk.mNumNodes);
        // The end lies at height 7, but the last node has height 1, the value of the last
        // argument.
        Assert.Equal(new Vector3(0f, 1f, 10f), walk.mNodes[walk.mNumNodes - 1].mPoint);
        Assert.All(walk.mNodes, node => Assert.True(float.IsFinite(node.mPoint.Length()), description));
        if (isAligned)
        {
            // The end faces +X, so the node before the last lies 2 units behind it, at X = -2. The
            // path therefore arrives in the direction the end faces.
            Assert.Equal(0f, Vector3.Distance(new Vector3(-2f, 1f, 10f), walk.mNodes[8].mPoint), 0.001f);
        }

        walk.GenerateTangents();
        walk.GetPosQuatByTime(0f, out _, out Quaternion first);
        // The limit just below 0 also admits the start that is turned to one side without
        // alignment, where the path leaves at about a right angle. It rules out a path that sets
        // off backwards.
        Assert.True(Vector3.Dot(Vector3.Transform(Vector3.UnitZ, first), start.Forward) > -0.1f, description);
        walk.GetPosQuatByTime(1f, out _, out Quaternion last);
        // The arrival direction is checked only with alignment; without it the path may reach the
        // end from anywhere.
        Assert.True(!isAligned || Vector3.Dot(Vector3.Transform(Vector3.UnitZ, last), end.Forward) > 0.9f, description);
    }

    /// <summary>Makes a straight path forwards with a node at every unit, so that the speed is the same nearly everywhere.</summary>
    internal static Spline Straight(int length) =>
        Through(looping: false, [.. Enumerable.Range(0, length + 1).Select(static forward => new Vector3(0f, 0f, forward))]);

    /// <summary>
    /// Passes no node times, since at constant speed they follow from the distances.
    /// </summary>
    internal static Spline Through(bool looping, params Vector3[] points) => new(points, [], [], looping, constSpeed: true, alignTangent: false);
}
