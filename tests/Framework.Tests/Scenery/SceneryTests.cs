/*
 * Checks scenery components through their visible results: where a head turns, which states a
 * motion graph enters, and which animations messages start. xUnit makes a new instance of the
 * class for each test, so each one begins its own game process and disposes it at the end. A test
 * builds its scene objects, moves time on with process.Advance, given a step in seconds and a
 * number of steps, and then reads the result. The fixed seed makes the random choices repeatable.
 */
using Veltrix.Scenery;

namespace Framework.Tests.Scenery;

public sealed class SceneryTests : IDisposable
{
    private readonly GameProcess process = GameProcess.Begin(new RuntimeOptions { Seed = 5 }, typeof(ObjectLookAt).Assembly);

    public void Dispose() => process.Dispose();

    [Fact]
    public void A_head_turns_only_to_targets_that_are_not_behind_it()
    {
        ObjectLookAt head = new SceneObject("Head").Add<ObjectLookAt>();
        head.LookAt(new Vector3(5f, 0f, 5f));
        process.Advance(0.05f, 60);
        Assert.Equal(45f, head.transform.EulerAngles.Y, 0.1f);

        // The 19 steps of 0.1 s make 1.9 s, just under the 2 s of the pause, so the new target has
        // no effect yet. The next 40 steps reach well past its end, and the head turns from 45 to
        // 0 degrees.
        head.TimedDisable(2f);
        head.LookAt(new Vector3(0f, 0f, 5f));
        process.Advance(0.1f, 19);
        Assert.Equal(45f, head.transform.EulerAngles.Y, 0.1f);
        process.Advance(0.1f, 40);
        Assert.Equal(0f, head.transform.EulerAngles.Y, 0.1f);

        // The target is behind the head, which stops soon after it has begun to turn.
        head.LookAt(new Vector3(1f, 0f, -5f));
        process.Advance(0.1f, 10);
        float stoppedAngle = head.transform.EulerAngles.Y;
        Assert.InRange(stoppedAngle, 0f, 10f);
        process.Advance(0.1f, 30);
        // Compared without a tolerance: the head must stand still for these 3 s, not merely turn
        // slowly.
        Assert.Equal(stoppedAngle, head.transform.EulerAngles.Y);

        // An object that already faces its target doesn't turn.
        var facingObject = new SceneObject("Other");
        facingObject.Transform.EulerAngles = new Vector3(0f, 180f, 0f);
        facingObject.Add<ObjectLookAt>().LookAt(new Vector3(0f, 0f, -5f));
        process.Advance(0.1f, 5);
        Assert.Equal(180f, facingObject.Transform.EulerAngles.Y, 0.1f);
    }

    [Fact]
    public void The_first_state_of_a_group_is_chosen_by_weighted_chance()
    {
        // Rest leads to the group, the group to the W state whose number is in Whim, and each W
        // state back to Rest, so every round draws a new number.
        var graph = new MotionGraph
        {
            Parameters = [new MotionParameter("Whim", ParameterKind.Int, 0f)],
            States = [State("Rest", "Whims"), State("W0", "Rest"), State("W1", "Rest"), State("W2", "Rest")],
            Groups =
            [
                new MotionGroup
                {
                    Name = "Whims",
                    Entries = [.. Enumerable.Range(0, 3).Select(static i => new MotionChange { To = $"W{i}", When = [new MotionCondition("Whim", '=', i)] })],
                    Behaviours = [new RandomStateMachineBehaviour { _Parameter = "Whim", _Probability = [1f, 0f, 3f] }],
                },
            ],
        };
        Assert.Empty(graph.Faults);
        List<string> startedStates = [];
        GraphPlayer player = new SceneObject("Mushroom").Add<GraphPlayer>();
        // Attached before the graph is set, so that states entered from the assignment on are
        // recorded too.
        player.StateEntered += startedStates.Add;
        player.Graph = graph;
        process.Advance(0.1f, 2000);
        int restCount = startedStates.Count(static state => state == "Rest");
        // The weights 1, 0 and 3 add up to 4, so W0 should follow about 1/4 of the rests. The
        // bounds of 0.18 and 0.32 leave room for chance, while W1 with its weight of 0 must not
        // occur at all.
        Assert.InRange(startedStates.Count(static state => state == "W0"), restCount * 0.18f, restCount * 0.32f);
        Assert.DoesNotContain("W1", startedStates);

        graph = new MotionGraph
        {
            States = [State("Rest", "Nowhere")],
            Groups = [new MotionGroup { Name = "Empty", Entries = [new MotionChange { To = "Empty" }] }],
        };
        // The name of a group doesn't count as a state here: the entry that leads to "Empty" is a
        // fault although a group has that name. The order of the faults is checked as well.
        Assert.Equal(["there is no state \"Nowhere\"", "there is no state \"Empty\""], graph.Faults);

        static MotionState State(string name, string next) => new() { Name = name, Length = 0.1f, Changes = [new MotionChange { To = next }] };
    }

    [Fact]
    public void Messages_play_animations_of_children()
    {
        var stage = new SceneObject("Stage");
        AnimController controller = stage.Add<AnimController>();
        // The clip player sits two levels below the stage, on a child of Actor, so a message that
        // names Actor must search further down to find it.
        ClipPlayer actor = new SceneObject("Hand", new SceneObject("Actor", stage.Transform).Transform).Add<ClipPlayer>();
        actor.Add(new MotionClip { Length = 1f }, "Wave");
        stage.Send("OnSetAnimSpeed", 2f);
        stage.Send("OnPlayAnimChild", "Wave");
        Assert.False(actor.IsPlaying);
        stage.Send("OnPlayAnimChildOnce", "Actor/Wave");
        Assert.True(actor.IsPlaying);
        // At speed 2 the clip of 1 s lasts 0.5 s, so it is over after 0.7 s if it plays once.
        // OnPlayAnim below still plays after 2 s, which shows that it repeats.
        process.Advance(0.1f, 7);
        Assert.False(actor.IsPlaying);
        stage.Send("OnPlayAnim", "Wave");
        process.Advance(0.1f, 20);
        Assert.True(actor.IsPlaying);
        stage.Send("OnPlayAnimChild", "Nobody/Wave");
        // Assert.Single also proves that the messages before this one logged no error, not even
        // the one without an object name.
        Assert.Equal("GameObject not found : Nobody", Assert.Single(process.Log, static entry => entry.Kind == LogKind.Error).Text);
        Assert.Equal(2f, controller._AnimSpeed);
    }
}
