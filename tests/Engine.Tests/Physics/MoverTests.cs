/*
 * Drives a CapsuleMover through small scenes of boxes and triangles and compares where it ends
 * with positions worked out from their sizes. The constructor gives each test a fresh figure on a
 * floor; the test adds obstacles and mostly moves the figure with Walk, which applies gravity and
 * calls Move once per frame. Walk keeps the fall speed in verticalSpeed from one call to the next
 * and takes its step from frameSeconds, so a test that changes the frame rate does so before it
 * walks. Some tests call Move directly to check one large or special movement.
 */
namespace Engine.Tests.Physics;

/// <summary>Tests a figure of 1.8 m on an obstacle course, moved as a game does it: 60 frames a second, and its fall ends on the ground.</summary>
public sealed class MoverTests : IDisposable
{
    /// <summary>
    /// Stands before the mover because initializers run in textual order, and World.Add is static
    /// and takes no world: the game has to exist by then.
    /// </summary>
    private readonly World world = new();
    private readonly CapsuleMover mover = World.Add<CapsuleMover>("Figure");
    private float frameSeconds = 1f / 60f;
    private float verticalSpeed;

    public MoverTests()
    {
        mover.Height = 1.8f;
        mover.Radius = 0.4f;
        // Half the height, so the transform lies at the feet, and on level ground Position.Y is
        // the height of that ground. The floor's top is at -0.5 + 0.5 = 0.
        mover.Center = new Vector3(0f, 0.9f, 0f);
        World.AddBox("Floor", new Vector3(0f, -0.5f, 0f), new Vector3(200f, 1f, 200f));
    }

    private Vector3 Position => mover.Transform.Position;

    public void Dispose() => world.Dispose();

    [Theory]
    [InlineData(false, 60)]
    [InlineData(true, 60)]
    [InlineData(true, 10)]
    [InlineData(true, 200)]
    public void A_figure_walks_over_a_hill_and_stands_still_on_its_slope(bool isOfTriangles, int framesPerSecond)
    {
        frameSeconds = 1f / framesPerSecond;
        float rise = MathF.Tan(float.DegreesToRadians(40f));
        Vector3 top = new(0f, rise * 10f, 12f);
        if (isOfTriangles)
        {
            Vector3 side = new(3f, 0f, 0f);
            Vector3 foot = new(0f, 0f, 2f);
            Vector3 end = new(0f, 0f, 22f);
            World.AddTriangles(
                "Ridge",
                foot - side, top - side, top + side,
                foot - side, top + side, foot + side,
                top - side, end - side, end + side,
                top - side, end + side, top + side);
        }
        else
        {
            // Each side covers 10 m of ground, which makes about 13.05 m along a slope of 40
            // degrees.
            float length = 10f / MathF.Cos(float.DegreesToRadians(40f));
            // Lowering a tilted box by half its thickness divided by the cosine, about 0.65 m,
            // brings its upper face to where the triangles of the other case lie, so both cases
            // share the expected numbers.
            Vector3 down = new(0f, -0.5f / MathF.Cos(float.DegreesToRadians(40f)), 0f);
            World.AddBox("Up", new Vector3(0f, rise * 5f, 7f) + down, new Vector3(6f, 1f, length), new Vector3(-40f, 0f, 0f));
            World.AddBox("Down", new Vector3(0f, rise * 5f, 17f) + down, new Vector3(6f, 1f, length), new Vector3(40f, 0f, 0f));
        }
        Walk(new Vector3(0f, 0f, 4f), 2f);
        Assert.Equal(8f, Position.Z, 0.1f);
        // At z = 8 the figure is 6 m past the foot of the hill, where the slope is about 5.03 m
        // high. Its round end touches the slope beside its lowest point, which hangs 0.4 * (1 /
        // cos 40° - 1), about 0.12 m, above the surface; the tolerance covers that.
        Assert.Equal(rise * 6f, Position.Y, 0.2f);
        AssertStandsStill();
        // Another 16 m lead from z = 8 over the top at 12 to 24, past the end of the hill at 22.
        Walk(new Vector3(0f, 0f, 4f), 4f);
        Assert.Equal(24f, Position.Z, 0.2f);
        Assert.Equal(0f, Position.Y, 0.001f);
    }

    [Theory]
    [InlineData(60)]
    [InlineData(10)]
    [InlineData(200)]
    public void A_figure_climbs_stairs_and_falls_off_their_end(int framesPerSecond)
    {
        frameSeconds = 1f / framesPerSecond;
        for (int i = 0; i < 10; i++)
        {
            // Step i begins at z = 2 + 0.5 * i and its top is at 0.25 * (i + 1), so the stairs end
            // at z = 7 with a height of 2.5. At z = 6 the step with its top at 2.25 begins.
            World.AddBox("Step", new Vector3(0f, 0.125f * (i + 1), 2.25f + (i * 0.5f)), new Vector3(4f, 0.25f * (i + 1), 0.5f));
        }
        Walk(new Vector3(0f, 0f, 3f), 2f);
        Assert.Equal(6f, Position.Z, 0.3f);
        Assert.Equal(2.25f, Position.Y, 0.3f);
        AssertStandsStill();
        Walk(new Vector3(0f, 0f, 3f), 0.8f);
        // The walk leads 2.4 m on, past the end at z = 7, and stops while the figure is still in
        // the air: below the last step but not yet on the floor.
        Assert.InRange(Position.Y, 0.1f, 2.3f);
        Walk(Vector3.Zero, 1f);
        Assert.Equal(0f, Position.Y, 0.001f);
    }

    [Fact]
    public void High_steps_and_steep_slopes_stop_a_figure()
    {
        World.AddBox("Wall", new Vector3(0f, 0.25f, 3f), new Vector3(20f, 0.5f, 1f));
        World.AddBox("Bank", new Vector3(0f, 0f, -3f), new Vector3(20f, 10f, 1f), new Vector3(30f, 0f, 0f));
        Sides sides = Walk(new Vector3(1f, 0f, 3f), 2f);
        Assert.Equal(Sides.Around | Sides.Below, sides);
        // The wall's face is at z = 2.5, and the radius of 0.4 keeps the figure at 2.1. The
        // sideways part of the speed isn't lost: 1 m/s for 2 s gives x = 2. A height of 0.5 isn't
        // climbed, unlike the stairs of 0.25.
        Assert.Equal(new Vector3(2f, 0f, 2.1f), Position, Near);
        Walk(new Vector3(0f, 0f, -3f), 3f);
        Assert.Equal(0f, Position.Y, 0.02f);
        AssertStandsStill();
    }

    [Fact]
    public void A_thin_branch_at_chest_height_stops_a_figure()
    {
        World.AddBox("Branch", new Vector3(0f, 1f, 3f), new Vector3(4f, 0.1f, 0.1f));
        Walk(new Vector3(0f, 0f, 3f), 2f);
        // The branch begins at z = 2.95, less the radius of 0.4. It spans heights from 0.95 to
        // 1.05, beside the straight part of the capsule, so there is no round end to slide along.
        Assert.Equal(new Vector3(0f, 0f, 2.55f), Position, Near);
    }

    [Theory]
    [InlineData(90f)]
    [InlineData(50f)]
    public void A_figure_stops_in_a_corner(float angle)
    {
        // Two walls that meet in front of the figure.
        Vector3 corner = new(0f, 1f, 6f);
        foreach (float side in new[] { -1f, 1f })
        {
            float wallAngle = side * angle / 2f;
            Vector3 along = Vector3.Transform(-Vector3.UnitZ, Rotations.FromEuler(0f, -wallAngle, 0f));
            Vector3 outwards = Vector3.Cross(along, Vector3.UnitY) * side;
            // The inner face passes through the corner. Each wall is 12 m long but its middle is
            // only 5 m from the corner, so it reaches 1 m beyond it and the two overlap without a
            // gap.
            World.AddBox("Wall", corner + (along * 5f) + (outwards * 0.5f), new Vector3(1f, 4f, 12f), new Vector3(0f, -wallAngle, 0f));
        }
        Walk(new Vector3(0.5f, 0f, 4f), 3f);
        Vector3 stop = Position;
        // A circle of radius 0.4 fits into the corner at 0.4 / sin(angle / 2) from its tip: z is
        // about 5.43 for 90 degrees and 5.05 for 50.
        Assert.InRange(stop.Z, 4f, 6f - 0.39f);
        // Pushing on for as long again must neither squeeze the figure through nor make it creep
        // or climb.
        Walk(new Vector3(0.5f, 0f, 4f), 3f);
        Assert.Equal(stop, Position, Near);
        Assert.Equal(0f, Position.Y, 0.001f);
    }

    [Fact]
    public void A_figure_never_passes_through_ceilings_or_thin_ground()
    {
        World.AddBox("Ceiling", new Vector3(0f, 2.5f, 0f), new Vector3(4f, 0.01f, 4f));
        // Without the ceiling, 12 frames at this speed would lift the figure by about 0.85 m. Its
        // head meets the underside at 2.495, which leaves 0.695 for the feet.
        verticalSpeed = 6f;
        Assert.True((Walk(Vector3.Zero, 0.2f) & Sides.Above) != 0);
        Assert.InRange(Position.Y, 0f, 0.7f);
        // Cross(b - a, c - a) points down for this triangle but up for those of the ridge and the
        // hills, so ground has to hold with either winding.
        World.AddTriangles("Sheet", new Vector3(8f, 20f, -2f), new Vector3(12f, 20f, -2f), new Vector3(10f, 20f, 3f));
        mover.Transform.Position = new Vector3(10f, 60f, 0f);
        // One move would end at y = 5, far below a sheet without thickness, so comparing only the
        // start and end positions for overlap would miss it.
        Assert.Equal(Sides.Below, mover.Move(new Vector3(0f, -55f, 0f)));
        Assert.Equal(20f, Position.Y, 0.001f);
    }

    [Fact]
    public void Contacts_are_reported_before_the_move_ends()
    {
        BoxCollider crate = World.AddBox("Crate", new Vector3(0f, 0.5f, 1.5f), Vector3.One);
        Body body = crate.Owner.Add<Body>();
        Rider rider = mover.Owner.Add<Rider>();
        world.Game.Advance(frameSeconds);
        mover.Move(new Vector3(0f, -0.01f, 1f));
        // Names are sorted because the order of contacts isn't part of the test, but each collider
        // must be reported exactly once.
        Assert.Equal(["Crate", "Floor"], rider.Contacts.Select(static c => c.Collider.Name).Order());
        MoverContact crateContact = rider.Contacts.Single(c => c.Collider == crate);
        Assert.Equal(-Vector3.UnitZ, crateContact.Normal, Near);
        Assert.Equal((body, 1f), (crateContact.Body, MathF.Round(crateContact.Direction.Length(), 4)));
        // Rider changes the parent from within the callback, while Move is still running. The end
        // position must be right all the same: the crate's face at z = 1 less the radius of 0.4.
        Assert.Equal(crate.Transform, mover.Transform.Parent);
        Assert.Equal(new Vector3(0f, 0f, 0.6f), Position, Near);
    }

    [Fact]
    public void Rays_miss_a_disabled_mover_but_it_can_still_move()
    {
        mover.Transform.Position = new Vector3(0f, 5f, 0f);
        Assert.True(world.Game.Colliders.CastDown(new Vector3(0f, 10f, 0f), out RayHit hit));
        // The top of the figure: 5 + 1.8.
        Assert.Equal(6.8f, hit.Point.Y, 0.001f);
        mover.Enabled = false;
        Assert.True(world.Game.Colliders.CastDown(new Vector3(0f, 10f, 0f), out hit));
        Assert.Equal(0f, hit.Point.Y, 0.001f);
        Assert.Equal(Sides.Below, mover.Move(new Vector3(0f, -20f, 0f)));
        Assert.Equal(0f, Position.Y, 0.001f);
    }

    [Fact]
    public void Movements_that_are_not_finite_are_ignored()
    {
        Assert.Equal(Sides.None, mover.Move(new Vector3(0f, float.NaN, 0f)));
        Assert.Equal(Sides.None, mover.Move(new Vector3(float.PositiveInfinity, 0f, 0f)));
        Assert.Equal(Vector3.Zero, Position);
        // Two bad movements leave a single log entry, so the message isn't repeated.
        Assert.Single(world.Log);
    }

    [Fact]
    public void A_figure_is_pushed_out_of_objects_that_move_into_it()
    {
        BoxCollider lift = World.AddBox("Lift", new Vector3(0f, -0.3f, 0f), new Vector3(2f, 1f, 2f));
        for (int i = 0; i < 60; i++)
        {
            // The lift's top starts at 0.2, already inside the figure, and rises 60 * 0.02 = 1.2
            // to 1.4. It moves before each step, so every step begins with an overlap to resolve.
            lift.Transform.Position += new Vector3(0f, 0.02f, 0f);
            Walk(Vector3.Zero, frameSeconds);
        }
        Assert.Equal(1.4f, Position.Y, 0.001f);
        World.AddBox("Bulldozer", new Vector3(0f, 2f, 0.5f), Vector3.One);
        Walk(Vector3.Zero, frameSeconds);
        // The block reaches from z = 0 to 1, so a single frame has to push the figure back by its
        // whole radius.
        Assert.Equal(-0.4f, Position.Z, 0.001f);
    }

    /// <summary>Hills of all slopes with blocks on them: a figure that runs and jumps around stays above the ground and doesn't get stuck.</summary>
    [Fact]
    public void A_figure_never_falls_through_hills()
    {
        const int Side = 40;
        // The fixed seed makes hills, blocks and runs the same each time.
        Random random = new(3);
        Vector3[] grid = new Vector3[Side * Side];
        for (int i = 0; i < grid.Length; i++)
        {
            grid[i] = new Vector3(i % Side, 4f + (3f * MathF.Sin(i % Side / 2f) * MathF.Cos(i / Side / 3f)) + random.NextSingle(), i / Side);
        }
        List<Vector3> corners = [];
        for (int i = 0; i < grid.Length - Side; i++)
        {
            // The last point of a row has no neighbour to its right, and the loop leaves out the
            // last row, so each remaining point starts one square of two triangles.
            if (i % Side < Side - 1)
            {
                corners.AddRange([grid[i], grid[i + Side], grid[i + 1], grid[i + 1], grid[i + Side], grid[i + Side + 1]]);
            }
        }
        MeshCollider hills = World.AddTriangles("Hills", [.. corners]);
        // Lets the ray below see the hills alone, not the blocks, the fences or the figure.
        hills.Owner.Layer = 3;
        for (int i = 0; i < 60; i++)
        {
            Vector3 blockPosition = new(Side * random.NextSingle(), 3f + (5f * random.NextSingle()), Side * random.NextSingle());
            World.AddBox(
                "Block",
                blockPosition,
                new Vector3(0.3f) + (2f * new Vector3(random.NextSingle(), random.NextSingle(), random.NextSingle())),
                new Vector3(0f, 90f * random.NextSingle(), 0f));
        }
        foreach (float x in new[] { 0f, Side - 1f })
        {
            // Walls along all four edges keep the figure from running off the grid, where the ray
            // would find no hill.
            World.AddBox("Fence", new Vector3(x, 10f, Side / 2f), new Vector3(1f, 40f, Side + 2f));
            World.AddBox("Fence", new Vector3(Side / 2f, 10f, x), new Vector3(Side + 2f, 40f, 1f));
        }
        mover.Transform.Position = new Vector3(20f, 12f, 20f);
        HashSet<(int, int)> visited = [];
        for (int i = 0; i < 600; i++)
        {
            var speed = new Vector3(12f * (random.NextSingle() - 0.5f), 0f, 12f * (random.NextSingle() - 0.5f));
            verticalSpeed = random.Next(3) == 0 ? 7f : verticalSpeed;
            for (int n = 0; n < 60; n++)
            {
                Walk(speed, frameSeconds);
                bool isAbove = world.Game.Colliders.CastDown(Position + (0.9f * Vector3.UnitY), out RayHit ground, layers: 1 << 3);
                // The ray starts 0.9 above the feet, so a distance over 0.8 allows them to be at
                // most 0.1 below the surface.
                Assert.True(isAbove && ground.Distance > 0.8f, $"It lies at {Position}, the ground at {ground.Point.Y}.");
            }
            // Cells are 4 m wide, which makes 10 by 10. Reaching at least 40 of them shows that
            // the figure didn't get stuck.
            visited.Add(((int)Position.X / 4, (int)Position.Z / 4));
        }
        Assert.InRange(visited.Count, 40, 100);
    }

    [Fact]
    public void Objects_push_a_figure_unless_they_are_on_pushless_layers()
    {
        Collider fox = World.AddBox("Fox", new Vector3(1.5f, 0.5f, 0f), Vector3.One);
        fox.Owner.Layer = 3;
        mover.PushlessLayers = 1 << 3;
        Walk(new Vector3(4f, 0f, 0f), 1f);
        // The layer only stops the pushing: the fox still blocks a walking figure, at its side x =
        // 1 less the radius of 0.4.
        Assert.Equal(0.6f, Position.X, 0.02f);
        fox.Transform.Position -= new Vector3(0.3f, 0f, 0f);
        Walk(Vector3.Zero, 0.5f);
        // The fox's side is now at 0.7 and overlaps the figure by 0.3, which must leave it in
        // place until the layer is cleared.
        Assert.Equal(0.6f, Position.X, 0.02f);
        mover.PushlessLayers = 0;
        Walk(Vector3.Zero, 0.5f);
        Assert.Equal(0.3f, Position.X, 0.02f);
    }

    private static bool Near(Vector3 a, Vector3 b) => Vector3.Distance(a, b) < 0.01f;

    /// <summary>
    /// Moves the figure frame by frame under gravity and returns all sides touched in any of the
    /// frames. Seconds are rounded to whole frames, so passing frameSeconds makes exactly one step.
    /// </summary>
    private Sides Walk(Vector3 speed, float seconds)
    {
        Sides allSides = Sides.None;
        for (int i = 0; i < MathF.Round(seconds / frameSeconds); i++)
        {
            verticalSpeed -= 16f * frameSeconds;
            Sides touched = mover.Move((speed + new Vector3(0f, verticalSpeed, 0f)) * frameSeconds);
            // Landing ends the fall; otherwise speed would build up on the ground and the figure
            // would shoot down from the next edge. A rising speed is kept, or touching the ground
            // in its first frame would cancel a jump.
            verticalSpeed = (touched & Sides.Below) != 0 && verticalSpeed < 0f ? 0f : verticalSpeed;
            allSides |= touched;
        }
        return allSides;
    }

    /// <summary>Checks that the figure doesn't move by a millimetre in ten seconds, and always stands on the ground.</summary>
    private void AssertStandsStill()
    {
        // Lets the figure settle before its position is taken.
        Walk(Vector3.Zero, 0.5f);
        Vector3 startPosition = Position;
        // 600 frames are ten seconds at 60 frames a second, but a minute at 10 and three seconds
        // at 200.
        for (int i = 0; i < 600; i++)
        {
            Assert.True((Walk(Vector3.Zero, frameSeconds) & Sides.Below) != 0);
        }
        Assert.True(Vector3.Distance(startPosition, Position) < 0.001f, $"It went from {startPosition} to {Position}.");
    }

    private sealed class Rider : Component, IMoverHandler
    {
        public List<MoverContact> Contacts { get; } = [];

        public void OnMoverContact(in MoverContact contact)
        {
            Contacts.Add(contact);
            if (contact.Collider.Name == "Crate")
            {
                Transform.SetParent(contact.Collider.Transform);
            }
        }
    }
}
