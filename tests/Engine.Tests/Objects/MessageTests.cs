using System.Collections;

namespace Engine.Tests.Objects;

public sealed class MessageTests : IDisposable
{
    private readonly Runtime game = new(new RuntimeOptions());
    private readonly List<LogEntry> log = [];
    private readonly SceneObject target = new("target");
    private readonly Ear ear;

    public MessageTests()
    {
        EngineLog.EntryWritten += log.Add;
        ear = target.Add<Ear>();
    }

    public void Dispose() => game.Dispose();

    [Theory]
    [InlineData("Plain", 5, "Plain")]
    [InlineData("Inherited", null, "Inherited")]
    [InlineData("Whole", 2.9f, "Whole 2")]
    [InlineData("Whole", 7L, "Whole 7")]
    [InlineData("Broken", 3, "Broken 3")]
    [InlineData("Choice", 1, "Choice B")]
    [InlineData("Word", "hello", "Word hello")]
    [InlineData("Word", null, "Word ")]
    [InlineData("Both", 4, "Both 4")]
    [InlineData("Both", null, "Both")]
    [InlineData("Over", "text", "Over text")]
    [InlineData("Over", 3f, "Over 3")]
    public void A_method_is_called_by_name_with_what_it_takes(string message, object? argument, string expectedCall)
    {
        target.Send(message, argument, needsReceiver: true);
        Assert.Equal([expectedCall], ear.Heard);
        Assert.Empty(log);
    }

    [Theory]
    [InlineData("Whole", "text")]
    [InlineData("Whole", null)]
    [InlineData("Nobody", null)]
    public void A_message_without_receiver_is_an_error_only_if_one_is_needed(string message, object? argument)
    {
        target.Send(message, argument);
        Assert.Empty(log);
        target.Send(message, argument, needsReceiver: true);
        Assert.Contains($"\"{message}\"", Assert.Single(log).Text);
        Assert.Empty(ear.Heard);
    }

    [Fact]
    public void All_components_hear_it_and_inactive_objects_nothing()
    {
        ear.Enabled = false;
        target.Add<Ear>();
        var child = new SceneObject("child", target.Transform);
        Ear childReceiver = child.Add<Ear>();
        target.SendBelow("Plain");
        Assert.Equal([1, 1, 1], target.GetAllBelow<Ear>().Select(static e => e.Heard.Count));
        child.IsActive = false;
        target.SendBelow("Plain");
        child.Send("Plain");
        Assert.Single(childReceiver.Heard);
        Assert.Equal(2, ear.Heard.Count);
    }

    [Fact]
    public void A_failing_handler_is_logged_and_the_others_still_hear()
    {
        Ear second = target.Add<Ear>();
        ear.Fails = true;
        target.Send("Plain");
        Assert.Equal(LogKind.Exception, Assert.Single(log).Kind);
        Assert.Single(second.Heard);
    }

    [Fact]
    public void A_method_that_returns_an_iterator_runs_as_a_routine()
    {
        target.Send("Slow", 3);
        Assert.Equal(["Slow 3"], ear.Heard);
        game.Step(0.1f);
        Assert.Equal(["Slow 3", "later"], ear.Heard);
    }

    [Fact]
    public void Delayed_calls_come_in_their_order_and_can_be_taken_back()
    {
        ear.CallLater("Plain", 0.25f);
        ear.CallLater("Word", 0.05f, repeat: 0.1f);
        ear.CallLater("Inherited", 0.1f);
        ear.CancelCalls("Inherited");
        Assert.False(ear.IsCallPending("Inherited"));
        game.Step(0.3f);
        Assert.Equal(["Word ", "Word ", "Plain", "Word "], ear.Heard);
        Assert.True(ear.IsCallPending("Word"));
        ear.CancelCalls();
        ear.CallLater("Plain", 0f);
        EngineObject.Destroy(target);
        game.Step(0.3f);
        Assert.Equal(4, ear.Heard.Count);
    }

    private enum Letter
    {
        A,
        B,
    }

    private class EarBase : Component
    {
        public List<string> Heard { get; } = [];

        public bool Fails { get; set; }

        private void Inherited() => Heard.Add("Inherited");
    }

    private sealed class Ear : EarBase
    {
        public void Both(int number) => Heard.Add($"Both {number}");

        public void Both() => Heard.Add("Both");

        private void Plain()
        {
            if (Fails)
            {
                throw new InvalidOperationException();
            }
            Heard.Add("Plain");
        }

        private void Whole(int number) => Heard.Add($"Whole {number}");

        private void Broken(float number) => Heard.Add($"Broken {number}");

        private void Choice(Letter letter) => Heard.Add($"Choice {letter}");

        private void Word(string? word) => Heard.Add($"Word {word}");

        private void Over(int number) => Heard.Add($"Over {number}");

        private void Over(string word) => Heard.Add($"Over {word}");

        private IEnumerator Slow(int number)
        {
            Heard.Add($"Slow {number}");
            yield return null;
            Heard.Add("later");
        }
    }
}
