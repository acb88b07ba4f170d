namespace Engine.Tests.Physics;

public sealed class BodyTests : IDisposable
{
    private readonly World world = new();

    public BodyTests() => World.AddBox("Floor", new Vector3(0f, -0.5f, 0f), new Vector3(100f, 1f, 100f));

    public void Dispose() => world.Dispose();

    [Theory]
    [InlineData(false)]
    [InlineData(true)]
    public void A_body_falls_slides_and_comes_to_rest(bool isBall)
    {
        Collider shape = isBall
            ? World.Add<SphereCollider>("Ball", new Vector3(0f, 4f, 0f))
            : World.AddBox("Crate", new Vector3(0f, 4f, 0f), Vector3.One, new Vector3(0f, 30f, 0f));
        Body body = shape.Owner.Add<Body>();
        body.Velocity = new Vector3(3f, 0f, 0f);
        Wait(0.5f);
        Assert.InRange(body.Transform.Position.Y, 2.6f, 2.9f);
        Wait(3f);
        Vector3 restPosition = body.Transform.Position;
        Assert.Equal(0.5f, restPosition.Y, 0.002f);
        Assert.InRange(restPosition.X, 2f, 4f);
        Assert.Equal(Vector3.Zero, body.Velocity);
        Wait(5f);
        Assert.True(Vector3.Distance(restPosition, body.Transform.Position) < 0.001f);

        // A body that is pushed against a wall slides along it.
        World.AddBox("Wall", new Vector3(restPosition.X + 2f, 1f, 0f), new Vector3(1f, 2f, 50f));
        body.Velocity = new Vector3(4f, 0f, 5f);
        Wait(3f);
        Assert.InRange(body.Transform.Position.X, restPosition.X + 0.8f, restPosition.X + 1.001f);
        Assert.InRange(body.Transform.Position.Z, 0.5f, 3f);
    }

    [Fact]
    public void A_body_slides_only_on_a_steep_slope()
    {
        World.AddBox("Gentle", new Vector3(-10f, 0f, 0f), new Vector3(5f, 1f, 10f), new Vector3(20f, 0f, 0f));
        World.AddBox("Steep", new Vector3(10f, 0f, 0f), new Vector3(5f, 1f, 10f), new Vector3(45f, 0f, 0f));
        Body held = World.Add<SphereCollider>("Held", new Vector3(-10f, 1.1f, 0f)).Owner.Add<Body>();
        Body sliding = World.Add<SphereCollider>("Sliding", new Vector3(10f, 1.3f, 0f)).Owner.Add<Body>();
        Wait(0.5f);
        float z = held.Transform.Position.Z;
        Wait(3f);
        Assert.Equal(z, held.Transform.Position.Z, 0.001f);
        Assert.InRange(sliding.Transform.Position.Z, 0.5f, 20f);
        Assert.Equal(0.5f, sliding.Transform.Position.Y, 0.01f);
    }

    [Fact]
    public void Physics_does_not_move_a_kinematic_body()
    {
        Body body = World.Add<SphereCollider>("Ball", new Vector3(0f, 4f, 0f)).Owner.Add<Body>();
        body.IsKinematic = true;
        Wait(1f);
        Assert.Equal(4f, body.Transform.Position.Y);
        body.IsKinematic = false;
        Wait(2f);
        Assert.Equal(0.5f, body.Transform.Position.Y, 0.002f);
    }

    [Theory]
    [InlineData(false)]
    [InlineData(true)]
    public void A_walking_figure_pushes_a_body_ahead(bool isBall)
    {
        Collider shape = isBall
            ? World.Add<SphereCollider>("Ball", new Vector3(0.1f, 0.5f, 2f))
            : World.AddBox("Crate", new Vector3(0.1f, 0.5f, 2f), Vector3.One);
        shape.Owner.Add<Body>();
        CapsuleMover mover = World.Add<CapsuleMover>("Figure");
        mover.Center = new Vector3(0f, 1f, 0f);
        mover.Owner.Add<Pusher>();
        for (int i = 0; i < 180; i++)
        {
            mover.Move(new Vector3(0f, -0.005f, 0.05f));
            Wait(1f / 60f);
        }
        Assert.InRange(mover.Transform.Position.Z, 4f, 9.1f);
        Assert.Equal(0f, mover.Transform.Position.Y, 0.01f);
        Assert.Equal(0.5f, shape.Transform.Position.Y, 0.01f);
        Assert.True(shape.Transform.Position.Z > mover.Transform.Position.Z + 0.8f);
    }

    private sealed class Pusher : Component, IMoverHandler
    {
        public void OnMoverContact(in MoverContact contact)
        {
            if (contact.Body != null)
            {
                contact.Body.Velocity = new Vector3(contact.Direction.X, 0f, contact.Direction.Z) * 4f;
            }
        }
    }

    private void Wait(float seconds)
    {
        for (int i = 0; i < MathF.Round(seconds * 60f); i++)
        {
            world.Game.Advance(1f / 60f);
        }
    }
}
