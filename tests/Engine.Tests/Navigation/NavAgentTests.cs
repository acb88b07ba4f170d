/*
 * Runs a NavAgent in a simulated world, in frames of 1/60 s, and checks its path, its position and
 * its status. The constructor builds the ground and puts the agent at (-5, 0, -5). A test may add
 * links, areas or obstacles, then sets Destination and reads Status and RemainingDistance at once,
 * since they are expected to be right before a frame has run. Walk then advances frames through
 * StepFrame until the path is used up. xUnit creates a new instance for each test case, so each
 * case starts with its own World.
 */
using Engine.Tests.Physics;

namespace Engine.Tests.Navigation;

/// <summary>Tests agents on a yard of 20 x 20 m, divided by a wall with a gate. Beside it is an island of 6 x 6 m.</summary>
public sealed class NavAgentTests : IDisposable
{
    private const float FrameSeconds = 1f / 60f;

    /// <summary>
    /// The field initializer runs before the constructor body, so the world exists when the static
    /// World methods add objects.
    /// </summary>
    private readonly World world = new();
    private readonly NavAgent agent;

    public NavAgentTests()
    {
        World.AddBox("Yard", new Vector3(0f, -0.5f, 0f), new Vector3(20f, 1f, 20f));
        // This part of the wall covers x from -10 to 4 and the next one x from 6 to 10, which
        // leaves a gate 2 m wide around x = 5.
        World.AddBox("Wall", new Vector3(-3f, 1f, 0f), new Vector3(14f, 2f, 0.2f));
        World.AddBox("Wall", new Vector3(8f, 1f, 0f), new Vector3(4f, 2f, 0.2f));
        World.AddBox("Island", new Vector3(20f, -0.5f, 0f), new Vector3(6f, 1f, 6f));
        agent = World.Add<NavAgent>("Fox", new Vector3(-5f, 0f, -5f));
        // The agent reaches full speed almost at once, so the walking time can be compared with
        // length / Speed.
        agent.Acceleration = 1000f;
        agent.AngularSpeed = 300f;
    }

    private Vector3 Position => agent.Transform.Position;

    public void Dispose() => world.Dispose();

    [Fact]
    public void An_agent_walks_through_the_gate_and_keeps_its_path()
    {
        agent.Destination = new Vector3(-5f, 0f, 5f);
        Assert.Equal((PathStatus.Complete, true), (agent.Status, agent.HasPath));
        float length = agent.RemainingDistance;
        // The shortest way bends at the gate post at x = 4, which is 9 m to the side and 5 m ahead
        // on each half: 2 * sqrt(81 + 25) is about 20.6 m.
        Assert.InRange(length, 2f * MathF.Sqrt((9f * 9f) + (5f * 5f)), 24f);
        // While the agent is level with the wall, it must keep at least 0.2 m away from the gate
        // posts at 4 and 6.
        float seconds = Walk(10f, () => Assert.False(Position.Z is > -0.2f and < 0.2f && Position.X is < 4.2f or > 5.8f));
        Assert.Equal(length / agent.Speed, seconds, 0.1f);
        Assert.Equal(new Vector3(-5f, 0f, 5f), Position, Near);
        // The last leg runs from the gate to x = -5, so the agent ends up facing mostly towards
        // negative x.
        Assert.True(Vector3.Dot(agent.Transform.Forward, -Vector3.UnitX) > 0.7f);
        Assert.True(agent.HasPath);

        // Other code moves the agent away from its path.
        agent.Transform.Position = new Vector3(-5f, 0f, -5f);
        // One frame is enough to plan again from the new position; the destination is not set a
        // second time.
        StepFrame();
        Assert.InRange(agent.RemainingDistance, 20f, 24f);
    }

    [Fact]
    public void An_agent_gets_as_near_as_possible_to_an_unreachable_destination()
    {
        agent.Destination = new Vector3(20f, 0f, 1f);
        Assert.Equal(PathStatus.Partial, agent.Status);
        Walk(20f);
        // Without a link the gap from x = 10 to x = 17 can't be crossed, so the walk ends at the
        // edge of the yard that faces the island.
        Assert.Equal(new Vector3(9.75f, 0f, 0.75f), Position, static (a, b) => Vector3.Distance(a, b) < 1f);
        // A point 30 m above the ground has no ground near it, so there is no path at all, in
        // contrast to the partial path above.
        agent.Destination = new Vector3(0f, 30f, 0f);
        Assert.Equal((PathStatus.Invalid, false, 0f), (agent.Status, agent.HasPath, agent.RemainingDistance));
        agent.Destination = new Vector3(float.NaN, 0f, 0f);
        Assert.Equal(PathStatus.Invalid, agent.Status);
        StepFrame();
        agent.Destination = new Vector3(0f, 0f, 5f);
        Assert.Equal(PathStatus.Complete, agent.Status);
    }

    [Theory]
    [InlineData(true)]
    [InlineData(false)]
    public void Agents_cross_gaps_by_links(bool crossesLinks)
    {
        NavLink link = World.Add<NavLink>("Jump", new Vector3(9.5f, 0f, 2f));
        // End is relative to the link's own position: 9.5 + 8.5 gives the world point (18, 0, 2)
        // that LinkEnd is compared with below.
        link.End = new Vector3(8.5f, 0f, 0f);
        agent.CrossesLinks = crossesLinks;
        agent.Destination = new Vector3(21f, 0f, -1f);
        Assert.Equal(PathStatus.Complete, agent.Status);
        int onLink = 0;
        Walk(20f, () =>
        {
            if (agent.IsOnLink)
            {
                onLink++;
                Assert.Equal(new Vector3(18f, 0f, 2f), agent.LinkEnd, Near);
                if (!crossesLinks)
                {
                    // The test carries the agent itself here. At 0.05 m per frame, 8.5 m take
                    // about 170 frames, which lies in the range of 100 to 200 that is checked for
                    // both cases.
                    agent.Transform.Position += Vector3.Normalize(agent.LinkEnd - Position) * 0.05f;
                    if (Vector3.Distance(agent.LinkEnd, Position) < 0.1f)
                    {
                        agent.CompleteLink();
                    }
                }
            }
        });
        Assert.InRange(onLink, 100, 200);
        Assert.Equal(new Vector3(21f, 0f, -1f), Position, Near);
    }

    [Fact]
    public void A_moved_agent_continues_to_its_destination()
    {
        World.AddBox("Bridge", new Vector3(0f, 3.9f, -7f), new Vector3(16f, 0.2f, 5f));
        // The bridge has its top at y = 4, and this link leads from there down to (5, 0, -3) in
        // the yard.
        World.Add<NavLink>("Down", new Vector3(5f, 4f, -6f)).End = new Vector3(0f, -4f, 3f);
        World.Add<NavLink>("Jump", new Vector3(9.5f, 0f, 2f)).End = new Vector3(8.5f, 0f, 0f);
        var goal = new Vector3(21f, 0f, -1f);
        agent.Destination = goal;
        // Stops in mid-air, since x = 12 lies in the gap between yard and island; 600 frames are a
        // limit of 10 s.
        for (int i = 0; i < 600 && !(agent.IsOnLink && Position.X > 12f); i++)
        {
            StepFrame();
        }
        Assert.True(agent.IsOnLink);

        // The agent is moved out of the middle of a jump, and then to the floor right above.
        agent.Transform.Position = new Vector3(-5f, 0f, -7f);
        StepFrame();
        Assert.Equal((false, 0f), (agent.IsOnLink, Position.Y));
        agent.Transform.Position += new Vector3(0f, 4f, 0f);
        agent.Destination = goal;
        Assert.InRange(agent.RemainingDistance, 28f, 35f);
        Walk(1f);
        // The way down starts at x = 5, 10 m from here, so after one second the agent must still
        // be on the bridge.
        Assert.Equal(4f, Position.Y, 0.01f);

        // An invalid position must not make the agent forget its goal: once it is back in the
        // gate, it walks on without a new Destination.
        agent.Transform.Position = new Vector3(float.NaN);
        StepFrame();
        agent.Transform.Position = new Vector3(5f, 0f, 0f);
        Walk(20f);
        Assert.Equal(goal, Position, Near);
    }

    [Fact]
    public void Objects_with_invalid_positions_or_scales_are_ignored()
    {
        World.AddBox("Nowhere", new Vector3(float.NaN), Vector3.One);
        World.AddBox("Gone", new Vector3(9000f, 0f, 0f), Vector3.One).Transform.LocalScale = Vector3.Zero;
        agent.Destination = new Vector3(-5f, 0f, 5f);
        Assert.Equal(PathStatus.Complete, agent.Status);
        Assert.Empty(world.Log);
    }

    [Fact]
    public void Agents_stay_out_of_areas_that_they_may_not_enter()
    {
        World.Add<NavArea>("Gate", new Vector3(5f, 0f, 0f)).Size = new Vector3(4f, 4f, 2f);
        // Both volumes cover the same part of the gate. The path stays complete until the agent's
        // mask leaves out Mud.
        NavArea mud = World.Add<NavArea>("Gate", new Vector3(5f, 0f, 0f));
        mud.Size = new Vector3(4f, 4f, 2f);
        mud.Area = "Mud";
        Assert.Equal((1, -1), (NavGround.GetAreaIndex("Mud"), NavGround.GetAreaIndex("Lava")));
        agent.Destination = new Vector3(-5f, 0f, 5f);
        Assert.Equal(PathStatus.Complete, agent.Status);
        // Areas is a bit mask indexed by area number, so this allows a single area and closes the
        // gate.
        agent.Areas = 1 << NavGround.UnnamedArea;
        agent.Destination = new Vector3(-5f, 0f, 5f);
        Assert.Equal(PathStatus.Partial, agent.Status);
        Assert.True(NavGround.TryFindNearest(new Vector3(5f, 0f, 0f), 2f, agent.Areas, out Vector3 found));
        // The volume is 2 m deep, so the nearest ground that is allowed lies about 1 m before or
        // behind the wall.
        Assert.Equal(1f, Math.Abs(found.Z), 0.26f);

        mud.Area = "";
        // The ground has to take in the changed area before the next path is planned. Even a mask
        // with all bits set then doesn't open the gate.
        NavGround.Refresh();
        agent.Areas = -1;
        agent.Destination = new Vector3(-5f, 0f, 5f);
        Assert.Equal(PathStatus.Partial, agent.Status);
    }

    [Fact]
    public void Agents_use_stairs_between_floors_above_each_other()
    {
        // Stairs lead to a gallery; a ledge and a steep bank lead nowhere.
        for (int i = 0; i < 12; i++)
        {
            // Each step stands on the floor with its top at 0.25 * (i + 1). The last one reaches y
            // = 3 and ends at z = -3.4, exactly where the gallery begins.
            World.AddBox("Step", new Vector3(-8f, 0.125f * (i + 1), -8f + (i * 0.4f)), new Vector3(2f, 0.25f * (i + 1), 0.4f));
        }
        World.AddBox("Gallery", new Vector3(-6f, 2.9f, -1.9f), new Vector3(6f, 0.2f, 3f));
        // A single rise of 0.5 m is too high to climb, while the stairs rise by 0.25 m each.
        World.AddBox("Ledge", new Vector3(5f, 0.25f, -7f), new Vector3(3f, 0.5f, 3f));
        agent.Transform.Position = new Vector3(-5f, 0f, -2f);
        agent.Destination = new Vector3(-5f, 3f, -2f);
        Assert.Equal(PathStatus.Complete, agent.Status);
        Walk(20f);
        Assert.Equal(new Vector3(-5f, 3f, -2f), Position, Near);
        agent.Destination = new Vector3(5f, 0.5f, -7f);
        Assert.Equal(PathStatus.Partial, agent.Status);
        // From y = 2 the gallery is 1 m away and the floor 2 m, so a radius of 1.1 m finds just
        // the gallery.
        Assert.True(NavGround.TryFindNearest(new Vector3(-5f, 2f, -2f), 1.1f, -1, out Vector3 found));
        Assert.Equal(3f, found.Y, 0.01f);
        Assert.False(NavGround.TryFindNearest(new Vector3(-5f, 2f, -2f), 0f, -1, out _));
        Assert.True(NavGround.TryFindNearest(new Vector3(-5f, 0f, -2f), 0f, -1, out _));
        // A radius far larger than the ground must still give the nearest point, which is the edge
        // of the yard at x = -10.
        Assert.True(NavGround.TryFindNearest(new Vector3(-500f, 0f, -2f), 5200f, -1, out found));
        Assert.Equal(-10f, found.X, 0.01f);
    }

    [Fact]
    public void No_path_leads_into_an_object()
    {
        MeshCollider rock = World.Add<MeshCollider>("Rock", new Vector3(0f, 0.5f, -6f));
        rock.Mesh = SolidMesh.MakeBox();
        // The rock now reaches 1.5 m from its centre at z = -6, so its side lies at z = -4.5: the
        // goal at -4.7 is inside it, and the one at -4.2 is outside.
        rock.Transform.LocalScale = new Vector3(3f);
        Assert.True(NavGround.TryFindNearest(rock.Transform.Position, 5f, -1, out Vector3 found));
        Assert.True(Math.Max(Math.Abs(found.X), Math.Abs(found.Z + 6f)) > 1.5f, $"{found}");
        agent.Destination = new Vector3(0f, 0f, -4.7f);
        Assert.Equal(PathStatus.Partial, agent.Status);
        agent.Destination = new Vector3(0f, 0f, -4.2f);
        Assert.Equal(PathStatus.Complete, agent.Status);
    }

    private static bool Near(Vector3 a, Vector3 b) => Vector3.Distance(a, b) < 0.05f;

    private void StepFrame() => world.Game.Advance(FrameSeconds);

    /// <summary>Advances the time until the agent has arrived, and returns the seconds that this took.</summary>
    private float Walk(float maxSeconds, Action? inEveryFrame = null)
    {
        float seconds = 0f;
        // A path that is used up or missing has a distance of 0 and ends the loop. Running out of
        // time is not reported, so callers check the position afterwards.
        for (; seconds < maxSeconds && agent.RemainingDistance > 0.001f; seconds += FrameSeconds)
        {
            StepFrame();
            inEveryFrame?.Invoke();
        }
        return seconds;
    }
}
