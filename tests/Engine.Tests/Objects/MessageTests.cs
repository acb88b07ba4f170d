/*
 * Checks calls of methods by name, both at once through Send and SendBelow and delayed through
 * CallLater. Receiver offers methods with various parameters, most of them private, and notes each
 * call in its Calls list. The tests compare that list with the expected calls, and the collected
 * log entries with the expected errors.
 */
using System.Collections;

namespace Engine.Tests.Objects;

public sealed class MessageTests : IDisposable
{
    /// <summary>
    /// Initializers run in the order of the text, so the Runtime exists before the first
    /// SceneObject is created.
    /// </summary>
    private readonly Runtime game = new(new RuntimeOptions());
    private readonly List<LogEntry> log = [];
    private readonly SceneObject target = new("target");
    private readonly Receiver receiver;

    public MessageTests()
    {
        EngineLog.EntryWritten += log.Add;
        receiver = target.Add<Receiver>();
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
    public void A_method_is_called_by_name_with_a_converted_argument(string message, object? argument, string expectedCall)
    {
        // The rows show the conversions: 2.9 is cut to 2, 1 becomes Letter.B, and an argument is
        // dropped if the method takes none. Among overloads, 3f picks the int version of Over, and
        // null picks Both without a parameter.
        target.Send(message, argument, needsReceiver: true);
        Assert.Equal([expectedCall], receiver.Calls);
        Assert.Empty(log);
    }

    [Theory]
    [InlineData("Whole", "text")]
    [InlineData("Whole", null)]
    [InlineData("Nobody", null)]
    public void A_message_without_receiver_is_an_error_only_if_one_is_needed(string message, object? argument)
    {
        // A text or null can't become an int, so Whole counts as no receiver, just like a name
        // that doesn't exist.
        target.Send(message, argument);
        Assert.Empty(log);
        target.Send(message, argument, needsReceiver: true);
        Assert.Contains($"\"{message}\"", Assert.Single(log).Text);
        Assert.Empty(receiver.Calls);
    }

    [Fact]
    public void All_components_of_active_objects_receive_a_message()
    {
        // Disabling a component doesn't keep messages from it; only an inactive object does, as
        // the second half shows.
        receiver.Enabled = false;
        target.Add<Receiver>();
        var child = new SceneObject("child", target.Transform);
        Receiver childReceiver = child.Add<Receiver>();
        target.SendBelow("Plain");
        Assert.Equal([1, 1, 1], target.GetAllBelow<Receiver>().Select(static e => e.Calls.Count));
        child.IsActive = false;
        target.SendBelow("Plain");
        child.Send("Plain");
        Assert.Single(childReceiver.Calls);
        Assert.Equal(2, receiver.Calls.Count);
    }

    [Fact]
    public void An_exception_in_a_handler_is_logged_and_the_others_still_run()
    {
        Receiver second = target.Add<Receiver>();
        receiver.Fails = true;
        target.Send("Plain");
        Assert.Equal(LogKind.Exception, Assert.Single(log).Kind);
        Assert.Single(second.Calls);
    }

    [Fact]
    public void A_method_that_returns_an_iterator_runs_as_a_routine()
    {
        target.Send("Slow", 3);
        // The part up to the first yield runs within Send itself, and the rest in the next step.
        Assert.Equal(["Slow 3"], receiver.Calls);
        game.Step(0.1f);
        Assert.Equal(["Slow 3", "later"], receiver.Calls);
    }

    [Fact]
    public void Delayed_calls_run_in_order_and_can_be_cancelled()
    {
        receiver.CallLater("Plain", 0.25f);
        receiver.CallLater("Word", 0.05f, repeat: 0.1f);
        receiver.CallLater("Inherited", 0.1f);
        receiver.CancelCalls("Inherited");
        Assert.False(receiver.IsCallPending("Inherited"));
        game.Step(0.3f);
        // "Word" falls due at 0.05, 0.15 and 0.25 s. "Plain" is due at 0.25 s as well and was
        // scheduled first, so it comes before the third "Word".
        Assert.Equal(["Word ", "Word ", "Plain", "Word "], receiver.Calls);
        Assert.True(receiver.IsCallPending("Word"));
        receiver.CancelCalls();
        receiver.CallLater("Plain", 0f);
        // A pending call dies with its object, even one without delay, so the count stays at 4.
        EngineObject.Destroy(target);
        game.Step(0.3f);
        Assert.Equal(4, receiver.Calls.Count);
    }

    private enum Letter
    {
        A,
        B,
    }

    private class ReceiverBase : Component
    {
        public List<string> Calls { get; } = [];

        public bool Fails { get; set; }

        /// <summary>
        /// Private in the base class, so a search that lists only the methods of Receiver itself
        /// would miss it.
        /// </summary>
        private void Inherited() => Calls.Add("Inherited");
    }

    private sealed class Receiver : ReceiverBase
    {
        public void Both(int number) => Calls.Add($"Both {number}");

        public void Both() => Calls.Add("Both");

        private void Plain()
        {
            if (Fails)
            {
                throw new InvalidOperationException();
            }
            Calls.Add("Plain");
        }

        private void Whole(int number) => Calls.Add($"Whole {number}");

        private void Broken(float number) => Calls.Add($"Broken {number}");

        private void Choice(Letter letter) => Calls.Add($"Choice {letter}");

        private void Word(string? word) => Calls.Add($"Word {word}");

        private void Over(int number) => Calls.Add($"Over {number}");

        private void Over(string word) => Calls.Add($"Over {word}");

        private IEnumerator Slow(int number)
        {
            Calls.Add($"Slow {number}");
            yield return null;
            Calls.Add("later");
        }
    }
}
