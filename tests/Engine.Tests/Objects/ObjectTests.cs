namespace Engine.Tests;

public sealed class ObjectTests
{
    [Fact]
    public void ADestroyedObjectEqualsNullAtOnceAndRunsItsLastHooksAtTheEndOfTheFrame()
    {
        using var game = new Runtime(new RuntimeOptions());
        var owner = new SceneObject("Lamp");
        Witness witness = owner.Add<Witness>();
        Assert.Equal(["created", "enabled"], witness.Seen);
        game.Step(0.1f);
        EngineObject.Destroy(owner);
        Assert.True(witness == null);
        Assert.Null(Finder.ByName("Lamp"));
        Assert.DoesNotContain("destroyed", witness!.Seen);
        game.Step(0.1f);
        Assert.Equal(["created", "enabled", "started", "frame", "disabled", "destroyed"], witness!.Seen);
    }

    private sealed class Witness : Component
    {
        public readonly List<string> Seen = [];

        protected override void OnCreated() => Seen.Add("created");

        protected override void OnEnabled() => Seen.Add("enabled");

        protected override void OnStarted() => Seen.Add("started");

        protected override void OnFrame() => Seen.Add("frame");

        protected override void OnDisabled() => Seen.Add("disabled");

        protected override void OnDestroyed() => Seen.Add(Owner.Get<Witness>() == this ? "destroyed" : "destroyed without itself");
    }
}
