using Veltrix.Pet;

namespace Framework.Tests.Pets.Minds;

public sealed class CompositeTests : IDisposable
{
    private readonly MindStage stage = new();
    private readonly AIActor actor = MindStage.Place<AIActor>("Creature", default);
    private readonly List<string> log = [];

    public void Dispose() => stage.Dispose();

    /// <summary>What comes out of each think, and which nodes were started (+) and ended (-) by then.</summary>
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
    public void A_sequence_runs_one_after_another(string children, string way, string outcomes, string calls)
    {
        AIBehavior_Sequence sequence = MindStage.Node<AIBehavior_Sequence>("Sequence");
        // The names decide, not the order.
        AddChildren(sequence, children, isReversed: true);
        sequence.FailCondition = way == "fail any" ? AIBehaviorAmount.ANY : AIBehaviorAmount.ALL;
        sequence.CompletedCondition = way switch { "done any" => AIBehaviorAmount.ANY, "done never" => AIBehaviorAmount.NEVER, _ => AIBehaviorAmount.ALL };
        sequence.Loop = way == "loop";
        sequence.YieldAfterEveryAction = way == "yield";
        sequence._RemoveBehaviorsAfterCompleted = way == "remove";
        Assert.Equal((outcomes, calls), Think(sequence, outcomes.Length));
    }

    [Theory]
    [InlineData("", "", "f")]
    [InlineData("c ac aac", "", "aac")]
    [InlineData("f ac", "", "aa")]
    [InlineData("f ac", "fail any", "f")]
    [InlineData("aac ac", "done any", "ac")]
    public void A_parallel_node_runs_all_at_once(string children, string way, string outcomes)
    {
        AIBehavior_Parallel parallel = MindStage.Node<AIBehavior_Parallel>("Parallel");
        AddChildren(parallel, children);
        parallel.FailCondition = way == "fail any" ? AIBehaviorAmount.ANY : AIBehaviorAmount.ALL;
        parallel.CompletedCondition = way == "done any" ? AIBehaviorAmount.ANY : AIBehaviorAmount.ALL;
        Assert.Equal(outcomes, Think(parallel, outcomes.Length).Outcomes);
    }

    [Fact]
    public void States_are_remembered_only_when_wanted()
    {
        AIBehavior_FSM states = MindStage.Node<AIBehavior_FSM>("States");
        AddChildren(states, "a a a");
        Assert.Equal((1, -1), (states.FindStateIndex("1"), states.FindStateIndex("3")));
        states.MoveToState(0, actor, bAllowGoBack: true);
        states.MoveToState(1, actor, bAllowGoBack: true);
        states.MoveToState(1, actor, bAllowGoBack: true);
        Assert.True(states.MoveToPreviousState(actor));
        Assert.Equal(0, states.pCurrentState);
        // Before the first state there was none, and nothing can be gone back to.
        Assert.True(states.MoveToPreviousState(actor));
        Assert.False(states.MoveToPreviousState(actor));
        Assert.Equal(0, states.pCurrentState);

        for (int i = 1; i <= 23; i++)
        {
            states.MoveToState(i % 3, actor, bAllowGoBack: true);
        }
        Assert.Equal(20, Enumerable.Range(0, 30).Count(_ => states.MoveToPreviousState(actor)));
        states.MoveToState(2, actor, bAllowGoBack: true);
        log.Clear();
        states.MoveToState(-1, actor, bAllowGoBack: false);
        Assert.Equal(["-2"], log);
        Assert.False(states.MoveToPreviousState(actor));
        Assert.Equal(AIBehaviorState.ACTIVE, states.Think(actor));
    }

    [Fact]
    public void Chance_chooses_among_all()
    {
        AIBehavior_Random chance = MindStage.Node<AIBehavior_Random>("Chance");
        AddChildren(chance, "a a");
        for (int i = 0; i < 40; i++)
        {
            chance.OnStart(actor);
            chance.OnTerminate(actor);
        }
        Assert.Equal(["+0", "+1", "-0", "-1"], log.Distinct().Order(StringComparer.Ordinal));
        Assert.Equal(AIBehaviorState.COMPLETED, chance.Think(actor));

        AudioClip[] clips = [new() { Name = "A" }, new() { Name = "B" }, new() { Name = "C" }];
        var sounds = new SoundMapper { _Map = [.. clips.Select(static clip => new SoundMapper.SoundPair { Name = "Purr", Clip = clip, PlayOnMobile = clip.Name != "C" })] };
        Assert.Equal(["A", "B"], Enumerable.Range(0, 40).Select(_ => sounds.GetRandomAudioClip("Purr")!.Name).Distinct().Order());
        Assert.Null(sounds.GetRandomAudioClip("Roar"));
    }

    [Fact]
    public void Who_hears_a_call_tells_its_outcome()
    {
        AIBehavior_FuncCall call = MindStage.Node<AIBehavior_FuncCall>("Call");
        Assert.Equal(AIBehaviorState.FAILED, call.Think(actor));
        Bell bell = MindStage.Node<Bell>("Bell");
        (call._ObjectWithScript, call._FunctionName, call._UseParent) = (MindStage.Node<ScriptedNode>("Rope", bell).Owner, "Ring", true);
        Assert.Equal("aac", Think(call, 3).Outcomes);
        call._FunctionName = "Nobody hears this";
        Assert.Equal(AIBehaviorState.COMPLETED, call.Think(actor));
    }

    private void AddChildren(Component above, string scripts, bool isReversed = false)
    {
        string[] all = scripts.Split(' ', StringSplitOptions.RemoveEmptyEntries);
        foreach (int i in isReversed ? Enumerable.Range(0, all.Length).Reverse() : Enumerable.Range(0, all.Length))
        {
            ScriptedNode node = MindStage.Node<ScriptedNode>(i.ToString(), above);
            (node.Script, node.Log) = (all[i], log);
        }
    }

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
        private int rung;

        public void Ring(AIActor by) => by.BehaviorFunctionCallResult = ++rung < 3 ? AIBehaviorState.ACTIVE : AIBehaviorState.COMPLETED;
    }
}
