/*
 * Tests how a creature's mind picks the node to run: by priority, by the desirability that
 * evaluators compute, and by what nearby beacons lend. Two tests let the game run: they change
 * priorities, scripts or positions, call stage.Wait and compare the log. Their scripted nodes
 * write +name on start and -name on end into one shared list, which TakeLog empties, so an
 * assertion covers just the time since the previous one. The other tests call GetDesirability
 * directly and compare numbers. Game time passes only inside Wait, so the order of changes and
 * waits matters.
 */
using Veltrix.Pet;

namespace Framework.Tests.Pets.Minds;

public sealed class ChoiceTests : IDisposable
{
    private readonly MindStage stage = new();
    private readonly List<string> log = [];

    public void Dispose() => stage.Dispose();

    [Fact]
    public void The_node_with_the_highest_priority_runs()
    {
        (AIActor actor, AIBehavior_Arbiter arbiter) = MindStage.AddCreature<AIBehavior_Arbiter>();
        // The three start with equal priorities, so the first one added wins. A therefore also
        // serves as the fallback once B and C are out of the way.
        AIEvaluator[] evaluators = [AddEvaluator(arbiter, "A"), AddEvaluator(arbiter, "B"), AddEvaluator(arbiter, "C")];
        stage.Wait();
        Assert.Equal(["+A"], TakeLog());

        // A node with the same priority doesn't replace the current one, even if that has ended.
        evaluators[0].Get<ScriptedNode>()!.Script = "c";
        stage.Wait(0.5f);
        Assert.Empty(TakeLog());

        // The arbiter chooses eight times a second.
        evaluators[1]._Priority = 2f;
        // 0.2 seconds are 12 frames, longer than the 0.125 seconds between two choices, so a
        // choice falls within the wait.
        stage.Wait(0.2f);
        Assert.Equal(["-A", "+B"], TakeLog());

        // A node that must not be interrupted runs until it ends.
        evaluators[1].Get<ScriptedNode>()!._ForceExecution = true;
        evaluators[2]._Priority = 3f;
        stage.Wait(0.5f);
        Assert.Empty(TakeLog());
        // ScriptedNode clamps its index to the last letter, so a script of one letter counts from
        // the next Think call, however long the node has been running.
        evaluators[1].Get<ScriptedNode>()!.Script = "f";
        stage.Wait(0.2f);
        Assert.Equal(["-B", "+C"], TakeLog());

        // With C gone, B wins again by its priority of 2. Its script still reports a failure,
        // which doesn't keep it from being chosen. The removed evaluator ends up without a parent.
        arbiter.RemoveEvaluator(evaluators[2], actor);
        stage.Wait();
        Assert.Equal(["-C", "+B"], TakeLog());
        Assert.True(evaluators[2].Transform.Parent == null);
        // A destroyed node writes no -B, so the start of A is the only entry.
        EngineObject.Destroy(evaluators[1].Owner);
        stage.Wait(0.2f);
        Assert.Equal(["+A"], TakeLog());
        // This ends the running node from outside. The arbiter is still the creature's mind, so
        // the next frame starts A afresh.
        arbiter.OnTerminate(actor);
        stage.Wait();
        Assert.Equal(["-A", "+A"], TakeLog());
        Assert.Empty(stage.Errors);
    }

    /// <summary>The creature stands at the origin and has a head 1 m in front of it.</summary>
    [Theory]
    [InlineData(true, 4f, false, 0f)]
    [InlineData(true, 4f, true, 2f)]
    [InlineData(true, 5f, false, 2f)]
    [InlineData(true, 2.9f, true, 0f)]
    [InlineData(false, 4f, false, 0f)]
    [InlineData(false, 4f, true, 2f)]
    [InlineData(false, 3f, false, 2f)]
    [InlineData(false, 5.1f, true, 0f)]
    public void A_distance_has_another_limit_while_its_node_runs(bool isFar, float distance, bool isRunning, float expected)
    {
        (AIActor_Pet actor, _, Leader leader) = MindStage.AddPet<ScriptedNode>();
        new SceneObject("Head", actor.transform).Transform.LocalPosition = Vector3.UnitZ;
        // The rows enclose two limits for each evaluator. "Farther" starts somewhere above 4 and
        // up to 5, but holds on at 4 and lets go by 2.9; "near" starts at 3, not at 4, and holds
        // on at 4 but not at 5.1. The gap keeps a node from flickering on and off at a single
        // limit.
        AIEvaluator_Distance evaluator = isFar ? MindStage.AddNode<AIEvaluator_FartherThan>("Far") : MindStage.AddNode<AIEvaluator_NearThan>("Near");
        (evaluator._Priority, evaluator._Target.TargetType) = (2f, TargetTypes.AVATAR);
        evaluator.CheckForChildEvaluators();
        leader.Transform.Position = new Vector3(distance, 0f, 0f);
        Assert.Equal(expected, evaluator.GetDesirability(actor, isRunning, null));
        evaluator._Only2D = true;
        // With _Only2D the height must not count, so 50 units up leave the result as it was.
        leader.Transform.Position += Vector3.UnitY * 50f;
        Assert.Equal(expected, evaluator.GetDesirability(actor, isRunning, null));
        evaluator._BoneName = "Head";
        // Once the bone is named, a leader one unit farther away must be judged as before: 5
        // counts as 4. The plain distance from the head to the leader would be about 5.1, which
        // doesn't fit the rows; it is the head's offset of 1 that is allowed for.
        leader.Transform.Position += Vector3.UnitX;
        Assert.Equal(expected, evaluator.GetDesirability(actor, isRunning, null));
        if (isFar)
        {
            // The leader now stands on the creature, where the distance alone would give 0.
            // Gliding still yields the full priority of 2.
            leader.Transform.Position = default;
            leader.pIsPlayerGliding = true;
            Assert.Equal(2f, evaluator.GetDesirability(actor, isRunning, null));
        }
    }

    [Fact]
    public void Conditions_are_weighted_by_their_priority()
    {
        (AIActor_Pet actor, _, Leader leader) = MindStage.AddPet<ScriptedNode>();
        leader.Transform.Position = new Vector3(0f, 0f, 4f);
        AIEvaluator_Conditions evaluator = MindStage.AddNode<AIEvaluator_Conditions>("Wish");
        (evaluator._Priority, evaluator._ApplyWhenActive) = (2f, false);
        evaluator.CheckForChildEvaluators();
        // Without conditions the desirability is simply the priority.
        Assert.Equal(2f, evaluator.GetDesirability(actor, false, null));
        evaluator._Conditions =
        [
            new AICondition { Type = AIEvaluationType.FAR_FROM_OWNER, Value = 6f },
            new AICondition { Type = AIEvaluationType.PET_ISNOT_ANGRY, Priority = 3 },
        ];
        // The leader is 4 away, so "far" with a value of 6 isn't met, while the pet isn't angry.
        // The met share of the weights is 3 of 1 + 3, which gives 2 * 3 / 4 = 1.5.
        Assert.Equal(1.5f, evaluator.GetDesirability(actor, false, null));
        // _ApplyWhenActive is false, so a node that is already running gets 0 whatever its
        // conditions say.
        Assert.Equal(0f, evaluator.GetDesirability(actor, true, null));
        actor.SanctuaryPet!.mMood = Character_Mood.angry;
        Assert.Equal(0f, evaluator.GetDesirability(actor, false, null));
    }

    [Theory]
    [InlineData(true)]
    [InlineData(false)]
    public void A_pet_follows_only_while_a_path_leads_to_its_figure(bool isPathEvaluator)
    {
        (AIActor_Pet actor, _, Leader leader) = MindStage.AddPet<ScriptedNode>();
        AIEvaluator evaluator = MindStage.AddNode<AIEvaluator_NavPathAvailable>("Wish");
        if (!isPathEvaluator)
        {
            EngineObject.Destroy(evaluator);
            // The second evaluator replaces the first on the same object, so both kinds go through
            // the same checks below.
            AIEvaluator_PetShouldFollowTarget follow = evaluator.Owner.Add<AIEvaluator_PetShouldFollowTarget>();
            (evaluator, follow._FollowType) = (follow, AIEvaluator_PetShouldFollowTarget.FollowType.Navmesh);
        }
        evaluator.CheckForChildEvaluators();
        stage.Wait();
        // At 2 the figure is too close to need following, and 500 lies beyond the floor, which
        // ends at 80. The repeated 10 shows that a refusal isn't remembered.
        foreach ((float distance, float expected) in new[] { (10f, 1f), (2f, 0f), (500f, 0f), (10f, 1f) })
        {
            leader.Transform.Position = new Vector3(distance, 0f, 0f);
            Assert.Equal(expected, evaluator.GetDesirability(actor, false, null));
        }
        // The desirability was only queried, so the pet does not walk.
        stage.Wait(0.5f);
        Assert.Equal(default, actor.transform.Position);
    }

    [Fact]
    public void Beacons_lend_their_behaviours_to_creatures_nearby()
    {
        (AIActor actor, AIBehavior_Arbiter_BeaconScanner mind) = MindStage.AddCreature<AIBehavior_Arbiter_BeaconScanner>(new Vector3(20f, 0f, 0f));
        (AIActor otherActor, AIBehavior_Arbiter_BeaconScanner otherMind) = MindStage.AddCreature<AIBehavior_Arbiter_BeaconScanner>(new Vector3(20f, 0f, 0f));
        AIBeacon beacon = MindStage.AddObject<AIBeacon>("Flowers", default);
        AIEvaluator lentEvaluator = AddEvaluator(beacon, "Smell");
        stage.Wait(1.1f);
        Assert.Empty(TakeLog());

        // The first creature that comes gets the behaviour, and keeps it when it leaves.
        actor.transform.Position = new Vector3(5f, 0f, 0f);
        stage.Wait(1.1f);
        Assert.Equal(["+Smell"], TakeLog());
        actor.transform.Position = new Vector3(50f, 0f, 0f);
        otherActor.transform.Position = default;
        stage.Wait(1.1f);
        Assert.Empty(TakeLog());
        // The lent evaluator is moved under the borrower's mind, so a second creature finds
        // nothing to borrow even when it stands at the beacon.
        Assert.Equal((mind.Transform, null), (lentEvaluator.Transform.Parent, otherMind.pBestBehavior));

        // Dropping hands the evaluator back within the call, before any frame passes. The first
        // creature is now 50 away, so the next one to borrow is the other.
        mind.DropBeacon(beacon, actor);
        Assert.Equal(beacon.Transform, lentEvaluator.Transform.Parent);
        stage.Wait(1.1f);
        Assert.Equal(["-Smell", "+Smell"], TakeLog());
        Assert.Equal(otherMind.Transform, lentEvaluator.Transform.Parent);
        otherMind.OnTerminate(otherActor);
        Assert.Equal((beacon.Transform, "-Smell"), (lentEvaluator.Transform.Parent, Assert.Single(TakeLog())));
        stage.Wait();
        Assert.Equal(["+Smell"], TakeLog());
        EngineObject.Destroy(beacon.Owner);
        stage.Wait(1.1f);
        Assert.Equal(["-Smell"], TakeLog());
        // A destroyed engine object compares equal to null, although the variable still holds a
        // reference. The evaluator goes with its beacon even while it is lent out.
        Assert.True(lentEvaluator == null);
        Assert.Empty(stage.Errors);
    }

    /// <summary>
    /// Puts the evaluator and its node on one object, so that tests reach the node with
    /// Get&lt;ScriptedNode&gt;() and see the object's name in the log.
    /// </summary>
    private AIEvaluator AddEvaluator(Component parent, string name)
    {
        AIEvaluator evaluator = MindStage.AddNode<AIEvaluator>(name, parent);
        evaluator.Owner.Add<ScriptedNode>().Log = log;
        return evaluator;
    }

    /// <summary>
    /// Returns a copy, because clearing the shared list would otherwise empty the result too.
    /// </summary>
    private List<string> TakeLog()
    {
        List<string> calls = [.. log];
        log.Clear();
        return calls;
    }
}
