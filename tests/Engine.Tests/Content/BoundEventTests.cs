namespace Engine.Tests.Content;

public sealed class BoundEventTests
{
    [Fact]
    public void An_event_makes_its_calls_and_then_tells_its_listeners()
    {
        using var game = new Runtime(new RuntimeOptions());
        List<string> log = [];
        EngineLog.Written += entry => log.Add(entry.Text);
        Chest chest = new SceneObject("Box").Add<Chest>();
        Chest gone = new SceneObject("Gone").Add<Chest>();
        var rung = new BoundEvent<int>();
        rung.Bind(new BoundCall(gone, "OnKnock"));
        rung.Bind(new BoundCall(chest, "OnKnock"));
        rung.Bind(new BoundCall(chest, "OnKnock", 10));
        EngineObject.Destroy(gone.Owner);
        List<int> heard = [];
        void Last(int value) => heard.Add(chest.Visits + value);
        rung.Add(_ => throw new InvalidOperationException("first listener"));
        rung.Add(Last);

        rung.Raise(2);
        rung.Remove(Last);
        rung.Raise(1);

        Assert.Equal([14], heard);
        Assert.Equal(23, chest.Visits);
        Assert.All(log, text => Assert.Contains("first listener", text));
        Assert.Equal(2, log.Count);
    }
}
