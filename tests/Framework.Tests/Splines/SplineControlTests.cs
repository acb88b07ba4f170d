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
    public void An_end_is_reached_or_passed(bool looping, float from, float way, float to, bool isEnd)
    {
        SplineControl mover = Add(SplineTests.Straight(10));
        mover.Looping = looping;
        mover.CurrentPos = from;
        Assert.Equal(isEnd, mover.MoveOnSpline(way));
        Assert.Equal(to, mover.CurrentPos, 0.01f);
        Assert.Equal(to, mover.transform.Position.Z, 0.1f);
    }

    [Fact]
    public void A_closed_path_without_length_does_not_hold_the_game_up()
    {
        SplineControl mover = Add(SplineTests.Through(looping: true, Vector3.One, Vector3.One));
        mover.Looping = true;
        Assert.False(mover.MoveOnSpline(5f));
        Assert.False(mover.MoveOnSpline(-5f));
        Assert.Equal(Vector3.One, mover.transform.Position);
    }

    [Fact]
    public void Who_goes_backwards_looks_where_he_goes()
    {
        SplineControl mover = Add(SplineTests.Straight(10));
        mover.mSpline!.mAlignTangent = true;
        mover.SmoothMovement = false;
        mover.Speed = -1f;
        mover.SetPosOnSpline(5f);
        Assert.Equal(-1f, mover.transform.Forward.Z, 0.001f);
        mover.FlipDirOnBackward = false;
        mover.SetPosOnSpline(5f);
        Assert.Equal(1f, mover.transform.Forward.Z, 0.001f);
    }

    [Fact]
    public void The_children_of_an_object_are_the_nodes_also_where_all_moves_together()
    {
        Transform ship = new SceneObject("Ship").Transform;
        (ship.Position, ship.EulerAngles) = (new Vector3(100f, 0f, 0f), new Vector3(0f, 90f, 0f));
        Transform path = new SceneObject("Path").Transform;
        path.SetParent(ship, keepWorldPlacement: false);
        foreach ((string name, float way) in new[] { ("B", 4f), ("C", 8f), ("A", 0f) })
        {
            Transform node = new SceneObject(name).Transform;
            node.SetParent(path, keepWorldPlacement: false);
            node.LocalPosition = new Vector3(0f, 0f, way);
        }
        SplineControl mover = Add(null);
        mover.transform.SetParent(ship, keepWorldPlacement: false);
        (mover.SplineObject, mover.IsLocal, mover.Speed) = (path, true, 2f);
        for (int i = 0; i < 120; i++)
        {
            game.Step(1f / 60f);
        }
        Assert.Equal(8f, mover.LinearLength, 0.01f);
        Assert.Equal(4f, mover.transform.LocalPosition.Z, 0.1f);

        ship.Position = new Vector3(0f, 50f, 0f);
        ship.EulerAngles = Vector3.Zero;
        mover.MoveOnSpline(0f);
        Assert.Equal(0f, Vector3.Distance(new Vector3(0f, 50f, mover.CurrentPos), mover.transform.Position), 0.1f);
        Assert.Equal(1f, mover.transform.Forward.Z, 0.001f);
    }

    [Fact]
    public void Nodes_of_the_same_name_keep_their_order()
    {
        Transform[] nodes = [.. Enumerable.Range(0, 40).Select(static i => new SceneObject(i % 2 == 0 ? "B" : "A").Transform)];
        Transform[] sorted = [.. nodes.Where(static node => node.Name == "A"), .. nodes.Where(static node => node.Name == "B")];
        SplineControl.SortTransformsByName(nodes);
        Assert.Equal(sorted, nodes);
    }

    [Fact]
    public void Without_ground_one_keeps_the_height_of_the_path()
    {
        SplineControl mover = Add(SplineTests.Through(looping: false, Vector3.UnitY, new Vector3(0f, 1f, 10f)));
        mover.GroundCheck = true;
        mover.SetPosOnSpline(5f);
        Assert.Equal(1f, mover.transform.Position.Y, 0.001f);
    }

    [Fact]
    public void An_infinite_place_becomes_the_farthest_one()
    {
        var place = new Vector3(1f, float.NegativeInfinity, float.PositiveInfinity);
        SplineControl.ValidateVector(ref place);
        Assert.Equal(new Vector3(1f, float.MinValue, float.MaxValue), place);
    }

    private static SplineControl Add(Spline? path)
    {
        SplineControl mover = new SceneObject("Mover").Add<SplineControl>();
        mover.SetSpline(path);
        return mover;
    }
}
