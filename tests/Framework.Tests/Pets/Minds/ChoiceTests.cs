using Veltrix.Pet;

namespace Framework.Tests.Pets.Minds;

public sealed class ChoiceTests : IDisposable
{
    private readonly MindStage stage = new();
    private readonly List<string> log = [];

    public void Dispose() => stage.Dispose();

    [Fact]
    public void What_is_wanted_most_runs()
    {
        (AIActor actor, AIBehavior_Arbiter arbiter) = MindStage.Creature<AIBehavior_Arbiter>();
        AIEvaluator[] wishes = [AddChoice(arbiter, "A"), AddChoice(arbiter, "B"), AddChoice(arbiter, "C")];
        stage.Pass();
        Assert.Equal(["+A"], Calls());

        // As good is not better, and nothing is better than what has ended.
        wishes[0].Get<ScriptedNode>()!.Script = "c";
        stage.Pass(0.5f);
        Assert.Empty(Calls());

        // It chooses eight times a second.
        wishes[1]._Priority = 2f;
        stage.Pass(0.2f);
        Assert.Equal(["-A", "+B"], Calls());

        // What must not be interrupted goes on until it ends.
        wishes[1].Get<ScriptedNode>()!._ForceExecution = true;
        wishes[2]._Priority = 3f;
        stage.Pass(0.5f);
        Assert.Empty(Calls());
        wishes[1].Get<ScriptedNode>()!.Script = "f";
        stage.Pass(0.2f);
        Assert.Equal(["-B", "+C"], Calls());

        arbiter.RemoveEvaluator(wishes[2], actor);
        stage.Pass();
        Assert.Equal(["-C", "+B"], Calls());
        Assert.True(wishes[2].Transform.Parent == null);
        EngineObject.Destroy(wishes[1].Owner);
        stage.Pass(0.2f);
        Assert.Equal(["+A"], Calls());
        arbiter.OnTerminate(actor);
        stage.Pass();
        Assert.Equal(["-A", "+A"], Calls());
        Assert.Empty(stage.Errors);
    }

    /// <summary>The creature stands in the origin and has a head 1 m before it.</summary>
    [Theory]
    [InlineData(true, 4f, false, 0f)]
    [InlineData(true, 4f, true, 2f)]
    [InlineData(true, 5f, false, 2f)]
    [InlineData(true, 2.9f, true, 0f)]
    [InlineData(false, 4f, false, 0f)]
    [InlineData(false, 4f, true, 2f)]
    [InlineData(false, 3f, false, 2f)]
    [InlineData(false, 5.1f, true, 0f)]
    public void Distances_have_two_limits(bool isFar, float distance, bool isRunning, float wanted)
    {
        (AIActor_Pet actor, _, Leader leader) = MindStage.Pet<ScriptedNode>();
        new SceneObject("Head", actor.transform).Transform.LocalPosition = Vector3.UnitZ;
        AIEvaluator_Distance wish = isFar ? MindStage.Node<AIEvaluator_FartherThan>("Far") : MindStage.Node<AIEvaluator_NearThan>("Near");
        (wish._Priority, wish._Target.TargetType) = (2f, TargetTypes.AVATAR);
        wish.CheckForChildEvaluators();
        leader.Transform.Position = new Vector3(distance, 0f, 0f);
        Assert.Equal(wanted, wish.GetDesirability(actor, isRunning, null));
        wish._Only2D = true;
        leader.Transform.Position += Vector3.UnitY * 50f;
        Assert.Equal(wanted, wish.GetDesirability(actor, isRunning, null));
        wish._BoneName = "Head";
        leader.Transform.Position += Vector3.UnitX;
        Assert.Equal(wanted, wish.GetDesirability(actor, isRunning, null));
        if (isFar)
        {
            leader.Transform.Position = default;
            leader.pIsPlayerGliding = true;
            Assert.Equal(2f, wish.GetDesirability(actor, isRunning, null));
        }
    }

    [Fact]
    public void Conditions_count_by_their_weights()
    {
        (AIActor_Pet actor, _, Leader leader) = MindStage.Pet<ScriptedNode>();
        leader.Transform.Position = new Vector3(0f, 0f, 4f);
        AIEvaluator_Conditions wish = MindStage.Node<AIEvaluator_Conditions>("Wish");
        (wish._Priority, wish._ApplyWhenActive) = (2f, false);
        wish.CheckForChildEvaluators();
        Assert.Equal(2f, wish.GetDesirability(actor, false, null));
        wish._Conditions =
        [
            new AICondition { Type = AIEvaluationType.FAR_FROM_OWNER, Value = 6f },
            new AICondition { Type = AIEvaluationType.PET_ISNOT_ANGRY, Priority = 3 },
        ];
        Assert.Equal(1.5f, wish.GetDesirability(actor, false, null));
        Assert.Equal(0f, wish.GetDesirability(actor, true, null));
        actor.SanctuaryPet!.mMood = Character_Mood.angry;
        Assert.Equal(0f, wish.GetDesirability(actor, false, null));
    }

    [Theory]
    [InlineData(true)]
    [InlineData(false)]
    public void A_pet_follows_as_long_as_a_way_leads_to_its_figure(bool byWay)
    {
        (AIActor_Pet actor, _, Leader leader) = MindStage.Pet<ScriptedNode>();
        AIEvaluator wish = MindStage.Node<AIEvaluator_NavPathAvailable>("Wish");
        if (!byWay)
        {
            EngineObject.Destroy(wish);
            AIEvaluator_PetShouldFollowTarget follow = wish.Owner.Add<AIEvaluator_PetShouldFollowTarget>();
            (wish, follow._FollowType) = (follow, AIEvaluator_PetShouldFollowTarget.FollowType.Navmesh);
        }
        wish.CheckForChildEvaluators();
        stage.Pass();
        foreach ((float distance, float wanted) in new[] { (10f, 1f), (2f, 0f), (500f, 0f), (10f, 1f) })
        {
            leader.Transform.Position = new Vector3(distance, 0f, 0f);
            Assert.Equal(wanted, wish.GetDesirability(actor, false, null));
        }
        // It was only asked: nobody walks.
        stage.Pass(0.5f);
        Assert.Equal(default, actor.transform.Position);
    }

    [Fact]
    public void Beacons_lend_what_can_be_done_there()
    {
        (AIActor actor, AIBehavior_Arbiter_BeaconScanner mind) = MindStage.Creature<AIBehavior_Arbiter_BeaconScanner>(new Vector3(20f, 0f, 0f));
        (AIActor other, AIBehavior_Arbiter_BeaconScanner otherMind) = MindStage.Creature<AIBehavior_Arbiter_BeaconScanner>(new Vector3(20f, 0f, 0f));
        AIBeacon beacon = MindStage.Place<AIBeacon>("Flowers", default);
        AIEvaluator lent = AddChoice(beacon, "Smell");
        stage.Pass(1.1f);
        Assert.Empty(Calls());

        // The first who comes has it, and keeps it when it leaves.
        actor.transform.Position = new Vector3(5f, 0f, 0f);
        stage.Pass(1.1f);
        Assert.Equal(["+Smell"], Calls());
        actor.transform.Position = new Vector3(50f, 0f, 0f);
        other.transform.Position = default;
        stage.Pass(1.1f);
        Assert.Empty(Calls());
        Assert.Equal((mind.Transform, null), (lent.Transform.Parent, otherMind.pBestBehavior));

        mind.DropBeacon(beacon, actor);
        Assert.Equal(beacon.Transform, lent.Transform.Parent);
        stage.Pass(1.1f);
        Assert.Equal(["-Smell", "+Smell"], Calls());
        Assert.Equal(otherMind.Transform, lent.Transform.Parent);
        otherMind.OnTerminate(other);
        Assert.Equal((beacon.Transform, "-Smell"), (lent.Transform.Parent, Assert.Single(Calls())));
        stage.Pass();
        Assert.Equal(["+Smell"], Calls());
        EngineObject.Destroy(beacon.Owner);
        stage.Pass(1.1f);
        Assert.Equal(["-Smell"], Calls());
        Assert.True(lent == null);
        Assert.Empty(stage.Errors);
    }

    private AIEvaluator AddChoice(Component above, string name)
    {
        AIEvaluator wish = MindStage.Node<AIEvaluator>(name, above);
        wish.Owner.Add<ScriptedNode>().Log = log;
        return wish;
    }

    private List<string> Calls()
    {
        List<string> calls = [.. log];
        log.Clear();
        return calls;
    }
}
