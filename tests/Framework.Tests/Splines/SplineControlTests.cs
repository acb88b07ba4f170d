/*
 * Checks an object that moves along a spline: where it stops or wraps, which way it faces, and how
 * a path is made from child objects. Add puts a mover on a path, and most tests then place it
 * directly with MoveOnSpline or SetPosOnSpline and read its transform. Only the test with child
 * nodes lets the game step, so that the mover travels by its own Speed.
 */
using Veltrix.Splines;

namespace Framework.Tests.Splines;

public sealed class SplineControlTests : IDisposable
{
    private readonly Runtime game = new(new RuntimeOptions());

    public void Dispose() => game.Dispose();

    [Theory]
    [InlineData(true, 9.5f, 1f, 0.5f, false)]
    [InlineData(true, 0.5f, -41f, 9.5f, false)]
    [InlineData(false, 9.5f, 1f, 10f, true)]
    [InlineData(false, 0.5f, -1f, 0f, true)]
    public void Movement_stops_at_the_end_of_a_path_or_continues_in_a_loop(bool looping, float start, float distance, float expected, bool isEnd)
    {
        SplineControl mover = Add(SplineTests.Straight(10));
        mover.Looping = looping;
        mover.CurrentPos = start;
        // On a straight path of length 10 along Z, the position on the path is also the Z
        // coordinate. In a loop, 9.5 + 1 = 10.5 becomes 0.5, and 0.5 - 41 = -40.5 becomes 9.5
        // after five laps are added. Without a loop the position is held at 10 or 0 and the result
        // is true.
        Assert.Equal(isEnd, mover.MoveOnSpline(distance));
        Assert.Equal(expected, mover.CurrentPos, 0.01f);
        Assert.Equal(expected, mover.transform.Position.Z, 0.1f);
    }

    [Fact]
    public void Movement_on_a_closed_path_without_length_does_not_hang()
    {
        // Both nodes lie at one point, so a lap has length 0, and adding or subtracting laps until
        // the position fits would never finish.
        SplineControl mover = Add(SplineTests.Through(looping: true, Vector3.One, Vector3.One));
        mover.Looping = true;
        Assert.False(mover.MoveOnSpline(5f));
        Assert.False(mover.MoveOnSpline(-5f));
        Assert.Equal(Vector3.One, mover.transform.Position);
    }

    [Fact]
    public void An_object_that_moves_backwards_faces_its_direction()
    {
        SplineControl mover = Add(SplineTests.Straight(10));
        mover.mSpline!.mAlignTangent = true;
        mover.SmoothMovement = false;
        // The sign of Speed decides what counts as backwards here, since SetPosOnSpline is given
        // only a position.
        mover.Speed = -1f;
        mover.SetPosOnSpline(5f);
        Assert.Equal(-1f, mover.transform.Forward.Z, 0.001f);
        mover.FlipDirOnBackward = false;
        mover.SetPosOnSpline(5f);
        Assert.Equal(1f, mover.transform.Forward.Z, 0.001f);
    }

    [Fact]
    public void Child_objects_are_the_nodes_of_a_path_that_may_itself_move()
    {
        Transform ship = new SceneObject("Ship").Transform;
        (ship.Position, ship.EulerAngles) = (new Vector3(100f, 0f, 0f), new Vector3(0f, 90f, 0f));
        Transform path = new SceneObject("Path").Transform;
        path.SetParent(ship, keepWorldPlacement: false);
        // Created out of order on purpose. Sorted by name the nodes lie at 0, 4 and 8, which gives
        // the length 8 checked below; in order of creation the path would be 4 + 8 = 12 long.
        foreach ((string name, float distance) in new[] { ("B", 4f), ("C", 8f), ("A", 0f) })
        {
            Transform node = new SceneObject(name).Transform;
            node.SetParent(path, keepWorldPlacement: false);
            node.LocalPosition = new Vector3(0f, 0f, distance);
        }
        SplineControl mover = Add(null);
        mover.transform.SetParent(ship, keepWorldPlacement: false);
        (mover.SplineObject, mover.IsLocal, mover.Speed) = (path, true, 2f);
        // 120 steps of 1/60 s are 2 s, which at speed 2 is a way of 4 units, measured in the space
        // of the ship.
        for (int i = 0; i < 120; i++)
        {
            game.Step(1f / 60f);
        }
        Assert.Equal(8f, mover.LinearLength, 0.01f);
        Assert.Equal(4f, mover.transform.LocalPosition.Z, 0.1f);

        ship.Position = new Vector3(0f, 50f, 0f);
        ship.EulerAngles = Vector3.Zero;
        // Moves by nothing, only to place the object again after the ship has moved and turned.
        // The local path now runs along the world's Z axis at height 50.
        mover.MoveOnSpline(0f);
        Assert.Equal(0f, Vector3.Distance(new Vector3(0f, 50f, mover.CurrentPos), mover.transform.Position), 0.1f);
        Assert.Equal(1f, mover.transform.Forward.Z, 0.001f);
    }

    [Fact]
    public void Nodes_of_the_same_name_keep_their_order()
    {
        // Forty nodes are enough to expose an unstable sort: Array.Sort orders short arrays by
        // insertion, which would keep equal names in order by itself.
        Transform[] nodes = [.. Enumerable.Range(0, 40).Select(static i => new SceneObject(i % 2 == 0 ? "B" : "A").Transform)];
        Transform[] sorted = [.. nodes.Where(static node => node.Name == "A"), .. nodes.Where(static node => node.Name == "B")];
        SplineControl.SortTransformsByName(nodes);
        Assert.Equal(sorted, nodes);
    }

    [Fact]
    public void Without_ground_the_object_keeps_the_height_of_the_path()
    {
        SplineControl mover = Add(SplineTests.Through(looping: false, Vector3.UnitY, new Vector3(0f, 1f, 10f)));
        mover.GroundCheck = true;
        // The scene has no collider that could serve as ground, so the check finds nothing and the
        // height of 1 from the path must remain.
        mover.SetPosOnSpline(5f);
        Assert.Equal(1f, mover.transform.Position.Y, 0.001f);
    }

    [Fact]
    public void Infinite_coordinates_become_the_largest_finite_ones()
    {
        var position = new Vector3(1f, float.NegativeInfinity, float.PositiveInfinity);
        SplineControl.ValidateVector(ref position);
        Assert.Equal(new Vector3(1f, float.MinValue, float.MaxValue), position);
    }

    /// <summary>
    /// A null path is allowed for a mover that gets its nodes from SplineObject afterwards.
    /// </summary>
    private static SplineControl Add(Spline? path)
    {
        SplineControl mover = new SceneObject("Mover").Add<SplineControl>();
        mover.SetSpline(path);
        return mover;
    }
}
