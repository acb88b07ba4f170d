/*
 * Tests the nodes that run other nodes (sequence, parallel, state machine, random choice) and the
 * one that calls a function by name. The tests drive the nodes by hand, mostly through Think, and
 * let no game time pass. AddChildren builds scripted children named by their index, which write
 * their starts and ends into the shared log. The Think helper then calls the node several times
 * and turns results and log into short strings that the rows can spell out.
 */
using Veltrix.Pet;

namespace Framework.Tests.Pets.Minds;

public sealed class CompositeTests : IDisposable
{
    private readonly MindStage stage = new();
    /// <summary>
    /// Field initializers run from top to bottom, so this must stay below the stage, which starts
    /// the game that the creature is created in.
    /// </summary>
    private readonly AIActor actor = MindStage.AddObject<AIActor>("Creature", default);
    private readonly List<string> log = [];

    public void Dispose() => stage.Dispose();

    /// <summary>Checks the result of each Think call, and which nodes were started (+) and ended (-) by then.</summary>
    [Theory]
    [InlineData("", "", "cc", " ")]
    [InlineData("c c c", "", "cc", "+0-0+1-1+2-2 +0-0+1-1+2-2")]
    [InlineData("ac c", "", "ac", "+0 -0+1-1")]
    [InlineData("f f", "", "f", "+0-0+1-1")]
    [InlineData("f c", "", "c", "+0-0+1-1")]
    [InlineData("f c", "fail any", "fc", "+0-0 +1-1")]
    [InlineData("c a", "done any", "c", "+0-0")]
    [InlineData("c c", "done never", "aa", "+0-0+1-1+0 -0+1-1+0")]
    [InlineData("f c", "loop", "a", "+0-0+1-1+0")]
    [InlineData("c c", "loop", "c", "+0-0+1-1")]
    [InlineData("c c", "yield", "ac", "+0-0+1 -1")]
    [InlineData("c c", "remove", "acc", "+0-0+1 -1 ")]
    [InlineData("c c c", "remove", "aac", "+0-0+1 -1+2 -2")]
    public void A_sequence_runs_its_children_one_after_another(string children, string option, string outcomes, string calls)
    {
        // How to read a row: "ac c" gives "ac" and "+0 -0+1-1", so child 0 starts in the first
        // call, then ends in the second, where child 1 starts and ends as well. A sequence goes on
        // to the next child within the same call unless told to yield. An empty sequence
        // completes.
        AIBehavior_Sequence sequence = MindStage.AddNode<AIBehavior_Sequence>("Sequence");
        // The order of the children's names counts, not that of the objects.
        AddChildren(sequence, children, isReversed: true);
        sequence.FailCondition = option == "fail any" ? AIBehaviorAmount.ANY : AIBehaviorAmount.ALL;
        // With "done never" the sequence starts child 0 again after the last one but leaves it for
        // the next call, so a single Think can't go round forever.
        sequence.CompletedCondition = option switch { "done any" => AIBehaviorAmount.ANY, "done never" => AIBehaviorAmount.NEVER, _ => AIBehaviorAmount.ALL };
        // In the rows, looping starts a new round after "f c", where a child failed, but completes
        // after "c c".
        sequence.Loop = option == "loop";
        sequence.YieldAfterEveryAction = option == "yield";
        // Removing also yields after a child. With "c c" the third call finds no children left, so
        // it completes with an empty log.
        sequence._RemoveBehaviorsAfterCompleted = option == "remove";
        Assert.Equal((outcomes, calls), Think(sequence, outcomes.Length));
    }

    [Theory]
    [InlineData("", "", "f")]
    [InlineData("c ac aac", "", "aac")]
    [InlineData("f ac", "", "aa")]
    [InlineData("f ac", "fail any", "f")]
    [InlineData("aac ac", "done any", "ac")]
    public void A_parallel_node_runs_all_children_at_once(string children, string option, string outcomes)
    {
        // Unlike an empty sequence, an empty parallel node fails. With "f ac" and no option, one
        // child fails and the other completes, so neither condition for all is met and the node
        // stays active.
        AIBehavior_Parallel parallel = MindStage.AddNode<AIBehavior_Parallel>("Parallel");
        AddChildren(parallel, children);
        parallel.FailCondition = option == "fail any" ? AIBehaviorAmount.ANY : AIBehaviorAmount.ALL;
        parallel.CompletedCondition = option == "done any" ? AIBehaviorAmount.ANY : AIBehaviorAmount.ALL;
        Assert.Equal(outcomes, Think(parallel, outcomes.Length).Outcomes);
    }

    [Fact]
    public void Previous_states_are_remembered_only_on_request()
    {
        AIBehavior_FSM states = MindStage.AddNode<AIBehavior_FSM>("States");
        AddChildren(states, "a a a");
        // States are found by the name of the child. The children are named 0 to 2, so "3" gives
        // -1.
        Assert.Equal((1, -1), (states.FindStateIndex("1"), states.FindStateIndex("3")));
        states.MoveToState(0, actor, bAllowGoBack: true);
        states.MoveToState(1, actor, bAllowGoBack: true);
        // Moving to the current state isn't recorded; otherwise the step back below would stay at
        // 1.
        states.MoveToState(1, actor, bAllowGoBack: true);
        Assert.True(states.MoveToPreviousState(actor));
        Assert.Equal(0, states.pCurrentState);
        // The first step back leads to before the first state, which changes nothing; after that there is nothing left to go back
        // to.
        Assert.True(states.MoveToPreviousState(actor));
        Assert.False(states.MoveToPreviousState(actor));
        Assert.Equal(0, states.pCurrentState);

        // The machine is in state 0 and i % 3 begins with 1, so all 23 moves change the state.
        for (int i = 1; i <= 23; i++)
        {
            states.MoveToState(i % 3, actor, bAllowGoBack: true);
        }
        // Just 20 of the 23 moves can be undone, so the history is limited to 20 entries.
        Assert.Equal(20, Enumerable.Range(0, 30).Count(_ => states.MoveToPreviousState(actor)));
        states.MoveToState(2, actor, bAllowGoBack: true);
        log.Clear();
        // Index -1 leaves the current state without entering another. Without bAllowGoBack the
        // earlier history is dropped as well, and a machine without a state stays active.
        states.MoveToState(-1, actor, bAllowGoBack: false);
        Assert.Equal(["-2"], log);
        Assert.False(states.MoveToPreviousState(actor));
        Assert.Equal(AIBehaviorState.ACTIVE, states.Think(actor));
    }

    [Fact]
    public void A_random_node_chooses_among_all_children()
    {
        AIBehavior_Random randomNode = MindStage.AddNode<AIBehavior_Random>("Chance");
        AddChildren(randomNode, "a a");
        // Forty draws make it practically certain that both children turn up if the choice is
        // even.
        for (int i = 0; i < 40; i++)
        {
            randomNode.OnStart(actor);
            randomNode.OnTerminate(actor);
        }
        // Ordinal order puts + before -; a culture's order may give such signs little weight and
        // mix the entries.
        Assert.Equal(["+0", "+1", "-0", "-1"], log.Distinct().Order(StringComparer.Ordinal));
        Assert.Equal(AIBehaviorState.COMPLETED, randomNode.Think(actor));

        // Three clips share one name, but C has PlayOnMobile off and must not be drawn.
        AudioClip[] clips = [new() { Name = "A" }, new() { Name = "B" }, new() { Name = "C" }];
        var sounds = new SoundMapper
        {
            _Map = [.. clips.Select(static clip => new SoundMapper.SoundPair { Name = "Purr", Clip = clip, PlayOnMobile = clip.Name != "C" })],
        };
        Assert.Equal(["A", "B"], Enumerable.Range(0, 40).Select(_ => sounds.GetRandomAudioClip("Purr")!.Name).Distinct().Order());
        Assert.Null(sounds.GetRandomAudioClip("Roar"));
    }

    [Fact]
    public void A_called_function_determines_the_result()
    {
        AIBehavior_FuncCall call = MindStage.AddNode<AIBehavior_FuncCall>("Call");
        // Without an object to call the node fails, whereas an unknown function name, tried at the
        // end, counts as completed.
        Assert.Equal(AIBehaviorState.FAILED, call.Think(actor));
        // The node is pointed at the rope, which has no Ring method. _UseParent makes it look at
        // the parent, where the bell is.
        Bell bell = MindStage.AddNode<Bell>("Bell");
        (call._ObjectWithScript, call._FunctionName, call._UseParent) = (MindStage.AddNode<ScriptedNode>("Rope", bell).Owner, "Ring", true);
        Assert.Equal("aac", Think(call, 3).Outcomes);
        call._FunctionName = "Nobody hears this";
        Assert.Equal(AIBehaviorState.COMPLETED, call.Think(actor));
    }

    /// <summary>
    /// Children get their index as name in either direction; isReversed only changes the order in
    /// which the objects are created.
    /// </summary>
    private void AddChildren(Component parent, string scripts, bool isReversed = false)
    {
        string[] childScripts = scripts.Split(' ', StringSplitOptions.RemoveEmptyEntries);
        foreach (int i in isReversed ? Enumerable.Range(0, childScripts.Length).Reverse() : Enumerable.Range(0, childScripts.Length))
        {
            ScriptedNode node = MindStage.AddNode<ScriptedNode>(i.ToString(), parent);
            (node.Script, node.Log) = (childScripts[i], log);
        }
    }

    /// <summary>
    /// Shortens ACTIVE, FAILED and COMPLETED to a, f and c, the letters that the scripts use. The
    /// log is cleared after each call, so a call without entries leaves an empty string between the
    /// joining spaces.
    /// </summary>
    private (string Outcomes, string Calls) Think(AIBehavior node, int times)
    {
        List<string> calls = [];
        string outcomes = "";
        for (int i = 0; i < times; i++)
        {
            outcomes += char.ToLowerInvariant(node.Think(actor).ToString()[0]);
            calls.Add(string.Concat(log));
            log.Clear();
        }
        return (outcomes, string.Join(' ', calls));
    }

    private sealed class Bell : Component
    {
        private int ringCount;

        /// <summary>
        /// The result goes back through the caller, not as a return value. The count rises before
        /// it is compared, so rings 1 and 2 are active and the third completes.
        /// </summary>
        public void Ring(AIActor caller) => caller.BehaviorFunctionCallResult = ++ringCount < 3 ? AIBehaviorState.ACTIVE : AIBehaviorState.COMPLETED;
    }
}
