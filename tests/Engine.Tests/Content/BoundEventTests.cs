/*
 * Checks the order in which a BoundEvent runs its bound calls and listeners, and that neither a
 * destroyed target nor a throwing listener stops the rest.
 */
namespace Engine.Tests.Content;

public sealed class BoundEventTests
{
    [Fact]
    public void An_event_runs_its_bound_calls_before_its_listeners()
    {
        using var game = new Runtime(new RuntimeOptions());
        List<string> log = [];
        EngineLog.EntryWritten += entry => log.Add(entry.Text);
        Chest chest = new SceneObject("Box").Add<Chest>();
        Chest destroyedChest = new SceneObject("Gone").Add<Chest>();
        var boundEvent = new BoundEvent<int>();
        boundEvent.Bind(new BoundCall(destroyedChest, "OnKnock"));
        boundEvent.Bind(new BoundCall(chest, "OnKnock"));
        boundEvent.Bind(new BoundCall(chest, "OnKnock", 10));
        EngineObject.Destroy(destroyedChest.Owner);
        List<int> receivedValues = [];
        void RecordValue(int value) => receivedValues.Add(chest.Visits + value);
        // Added before RecordValue, so the recorded value proves that the event goes on after an
        // exception.
        boundEvent.Add(_ => throw new InvalidOperationException("first listener"));
        boundEvent.Add(RecordValue);

        boundEvent.Raise(2);
        boundEvent.Remove(RecordValue);
        boundEvent.Raise(1);

        // In the first raise the unfixed call passes on 2 and the fixed one passes 10, so Visits
        // is 12 when the listener adds 2. That makes 14, and shows that the bound calls ran first.
        Assert.Equal([14], receivedValues);
        // The second raise adds 1 + 10 to 12. The destroyed chest contributes neither visits nor a
        // log entry.
        Assert.Equal(23, chest.Visits);
        Assert.All(log, text => Assert.Contains("first listener", text));
        Assert.Equal(2, log.Count);
    }
}
