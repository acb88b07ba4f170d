/*
 * Gives a pet a complete behavior tree, parsed from XML text that the stage offers under a
 * template name, and checks how the pet's state, its play goals and the player's position decide
 * which branch runs. The tests change the actor or the leader, advance frames with stage.Wait, and
 * read the result from the state machine, a shared log or the animation. Two tests also require
 * that the stage has collected no errors.
 */
using Veltrix.Pet;

namespace Framework.Tests.Pets.Minds;

/// <summary>Tests a pet whose mind is written in the same form as content files.</summary>
public sealed class PetMindTests : IDisposable
{
    /// <summary>
    /// The tests depend on details of this tree. The objects directly below FSM_PetState are looked
    /// up by state, so SWIMMING needs "Swim" and REST needs "Rest", while IDLE and SCIENCE_LAB have
    /// no object on purpose. The offset "0 0 1" is why the pet is expected at Z = 1 beside a leader
    /// at Z = 0.
    /// </summary>
    private const string TREE = """
        <Object name="AI_Root_Pet">
          <Object name="FSM_PetState">
            <AIBehavior_FSM/>
            <Object name="Normal">
              <AIBehavior_Arbiter/>
              <Object name="Follow">
                <AIEvaluator_PetShouldFollowTarget _Priority="2" _UsePetFollowDistance="false">
                  <_Target TargetType="AVATAR"/>
                </AIEvaluator_PetShouldFollowTarget>
                <AIBehavior_NavigateTo _ArriveDistance="0.5"><_Target TargetType="AVATAR" _Offset="0 0 1"/></AIBehavior_NavigateTo>
              </Object>
              <Object name="Idle"><AIEvaluator/><AIBehavior_PetIdle _StandIdleAnims="IdleStand"/></Object>
            </Object>
            <Object name="PetPlay"><AIBehavior_Sequence/><Object name="Actions"><AIBehavior_Arbiter/></Object></Object>
            <Object name="Swim"><AIBehavior_FallToGround/></Object>
            <Object name="Rest"><AIBehavior_PlayAnim _AnimName="IdleSit" _Mode="Loop"/></Object>
          </Object>
        </Object>
        """;

    private readonly MindStage stage = new(("AI_Root_Pet.template.xml", TREE));

    public void Dispose() => stage.Dispose();

    [Fact]
    public void A_state_starts_the_behavior_of_its_name()
    {
        (AIActor_Pet actor, AIBehavior_PrefabRef mind, _) = MindStage.AddPet<AIBehavior_PrefabRef>();
        Assert.Same(actor, actor.SanctuaryPet!.AIActor);
        actor.SetState(AISanctuaryPetFSM.SWIMMING);
        stage.Wait();
        AIBehavior_FSM states = mind.GetBelow<AIBehavior_FSM>()!;
        foreach ((AISanctuaryPetFSM state, string? name) in new (AISanctuaryPetFSM, string?)[]
        {
            (AISanctuaryPetFSM.SWIMMING, "Swim"),
            (AISanctuaryPetFSM.REST, "Rest"),
            (AISanctuaryPetFSM.IDLE, null),
            (AISanctuaryPetFSM.PET_PLAY, "PetPlay"),
            (AISanctuaryPetFSM.SCIENCE_LAB, null),
        })
        {
            // No frame passes before the check, so SetState has to switch the state machine at
            // once. pCurrentState is a child index and negative if no child fits: REST gives 3,
            // which is "Rest", and IDLE gives null.
            actor.SetState(state);
            Assert.Equal((state, name), (actor._State, states.pCurrentState < 0 ? null : states.Transform.ChildAt(states.pCurrentState).Name));
        }
        // An unknown action must leave the state alone; "MissionComplete" returns the pet to
        // NORMAL.
        actor.DoAction("Anything");
        Assert.Equal(AISanctuaryPetFSM.SCIENCE_LAB, actor._State);
        actor.DoAction("MissionComplete");
        Assert.Equal(AISanctuaryPetFSM.NORMAL, actor._State);
        Assert.Empty(stage.Errors);
    }

    [Fact]
    public void Only_the_latest_play_goal_runs()
    {
        (AIActor_Pet actor, _, _) = MindStage.AddPet<AIBehavior_PrefabRef>();
        actor.SetState(AISanctuaryPetFSM.PET_PLAY);
        stage.Wait();
        List<string> log = [];
        AIEvaluator[] goals = [Goal("Ball"), Goal("Rope")];
        // Without a copy the tree holds these very objects, so the test can check their parent and
        // their log later. Pushing the second goal must end the first one before the second
        // starts.
        actor.PushPetPlayGoal(goals[0], MakeACopy: false);
        stage.Wait();
        actor.PushPetPlayGoal(goals[1], MakeACopy: false);
        stage.Wait();
        Assert.Equal(["+Ball", "-Ball", "+Rope"], log);
        actor.RemovePetPlayGoal(goals[1]);
        Assert.True(goals[1].Transform.Parent == null);

        // Disabling the pet stops its mind.
        actor.PushPetPlayGoal(goals[0], MakeACopy: false);
        // Clearing the log after the push means that any entry in the next frame would come from a
        // mind that still runs. The pushed goal isn't lost: it starts once the pet is enabled
        // again.
        log.Clear();
        actor.SanctuaryPet!.Enabled = false;
        stage.Wait();
        Assert.Empty(log);
        actor.SanctuaryPet.Enabled = true;
        stage.Wait();
        Assert.Equal(["+Ball"], log);

        AIEvaluator Goal(string name)
        {
            AIEvaluator goal = MindStage.AddNode<AIEvaluator>(name);
            goal.Owner.Add<ScriptedNode>().Log = log;
            return goal;
        }
    }

    [Fact]
    public void The_pet_follows_the_player_and_idles_on_arrival()
    {
        (AIActor_Pet actor, _, Leader leader) = MindStage.AddPet<AIBehavior_PrefabRef>(default, "IdleStand", "Walk", "Run");
        actor.SetState(AISanctuaryPetFSM.NORMAL);
        foreach (float distance in new[] { 12f, 0f, 60f })
        {
            leader.Transform.Position = new Vector3(distance, 0f, 0f);
            stage.Wait(12f);
            Assert.Equal(new Vector3(distance, 0f, 1f), actor.transform.Position, static (a, b) => Vector3.Distance(a, b) < 3.1f);
            Assert.True(actor.IsPlaying("IdleStand"));
        }
        // The player comes back before the idle animation has faded out.
        Vector3 standing = leader.Transform.Position;
        leader.Transform.Position += new Vector3(12f, 0f, 0f);
        stage.Wait(0.1f);
        // Proves that the fade has begun; without this check the last one would also pass if the
        // idle clip had never lost weight.
        Assert.NotEqual(1f, actor.animation!["IdleStand"]!.Weight);
        leader.Transform.Position = standing;
        stage.Wait(0.7f);
        Assert.Equal(1f, actor.animation["IdleStand"]!.Weight);
        // Hiding the pet for a moment stops its animation.
        actor.animation!.Stop();
        // The clip was stopped without telling the mind, so the idle node has to notice that by
        // itself and play it again.
        stage.Wait(0.1f);
        Assert.True(actor.IsPlaying("IdleStand"));
        Assert.Empty(stage.Errors);
    }

    [Fact]
    public void Thinking_allocates_no_memory()
    {
        List<Leader> leaders = [];
        for (int i = 0; i < 20; i++)
        {
            (AIActor_Pet actor, _, Leader leader) = MindStage.AddPet<AIBehavior_PrefabRef>(new Vector3(i, 0f, 0f), "IdleStand", "Walk", "Run");
            actor.SetState(AISanctuaryPetFSM.NORMAL);
            leaders.Add(leader);
        }
        // The first second lets the minds start and settle before allocations are counted.
        stage.Wait(1f);
        float angle = 0f;
        Assert.Equal(0, Allocations.LeastOf(_ =>
        {
            // The leaders circle at a radius of 20, about 0.6 units per frame, so the pets always
            // have someone to follow. The angle lives outside the lambda and keeps growing between
            // runs. The loop itself adds nothing to the count, as the enumerator of a List is a
            // struct.
            angle += 0.03f;
            foreach (Leader leader in leaders)
            {
                leader.Transform.Position = new Vector3(20f * MathF.Sin(angle), 0f, 20f * MathF.Cos(angle));
            }
            stage.Game.Advance(MindStage.FRAME);
        }));
    }
}
